// What the fades and the flex filter have in common: they cover the screen.
#pragma once

#include "platform/rw/draw/RwRenderState.h"

namespace FullScreenEffects {

class EffectBase {
public:
    // How much of its texture a copy of the screen fills.
    void SetExtents(float u, float v) { m_TexUMax = u, m_TexVMax = v; }
    // The picture can't be read while it is drawn, so both leave immediate drawing without a texture.
    static void SetFrontBufferTexture() { RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr); }
    static void ReSetFrontBufferTexture() { SetFrontBufferTexture(); }

protected:
    float m_TexUMax = 1, m_TexVMax = 1;
};

}  // namespace FullScreenEffects
