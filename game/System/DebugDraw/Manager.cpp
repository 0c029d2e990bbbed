#include "game/System/DebugDraw/Manager.h"

#include <algorithm>
#include <cfloat>
#include <utility>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwRenderState.h"

namespace DebugLib {

using RWS::MainLoop::sUpdateData;

namespace {

constexpr const char* kButtonQueries[_btCount] = {
    "INQ_ACTN_JUMP",   "INQ_ACTN_MELEE",  "INQ_ACTN_SWAP",  "INQ_ACTN_RANGED", "INQ_ACTN_SEL_UP", "INQ_ACTN_SEL_DN",
    "INQ_ACTN_SEL_LT", "INQ_ACTN_SEL_RT", "INQ_ACTN_MINUS", "INQ_ACTN_PLUS",   "INQ_ACTN_1",      "INQ_ACTN_2"};
constexpr char kQueryFormat[] = "return RwReal";

void ShowReport(const char* text) {
    constexpr float kSeconds = 8;
    if (Manager::Instance()) Print(kSeconds, g_colRed, "%s", text);
}

// From the program's start, so that a hook which somebody sets later holds while the main loop opens and closes.
[[maybe_unused]] const bool s_showsDebugLines = (RWS::SetDbgScreenHook(ShowReport), true);

float Query(const RWS::CEventId& query) {
    RWS::CMsg answer(query);
    RWS::SendMsg(answer);
    return RWS::MsgGetReal(answer);
}

// In pixels a picture.
float GetScrollSpeed(float stick, float deadZone) {
    constexpr float kFastest = 25;
    const float share = std::clamp((std::fabs(stick) - deadZone) / (1 - deadZone), 0.0f, 1.0f);
    return std::copysign(share * share, stick) * kFastest;
}

void DrawTextLine(const Font::CFont& font, const DrawList::TextLine& line, RwV2d place) {
    const auto size = static_cast<float>(line.fontSize);
    if (!line.plain) {
        place.y -= size;
        const RwRGBA black = {0, 0, 0, line.col.alpha};
        for (const RwV2d shift : {RwV2d{1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
            const RwV2d beside = {place.x + shift.x, place.y + shift.y};
            font.Print(line.text.c_str(), &beside, size, &black);
        }
    }
    font.Print(line.text.c_str(), &place, size, &line.col);
}

}  // namespace

void Manager::Create() { s_instance = new Manager; }

void Manager::Release() { delete std::exchange(s_instance, nullptr); }

Manager::Manager() {
    DrawList::Get().Reset();
    DrawList::Get().m_getMainCamera = [] { return RWS::MainLoop::GetUpdateData()->Camera; };
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, 0);
    LinkMsg(RWS::iMsgRenderScene, nullptr, 0);
    for (int button = 0; button < _btCount; ++button)
        RegisterMsg(m_padMsg[button], kButtonQueries[button], kQueryFormat);
    RegisterMsg(m_stickLtXMsg, "MSG_STICK_X", kQueryFormat);
    RegisterMsg(m_stickLtYMsg, "MSG_STICK_Y", kQueryFormat);
    RWS::DebugMenu::Add("Memory Log Dump", m_dumpMemoryLog, RWS::DebugMenu::Add("Memory"));
    RWS::SetOnscreenAssertHook(ShowReport);
}

Manager::~Manager() {
    RWS::SetOnscreenAssertHook(nullptr);
    RWS::DebugMenu::RemoveBoundTo(this, sizeof *this);
    for (RWS::CEventId& query : m_padMsg) UnRegisterMsg(query);
    UnRegisterMsg(m_stickLtXMsg);
    UnRegisterMsg(m_stickLtYMsg);
    DrawList::Get().Reset();
}

void Manager::HandleEvents(RWS::CMsg& msg) {
    const auto* frame = static_cast<const sUpdateData*>(msg.pData);
    if (!frame) return;
    if (msg == RWS::iMsgRunningTick || msg == RWS::iMsgPausedTick) {
        Tick(*frame);
    } else if (msg == RWS::iMsgRenderPrepared) {
        RenderTextLines(*frame);
    } else if (RWS::MainLoop::Render::GetRenderControl() && frame->Camera && RwCameraBeginUpdate(frame->Camera)) {
        if (RwFrame* place = RwCameraGetFrame(frame->Camera)) RwFrameGetLTM(place)->flags |= rwMATRIXTYPEORTHONORMAL;
        RenderPrimitives(frame->Camera);
        RwCameraEndUpdate(frame->Camera);
    }
}

void Manager::Tick(const sUpdateData& frame) {
    constexpr float kPressed = 0.5f;
    m_frameTime = frame.FrameTick;
    DrawList& list = DrawList::Get();
    list.m_buttonsOld = list.m_buttonsNew;
    list.m_buttonsNew.Reset();
    m_asking = true;
    for (unsigned button = 0; button < _btCount; ++button) {
        if (Query(m_padMsg[button]) > kPressed) list.m_buttonsNew.Set(button);
    }
    m_lStickX = Query(m_stickLtXMsg);
    m_lStickY = Query(m_stickLtYMsg);
    m_asking = false;
    if (std::exchange(m_dumpMemoryLog, false)) RWS::CDebugOutput::Write("***LogMemDump Beg***\n***LogMemDump End***\n");
}

void Manager::ScrollList(float seconds) {
    constexpr float kDeadZoneX = 0.5f, kDeadZoneY = 0.01f, kDoubleClickSeconds = 0.5f;
    if (DrawList::Get().m_textLines.empty()) {
        m_listOrigin = kListHome;
    } else if (ButtonOn(btC)) {
        m_listOrigin.x -= GetScrollSpeed(m_lStickX, kDeadZoneX);
        m_listOrigin.y -= GetScrollSpeed(m_lStickY, kDeadZoneY);
    }
    if (ButtonReleased(btC)) {
        if (m_doubleClickWatch > 0) {
            m_listOrigin = kListHome;
        } else {
            m_doubleClickWatch = kDoubleClickSeconds;
        }
    }
    m_doubleClickWatch -= seconds;
}

void Manager::RenderTextLines(const sUpdateData& frame) {
    constexpr float kLineGap = 2;
    ScrollList(frame.FrameTick);
    auto& lines = DrawList::Get().m_textLines;
    std::erase_if(lines, [](const auto& line) { return !(line.duration > 0); });
    if (lines.empty()) return;

    const RwRenderStateScope test(rwRENDERSTATEZTESTENABLE, 0), write(rwRENDERSTATEZWRITEENABLE, 0);
    const Font::CFont* font = Font::FindFont("SmallFont");
    RwV2d next = m_listOrigin;
    // By number and as a copy: an assertion on the way adds a line.
    for (size_t i = 0, count = lines.size(); i < count; ++i) {
        lines[i].duration -= std::max(m_frameTime, FLT_MIN);  // those for one picture go even while time stands
        const DrawList::TextLine line = lines[i];
        const bool placed = line.x >= 0 && line.y >= 0;
        if (font) DrawTextLine(*font, line, placed ? RwV2d{line.x, line.y} : next);
        if (!placed) next.y += static_cast<float>(line.fontSize) + kLineGap;
    }
}

}  // namespace DebugLib
