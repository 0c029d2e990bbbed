/*
 * Draws two equal bars along the upper and lower edges of the picture while a message-driven flag
 * is set. HandleEvents sets the flag and answers queries about it, Tick moves a timer between 0
 * and kBorderSeconds, and GetHeight turns that timer into pixels for Render.
 */
#include "game/UI/XamlHud/CFMABorder.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Quads.h"
#include "platform/rw/draw/RwIm2D.h"

namespace HUD {

static constexpr float kBorderSeconds = 0.25f, kBorderPixels = 40;

const RWS::ClassId CFMABorder::kClassId = RWS::CClassFactory::Registrar<CFMABorder>("CFMABorder");

const RWS::AttributeTable<CFMABorder> CFMABorder::kAttributes = {
    {0, &CFMABorder::m_colour},
    {RWS::iMsgRunningTick, &CFMABorder::Tick},
    {RWS::iMsgRenderPrepared, &CFMABorder::Render, 0},
};

CFMABorder::CFMABorder() {
    constexpr uint16_t kLast = 0;
    RegisterMsg(m_startMsg, "StartFMAEvent", "RwBool");
    LinkMsg(m_startMsg, "RwBool", kLast);
    ReplaceLinkedMsg(m_activeQuery, "MSG_gGetFMABordersActive");
    ReplaceLinkedMsg(m_enabledQuery, "MSG_GIsBorderEnabled");
    ReplaceLinkedMsg(m_killMsg, "MSG_GKillFMABorder");
}

void CFMABorder::HandleEvents(RWS::CMsg& msg) {
    CBaseBehaviour::HandleEvents(msg);
    if (RWS::AnswerMsg(*this, msg, kAttributes)) return;
    if (msg == m_startMsg) {
        m_showBorder = RWS::MsgGetInt(msg) != 0;
    } else if (msg == m_activeQuery || msg == m_enabledQuery) {
        // Both queries are answered inside the message itself, with the flag and not the timer, so
        // they say yes before the bars have any height.
        RWS::MsgSetInt(msg, m_showBorder);
    } else if (msg == m_killMsg) {
        m_showBorder = false;
        // Without this the next start would begin with bars already partly grown.
        m_borderTimer = 0;
    }
}

// Grows in a straight line: a timer of 0.125 gives 40 * 0.125 / 0.25 = 20 pixels.
float CFMABorder::GetHeight() const { return m_showBorder ? kBorderPixels * m_borderTimer / kBorderSeconds : 0; }

void CFMABorder::Tick(const RWS::MainLoop::sUpdateData& frame) {
    const float step = m_showBorder ? frame.ActualFrameTick : -frame.ActualFrameTick;
    // After a normal end the timer runs down unseen, so a restart within a quarter of a second
    // goes on from what is left.
    m_borderTimer = std::clamp(m_borderTimer + step, 0.0f, kBorderSeconds);
}

void CFMABorder::Render(const RWS::MainLoop::sUpdateData& frame) {
    if (!m_showBorder || !frame.Camera) return;
    RWS::MainLoop::Render::DefaultState();
    const float height = GetHeight();
    for (const float top : {0.0f, static_cast<float>(gREVCurrentEFBHeight) - height}) {
        RenderQuad(nullptr, 0, top, static_cast<float>(gREVCurrentEFBWidth), height, RwIm2DGetNearScreenZ(), &m_colour);
    }
}

}  // namespace HUD
