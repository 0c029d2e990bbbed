// Text straight into both display surfaces (RwBravelRVLGetXFB), past the engine and the graphics chip, where a
// developer's computer fetches it. Only game_debug has these surfaces; elsewhere nothing happens.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace DebugOutput {

void Setup(const RwRGBA& colour);                                  // fills them
void Print(const RwRGBA& colour, int x, int y, const char* text);  // in pixels from the top left; the edges cut it off

}  // namespace DebugOutput
