/*
 * Shows a string from the string table for a set time, with its alpha worked out from one timer.
 * The packet fills in text, box and durations; the trigger event then links the tick and render
 * messages. They stay linked until a tick finds the timer past the end, unlinks them and sends the
 * finish event. Clearing only moves the timer on, so the ending takes the same path.
 */
#include "game/UI/UICore/ScreenText.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Locale/Locale.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/draw/RwRenderState.h"

namespace UI {

const RWS::ClassId ScreenText::kClassId = RWS::CClassFactory::Registrar<ScreenText>("ScreenText");

const RWS::AttributeTable<ScreenText> ScreenText::kAttributes = {
    {0, &ScreenText::m_triggerEvent, &ScreenText::Start},
    {1, &ScreenText::m_finishEvent},
    {2, &ScreenText::m_clearEvent, &ScreenText::Clear},
    {3, &ScreenText::ReadText},
    {4, 7, &ScreenText::ReadBox},
    {8, RWS::Choice<Font::eJustifyExpand + 1, &ScreenText::m_justification>},
    {9, &ScreenText::m_textSize},
    {10, &ScreenText::m_fadeInEnd},
    {11, &ScreenText::m_fadeOutEnd},
    {12, &ScreenText::m_displayEnd},
    {RWS::iMsgRunningTick, &ScreenText::Tick, RWS::kAtTimes},
    {RWS::iMsgRenderPrepared, &ScreenText::Render, RWS::kAtTimes},
};

// The packet tells how long each stretch lasts.
void ScreenText::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    m_fadeInEnd = m_displayEnd = m_fadeOutEnd = 0;
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    // Turns lengths into end times, the display first because the fade out builds on its sum:
    // lengths of 1, 3 and 2 seconds become 1, 4 and 6. A length missing from the packet counts as
    // zero.
    m_displayEnd += m_fadeInEnd;
    m_fadeOutEnd += m_displayEnd;
}

void ScreenText::ReadText(const RWS::CAttributeCommand& command) {
    m_pTextString = Locale::FindString(command.GetAs_char_ptr());
}

void ScreenText::ReadBox(const RWS::CAttributeCommand& command) {
    float* const parts[] = {&m_boundingBox.x, &m_boundingBox.y, &m_boundingBox.w, &m_boundingBox.h};
    *parts[command.GetCommandId() - 4] = static_cast<float>(command.GetAs_int());
}

void ScreenText::SetShowing(bool showing) {
    constexpr uint16_t kOverAllElse = 0;
    SetLinked(RWS::iMsgRunningTick, showing);
    SetLinked(RWS::iMsgRenderPrepared, showing, kOverAllElse);
    // Keeps the alpha of an earlier showing from being drawn before the first tick.
    m_renderColour.alpha = 0;
}

void ScreenText::Start() {
    SetShowing(true);
    m_pFont = Font::FindFont(nullptr);
    m_timer = 0;
}

// With ends of 1, 4 and 6 seconds, a clear at 2 jumps to 4 and the fade out begins; one at 5
// changes nothing, so a fade out under way isn't begun again.
void ScreenText::Clear() { m_timer = std::max(m_timer, m_displayEnd); }

void ScreenText::Tick(const RWS::MainLoop::sUpdateData& frame) {
    constexpr float kOpaque = 255;
    m_timer += frame.FrameTick;
    if (m_timer > m_fadeOutEnd) {
        // Unlinked first, so that a start set off by the finish event isn't undone.
        SetShowing(false);
        RWS::SendMsg(m_finishEvent);
        return;
    }
    const float alpha = m_timer > m_displayEnd  ? RWS::Utils::Clerp(kOpaque, 0, m_displayEnd, m_timer, m_fadeOutEnd)
                        : m_timer > m_fadeInEnd ? kOpaque
                                                : RWS::Utils::Clerp(0, kOpaque, 0, m_timer, m_fadeInEnd);
    m_renderColour.alpha = static_cast<RwUInt8>(TruncToInt(alpha));
}

void ScreenText::Render() {
    if (!m_pTextString || !m_pFont || !RWS::MainLoop::Logic::IsRunning()) return;
    const RwRenderStateScope test(rwRENDERSTATEZTESTENABLE, false), write(rwRENDERSTATEZWRITEENABLE, false);
    m_pFont->Print(m_pTextString, &m_boundingBox, m_textSize, &m_renderColour, m_justification);
}

}  // namespace UI
