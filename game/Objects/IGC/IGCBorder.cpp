/*
 * Moves two black bars by an angle that grows from 0 to a quarter turn, and takes their height
 * from its sine. The messages of the table and m_enableMsg all end in Enable, which sets the
 * direction and where the angle starts. Render then advances it by one step and draws. GetRects
 * computes nothing new: it answers with the height of the last Render.
 */
#include "game/Objects/IGC/IGCBorder.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Quads.h"
#include "game/UI/Hud/UI_Manager.h"
#include "platform/rw/draw/RwIm2D.h"

namespace IGC {

static constexpr float kSlideEnd = std::numbers::pi_v<float> / 2, kSlideStep = 0.0523599f;  // 30 frames

const RWS::ClassId IGCBorder::kClassId = RWS::CClassFactory::Registrar<IGCBorder>("IGCBorder");

const RWS::AttributeTable<IGCBorder> IGCBorder::kAttributes = {
    {RWS::iMsgRenderPrepared, &IGCBorder::Render, RWS::kAtTimes},
    {0, &IGCBorder::m_msgRecvEnableBorder, &IGCBorder::SwitchOn},
    {1, &IGCBorder::m_msgRecvDisableBorder, &IGCBorder::SwitchOff},
};

// These three have fixed names and don't come from the data, so they are linked here and
// HandleEvents compares them itself, outside the table.
IGCBorder::IGCBorder() {
    ReplaceLinkedMsg(m_enableMsg, "IGC_EnableBorder", "BOOL");
    ReplaceLinkedMsg(m_rectsMsg, "GetBorderRects");
    ReplaceLinkedMsg(m_heightMsg, "MsgGetBorderHeight");
}

void IGCBorder::HandleEvents(RWS::CMsg& msg) {
    // Compared at the end, so a change is broadcast whether the table or m_enableMsg made it, and
    // switching on what is on already stays silent.
    const bool wasActive = m_bBorderActive;
    RWS::AnswerMsg(*this, msg, kAttributes);
    if (msg == m_enableMsg) Enable(msg.pData != nullptr);
    if (msg == m_heightMsg && msg.pData) *static_cast<int*>(msg.pData) = GetBorderHeight();
    if (auto* rects = static_cast<sBorderRects*>(msg == m_rectsMsg ? msg.pData : nullptr)) {
        GetRects(&rects->top, &rects->bottom);
    }
    if (m_bBorderActive != wasActive) RWS::SendMsg(m_broadcastMsg, RWS::MsgWordFromInt(m_bBorderActive));
}

int IGCBorder::GetBorderHeight() {
    static float height = 0;
    // Asked again as long as it is 0, then kept for all borders.
    if (float unused; height == 0) HUD::UI_Manager::GetSafeFrame(&height, &unused, &unused, &unused);
    return static_cast<int>(height);
}

// Only from here on is it drawn: one that was never switched would slide out as its zone begins.
void IGCBorder::Enable(bool on) {
    constexpr uint16_t kOverMostThings = 15;
    SetLinked(RWS::iMsgRenderPrepared, true, kOverMostThings);
    m_bBorderActive = on;
    // At the very first call 0 becomes kSlideEnd, which is the end of a slide, so the bars stand
    // there whole. After a finished slide kSlideEnd becomes 0, and the next one runs from its
    // beginning.
    m_anim = kSlideEnd - m_anim;
}

void IGCBorder::UpdateBorderHeight() {
    // Halfway, at 0.785, the sine is 0.71: bars that come in show 71 percent of their height, and
    // bars that leave 29.
    const float share = m_bBorderActive ? std::sin(m_anim) : 1 - std::sin(m_anim);
    m_borderHeight = static_cast<int>(share * static_cast<float>(GetBorderHeight()));
    // The limit keeps the sine from falling again beyond the quarter turn.
    m_anim = std::min(kSlideEnd, m_anim + kSlideStep);
}

void IGCBorder::GetRects(Font::BBox* top, Font::BBox* bottom) const {
    constexpr float kWidth = 640;
    const auto height = static_cast<float>(m_borderHeight);
    if (top) *top = {0, 0, kWidth, height};
    if (bottom) *bottom = {0, static_cast<float>(gREVCurrentEFBHeight) - height, kWidth, height};
}

void IGCBorder::Render(RWS::CMsg& msg) {
    constexpr RwRGBA kBlack{0, 0, 0, 255};
    UpdateBorderHeight();
    // The update must come first: a slide in begins with height 0, and leaving before it would
    // keep the bars there for good.
    if (m_borderHeight == 0 || !msg.pData) return;
    sBorderRects rects;
    GetRects(&rects.top, &rects.bottom);
    for (const Font::BBox& bar : {rects.top, rects.bottom}) {
        HUD::RenderQuad(nullptr, bar.x, bar.y, bar.w, bar.h, RwIm2DGetNearScreenZ(), &kBlack);
    }
}

}  // namespace IGC
