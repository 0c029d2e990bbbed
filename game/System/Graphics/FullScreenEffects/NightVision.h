// A green palette for CBloom::RenderFilter, whose brightness wobbles. No pass applies it by itself.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace FullScreenEffects {

inline bool sEnable_NightVision = false;
inline RwRGBA sNightVisionPalete[256];

inline void SetNightVisionEnable(bool enable) { sEnable_NightVision = enable; }
void BuildNightVision();          // once, before the first step
void IncNightVision(float step);  // fills the palette

}  // namespace FullScreenEffects
