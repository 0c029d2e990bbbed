// A trail behind all that moves: the last picture, at half its size, is blended over the new one.
#pragma once

#include "platform/gx/Texture.h"

class cRVLMotionBlur {
public:
    cRVLMotionBlur(int width, int height) : m_last(GX_TF_RGBA8, width / 2, height / 2) {}

    // After a thirtieth of a second the last picture weighs coefficient / (1 + coefficient). Without any weight it is
    // forgotten, and the next call only keeps its picture.
    void Render(float coefficient, float step);

private:
    gx::Texture m_last;
    bool m_Valid_Buffer = false;
};
