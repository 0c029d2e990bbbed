#include "game/UI/Hud/cScreenFader.h"

#include <utility>

#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Hud/Quads.h"
#include "platform/rw/draw/RwRenderState.h"

namespace HUD {

void cScreenFader::FadeOut(uint32_t controllers, float seconds) {
    m_fadeDuration = seconds;
    m_flags |= controllers;
}

void cScreenFader::FadeIn(uint32_t controllers, float seconds) {
    m_fadeDuration = seconds;
    m_flags &= ~controllers;
}

void cScreenFader::SetFadedOut(uint32_t controllers) {
    m_flags |= controllers;
    m_alpha = 1;
}

void cScreenFader::SetFadedIn(uint32_t controllers) {
    m_flags &= ~controllers;
    m_alpha = 0;
}

void cScreenFader::Update(float seconds) {
    constexpr float kRounding = 1e-5f;  // or sixty sixtieths would take a frame more
    const float step = m_fadeDuration > 0 ? seconds / m_fadeDuration : 1;
    const float left = WantBlack() ? 1 - m_alpha : m_alpha;
    if (step + kRounding >= left) {
        m_alpha = WantBlack() ? 1 : 0;
    } else {
        m_alpha += WantBlack() ? step : -step;
    }
    if (kDeveloper && std::exchange(m_prevFlags, m_flags) != m_flags) ListControllers();
}

void cScreenFader::ListControllers() const {
    constexpr const char* kLabels[] = {"Loading Screen", "Movie Trigger",           "Fade Trigger",
                                       "IGC Trigger",    "Area Trigger Box Camera", "WZQ Front End Manager"};
    RWS::DebugMenu::CEntry* group = RWS::DebugMenu::Add("Screen Fader");
    uint32_t controller = eFC_LoadingScreen;
    for (const char* label : kLabels) {
        RWS::DebugMenu::Remove(label, group);
        if (IsFlagSet(controller)) RWS::DebugMenu::Add(label, group);
        controller <<= 1;
    }
}

void cScreenFader::Render() const {
    if (m_alpha <= 0) return;
    const RwRenderStateScope noTest(rwRENDERSTATEZTESTENABLE, false), noWrite(rwRENDERSTATEZWRITEENABLE, false);
    FillScreen(GetZ(0, eLayer_FadeScreen), {0, 0, 0, static_cast<RwUInt8>(255 * m_alpha)});
}

}  // namespace HUD
