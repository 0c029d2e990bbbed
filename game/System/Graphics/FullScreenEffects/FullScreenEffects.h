// What finishes each picture: bloom, motion blur and screen blur behind the scene, gamma behind the interface.
//
// This decides which passes run and how strongly; CBloom and cRVLMotionBlur draw them. All may be called before Init.
// The render functions run inside the camera's update and leave the usual states: blending, depth, back faces culled.
#pragma once

#include <cstdint>

struct RwRaster;
namespace RWS::MainLoop {
struct sUpdateData;
}

namespace FullScreenEffects {

void Init(int width, int height);  // of the picture
void Release();                    // all switches are as at the start again

void Render_AfterScene(const RWS::MainLoop::sUpdateData& frame);
void Render_PostUI(const RWS::MainLoop::sUpdateData& frame);

void SetBloomEnable(bool enable);
void SetMotionBlurCoef(float coefficient);  // anew for each picture
void SetGammaValue(int level);              // 11 changes nothing

// Who wants the picture as it is; while anybody does, there is no gamma.
enum : uint32_t { kGammaOffForBootMenu = 1, kGammaOffForBootSequence = 2 };
void SetGammaDisableFlags(uint32_t bits);
void ClrGammaDisableFlags(uint32_t bits);

// This chip has no use for them.
inline void SetBrightEnable(bool) {}
inline RwRaster* GetTempRaster() { return nullptr; }

}  // namespace FullScreenEffects
