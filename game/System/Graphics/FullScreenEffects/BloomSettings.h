// How bright parts of the picture glow.
//
// Inside an even area of brightness c the picture gains about (samples + 1) x core x (c - threshold).
#pragma once

struct BloomSettings {
    float Threshold = 0.3f, CoreIntensity = 0.2f;
    float Tint_R = 1, Tint_G = 1, Tint_B = 1, Intensity = 1;
    // The glow is spread by adding copies of it that stand in a circle.
    float Accumulate_Samples = 6, Accumulate_Intensity = 1;
    float Accumulate_Scale = 1.5f;  // the circle's radius, in 8 pixels
    float Accumulate_Rotate = 0;    // turns
};
