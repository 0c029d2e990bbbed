// What changes the whole picture. Nothing does yet.
#pragma once

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace FullScreenEffects {

inline void SetBrightEnable(bool) {}
inline void Render_AfterScene(const RWS::MainLoop::sUpdateData&) {}
inline void Render_PostUI(const RWS::MainLoop::sUpdateData&) {}
inline void SetMotionBlurCoef(float) {}

}  // namespace FullScreenEffects
