// Lines, boxes and texts that developers put into the picture. There are none yet.
#pragma once

namespace DebugLib {

inline void RenderPrimitivesOnly() {}
inline void RenderTextOnly() {}

}  // namespace DebugLib
