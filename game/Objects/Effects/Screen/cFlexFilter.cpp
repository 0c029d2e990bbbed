/*
 * Builds a table of 256 colours from a gamma curve, a brightness and a tint, and fades or flashes
 * it in and out. Messages choose the state, each running tick advances it, and Advance returns the
 * alpha and the white to mix in. The table is rebuilt only when the state moves it or new
 * attributes arrive, which m_Update records.
 */
#include "game/Objects/Effects/Screen/cFlexFilter.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/os.h"

const RWS::ClassId cFlexFilter::kClassId = RWS::CClassFactory::Registrar<cFlexFilter>("cFlexFilter");

const RWS::AttributeTable<cFlexFilter> cFlexFilter::kAttributes = {
    {0, &cFlexFilter::m_GamaIntensity},
    {1, &cFlexFilter::m_Gama},
    {2, &cFlexFilter::m_Intensity},
    {3, &cFlexFilter::m_Brighten},
    {5, &cFlexFilter::m_Color},
    {6, &cFlexFilter::m_FlashPower},
    {7, &cFlexFilter::m_Fade_In_Type},
    {8, &cFlexFilter::m_Fade_In_Speed},
    {9, &cFlexFilter::m_Fade_Out_Type},
    {10, &cFlexFilter::m_Fade_Out_Speed},
    {11, &cFlexFilter::ReadState},
    {12, &cFlexFilter::m_Event_On, &cFlexFilter::On},
    {13, &cFlexFilter::m_Event_Off, &cFlexFilter::Off},
    {RWS::iMsgRunningTick, &cFlexFilter::Tick},
};

void cFlexFilter::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    // In the resting states nothing else would ask for a rebuild, and the new values would not
    // show.
    m_Update = true;
}

void cFlexFilter::ReadState(const RWS::CAttributeCommand& command) {
    m_State = command.GetAs_RwUInt32() ? State_SwitchingOn : State_SwitchingOff;
}

void cFlexFilter::On() {
    if (m_Fade_In_Type == Fade_Instant) m_State = State_SwitchingOn;
    // The timer isn't reset, so a fade in that interrupts a fade out rises from the level reached.
    if (m_Fade_In_Type == Fade_Fade) m_State = State_FadeIn;
    if (m_Fade_In_Type == Fade_Flash) m_State = State_FlashIn;
}

void cFlexFilter::Off() {
    if (m_Fade_Out_Type == Fade_Instant) m_State = State_SwitchingOff;
    if (m_Fade_Out_Type == Fade_Fade) m_State = State_FadeOut;
    if (m_Fade_Out_Type == Fade_Flash) m_State = State_FlashOut;
}

void cFlexFilter::Tick() { Update(RWS::MainLoop::GetUpdateData()->FrameTick); }

void cFlexFilter::Update(float step) {
    const Look look = Advance(step);
    if (std::exchange(m_Update, false)) BuildTable(look);
}

cFlexFilter::Look cFlexFilter::Advance(float step) {
    const eFilterState state = m_State;
    if (state == State_Off || state == State_On) return {};
    // Returns before m_Update is set, so going off builds no table by itself.
    if (state == State_SwitchingOff) {
        m_State = State_Off;
        m_StateTimer = 0;
        return {};
    }
    m_Update = true;
    if (state == State_SwitchingOn) {
        m_State = State_On;
        // A later fade out counts down from here, also after an instant switch.
        m_StateTimer = 1;
        return {};
    }
    const bool in = state == State_FadeIn || state == State_FlashIn;
    m_StateTimer += step * (in ? m_Fade_In_Speed : -m_Fade_Out_Speed);
    if (in && m_StateTimer > 1) m_State = State_SwitchingOn;
    if (!in && m_StateTimer <= 0) m_State = State_SwitchingOff;
    // The last step still gives the exact end look, as the code below goes by the old state: 0.95
    // plus 0.2 becomes 1, and the next tick settles it to on.
    m_StateTimer = std::clamp(m_StateTimer, 0.0f, 1.0f);
    if (state == State_FadeIn || state == State_FadeOut) return {m_StateTimer, 0};
    // Turned round for the way out, so that Flash sees time run from 0 to 1 both ways.
    return Flash(in ? m_StateTimer : 1 - m_StateTimer, in);
}

// Half way all is white. On the side where the filter is off the white fades; on the other it drains from the table.
cFlexFilter::Look cFlexFilter::Flash(float time, bool in) const {
    // The power moves the white moment: at 1 it comes half way, at 2 only after 0.71 of the time.
    const float shaped = std::pow(time, m_FlashPower);
    // A cosine hill, 0 at both ends and 1 in the middle. Flashing in, a shaped time of 0.25 gives
    // alpha 0.5 with full white, and 0.75 gives full alpha with white 0.5.
    const float height = 0.5f * (1 + std::cos(2 * std::numbers::pi_v<float> * (shaped - 0.5f)));
    return (in ? shaped < 0.5f : shaped > 0.5f) ? Look{height, 1} : Look{1, height};
}

void cFlexFilter::BuildTable(const Look& look) const {
    // Without the margin a level that should stay as it is may round to the one below.
    constexpr float kMargin = 1e-3f;
    for (int i = 0; i < 256; ++i) {
        // The scale is applied before the power. With scale 1 and gamma 2, level 128 gives about
        // 0.25.
        const float curve = std::pow(static_cast<float>(i) * m_GamaIntensity / 255, m_Gama);
        // Brighten may be negative, hence the floor. fmax also makes 0 of a NaN, which the power
        // gives for a negative base and a fractional gamma.
        const float value = std::fmax(curve * m_Intensity + m_Brighten, 0.0f);
        const auto tinted = [&](RwUInt8 tint) { return OSf32tou8(value * tint + 255 * look.white + kMargin); };
        sFilterData[i] = {tinted(m_Color.red), tinted(m_Color.green), tinted(m_Color.blue),
                          OSf32tou8(255 * look.alpha)};
    }
}
