// Render states by name, for everything that draws on its own.
//
// Setting a mode always sets the engine's states; only the cull mode is remembered, so who changes that one directly
// puts it back.
#pragma once

#include <cstdint>

namespace RenderState {

enum E_ZBuffer { NoZBuffer, NormalZBuffer, CompareZOnly, WriteZOnly, UnknownZState, E_ZBuffer_Max };

enum E_Blend {
    Unknown,  // sets nothing, and makes the next mode set everything
    NoBlend,
    Blend,
    OneBit,  // opaque where the alpha is above half
    HalfBlend,
    Add,
    AddModSrcAlpha,
    AddModDestAlpha,
    Sub,  // the picture minus the source
    SubModSrcAlpha,
    Multiply,
    MultiplyX2,
    E_Blend_Max
};

enum E_CullMode { CullNone, CullBack, CullFront, CullUnknown };

extern E_ZBuffer g_CurrentZMode;
extern E_Blend g_CurrentBlendState;
extern E_CullMode g_CurrentCullMode;
extern int32_t g_CurrentCullInvert;  // bit 0: back and front are swapped, for mirrored pictures
extern bool g_CurrentFogMode;        // while set, each blend mode brings the fog colour that suits it
extern uint32_t g_CurrentFogColour;  // 0xAARRGGBB
extern int32_t g_CurrentFogBlendMode;

void SetZMode(E_ZBuffer mode);
E_ZBuffer GetZMode();
void SetBlend(E_Blend mode);
E_Blend GetBlend();
void SetCullMode(E_CullMode mode);
void ResetFogBlendColor();
void SetFogOff();

}  // namespace RenderState
