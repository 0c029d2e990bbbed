/*
 * Runs one colour fade for the whole screen from the messages it links to: running and paused
 * ticks move it on, and the render message draws it. A duration above zero is what marks a fade as
 * under way.
 */
#include "game/Objects/Effects/Screen/CFade.h"

#include <utility>

#include "game/System/Core/Debug.h"
#include "game/System/Graphics/FadeFX/CoverScreen.h"
#include "game/System/mainloop/MainLoop.h"

void CFade::Create() {
    RWS_ASSERT(!msp_instance, "CFade - Already created\n");
    if (!msp_instance) msp_instance = new CFade;
}

void CFade::Release() {
    RWS_ASSERT(msp_instance, "CFade - Not instance\n");
    delete std::exchange(msp_instance, nullptr);
}

CFade::CFade() {
    constexpr uint16_t kUnderWindows = 5;
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, kUnderWindows);
}

void CFade::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgRenderPrepared) Render();
    if (msg == RWS::iMsgRunningTick || msg == RWS::iMsgPausedTick) Update(RWS::MainLoop::GetUpdateData()->FrameTick);
}

void CFade::FadeOut(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha, float seconds) {
    m_fadeBeg = m_fadeCur;
    m_fadeEnd = {red, green, blue, alpha};
    m_fadeDuration = seconds;
    m_fadeTimer = 0;
    if (!IsFading()) m_fadeCur = m_fadeEnd;  // no step would ever bring it there
}

// Keeps the present colour and lowers only its alpha, so the tint doesn't shift on the way.
void CFade::FadeIn(float seconds) { FadeOut(m_fadeCur.red, m_fadeCur.green, m_fadeCur.blue, 0, seconds); }

void CFade::Reset() {
    m_fadeCur.alpha = 0;
    // A duration of 0 also stops a fade that is under way.
    FadeIn(0);
}

void CFade::Update(float step) {
    if (!IsFading()) return;
    m_fadeTimer += step;
    if (m_fadeTimer > m_fadeDuration) {
        m_fadeCur = m_fadeEnd;
        // Ends the fade but leaves the current colour, so a covered screen stays covered until the
        // next call.
        m_fadeDuration = m_fadeTimer = 0;
        return;
    }
    for (const auto part : {&RwRGBA::red, &RwRGBA::green, &RwRGBA::blue, &RwRGBA::alpha}) {
        // The difference is signed, so parts can fall too: from 200 to 100, a quarter of the way
        // gives 200 - 25 = 175.
        const float way = static_cast<float>(m_fadeEnd.*part - m_fadeBeg.*part);
        m_fadeCur.*part = static_cast<RwUInt8>(m_fadeBeg.*part + static_cast<int>(m_fadeTimer / m_fadeDuration * way));
    }
}

void CFade::Render() const {
    if (m_fadeCur.alpha) CoverScreen(m_fadeCur, rwBLENDSRCALPHA, rwBLENDINVSRCALPHA);
}
