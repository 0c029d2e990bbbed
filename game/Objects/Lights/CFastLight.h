// The light of one model among many small ones. So far only the list of the level's suns is kept here.
#pragma once

struct RpLight;

class CFastLight {
public:
    static constexpr int kMaxLights = 5;
    static RpLight* m_Lights[kMaxLights];  // directional ones, the oldest first
    static int m_LightCount;

    // Lights of other types are ignored, and so is one too many.
    static void RegisterLight(RpLight* light);
    static void DeRegisterLight(RpLight* light);
};
