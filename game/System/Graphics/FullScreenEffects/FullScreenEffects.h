// What changes the whole picture. Nothing does yet.
#pragma once

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace FullScreenEffects {

inline void SetBrightEnable(bool) {}
inline void Render_AfterScene(const RWS::MainLoop::sUpdateData&) {}

}  // namespace FullScreenEffects
