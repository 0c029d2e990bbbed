/*
 * Keeps the two effect objects and their switches in s_passes, and decides for each picture which
 * of them draw. Render_AfterScene runs the scene's passes in a fixed order, and Render_PostUI
 * applies gamma. Both check for missing objects, so they can be called before Init or after
 * Release, and both end by setting the usual states.
 */
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"

#include <algorithm>

#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "game/System/Graphics/FullScreenEffects/cRVLMotionBlur.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/mainloop/MainLoop.h"

namespace FullScreenEffects {

namespace {

struct Passes {
    OwnedPtr<CBloom> sRVLBloom;
    OwnedPtr<cRVLMotionBlur> sRVLMotionBlur;
    bool sMasterEffectsEnable = true, sEnable_Bloom = true, sEnable_MotionBlur = true, sEnable_Blur = true;
    float sMotionBlur = 0.7f, sExtraMotionBlur = 0;
    float sScreenBlur = 0;
    bool sAnimBlur = false, blurRises = true;
    float sPostUIGamma = 1;
    uint32_t s_gammaDisableFlags = 0;
} s_passes;

void AddDebugEntries() {
    using namespace RWS::DebugMenu;
    CEntry* graphics = Add("Graphics");
    Add("Master Effects Enable", s_passes.sMasterEffectsEnable, graphics);
    CEntry* effects = Add("Effects", graphics);
    Add("Bloom", s_passes.sEnable_Bloom, effects);
    Add("Motion Blur", s_passes.sEnable_MotionBlur, effects);
    Add("Blur Filter", s_passes.sEnable_Blur, effects);
    Add("Blur Level", s_passes.sScreenBlur, effects);
    Add("(Test) Animate Blur", s_passes.sAnimBlur, effects);
    Add("(Test) Extra motion blur", s_passes.sExtraMotionBlur, effects);
}

// The animation rises past 1, turns, and falls below 0: with a step of 0.03, 0.99 goes to 1.02 and
// then back to 0.99. The clamped level is stored even without animation, because the debug menu
// writes to it directly.
float StepScreenBlur(float step) {
    constexpr float kStrongest = 1.75f;
    float& level = s_passes.sScreenBlur;
    if (s_passes.sAnimBlur) {
        level += s_passes.blurRises ? step : -step;
        s_passes.blurRises = s_passes.blurRises ? level <= 1 : level < 0;
    }
    return level = std::clamp(level, 0.0f, kStrongest);
}

// The order matters: motion blur keeps a picture that includes the bloom but not yet the screen
// blur, so the screen blur doesn't feed into the trail.
void RenderScenePasses(const RWS::MainLoop::sUpdateData& frame) {
    CBloom* bloom = s_passes.sRVLBloom.get();
    if (bloom && s_passes.sEnable_Bloom) bloom->Render(frame.Camera, frame.ActualFrameTick);
    if (s_passes.sRVLMotionBlur && s_passes.sEnable_MotionBlur) {
        s_passes.sRVLMotionBlur->Render(s_passes.sMotionBlur + s_passes.sExtraMotionBlur, frame.ActualFrameTick);
    }
    const float blur = StepScreenBlur(frame.FrameTick);
    if (bloom && s_passes.sEnable_Blur && blur > 0) bloom->RenderBlur(frame.Camera, blur);
}

void SetUsualStates() {
    using namespace RenderState;
    SetFogOff();
    SetCullMode(CullBack);
    SetBlend(Blend);
    SetZMode(NormalZBuffer);
}

}  // namespace

void Init(int width, int height) {
    // Only the two objects are replaced, so switches set before Init keep their values.
    s_passes.sRVLBloom = OwnedPtr(new CBloom(width, height));
    s_passes.sRVLMotionBlur = OwnedPtr(new cRVLMotionBlur(width, height));
    AddDebugEntries();
}

void Release() { s_passes = Passes(); }

void Render_AfterScene(const RWS::MainLoop::sUpdateData& frame) {
    if (s_passes.sMasterEffectsEnable) RenderScenePasses(frame);
    // Also needed when the passes are off, so that whatever draws next finds the same states
    // either way.
    SetUsualStates();
}

void Render_PostUI(const RWS::MainLoop::sUpdateData&) {
    // The exact comparison works because level 11 yields precisely 1 in SetGammaValue.
    if (s_passes.sRVLBloom && s_passes.sPostUIGamma != 1 && !s_passes.s_gammaDisableFlags) {
        s_passes.sRVLBloom->RenderGamma(s_passes.sPostUIGamma);
    }
    SetUsualStates();
}

void SetBloomEnable(bool enable) { s_passes.sEnable_Bloom = enable; }
void SetMotionBlurCoef(float coefficient) { s_passes.sMotionBlur = coefficient; }

void SetGammaValue(int level) {
    constexpr float kPlainLevel = 11, kPerLevel = 0.05f;
    // Level 21 gives 1.5 and level 1 gives 0.5. The lower limit keeps RenderGamma from dividing by
    // zero.
    s_passes.sPostUIGamma = std::clamp(1 + kPerLevel * (static_cast<float>(level) - kPlainLevel), 0.1f, 5.0f);
}

// Bits aren't counted: setting one twice still takes a single clear.
void SetGammaDisableFlags(uint32_t bits) { s_passes.s_gammaDisableFlags |= bits; }
void ClrGammaDisableFlags(uint32_t bits) { s_passes.s_gammaDisableFlags &= ~bits; }

}  // namespace FullScreenEffects
