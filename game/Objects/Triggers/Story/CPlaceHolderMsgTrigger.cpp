#include "game/Objects/Triggers/Story/CPlaceHolderMsgTrigger.h"

#include <algorithm>

#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UICore/MessageBox.h"

namespace Triggers {

const RWS::ClassId CPlaceHolderMsgTrigger::kClassId =
    RWS::CClassFactory::Registrar<CPlaceHolderMsgTrigger>("CPlaceHolderMsgTrigger");

const RWS::AttributeTable<CPlaceHolderMsgTrigger> CPlaceHolderMsgTrigger::kAttributes = {
    {0, &CPlaceHolderMsgTrigger::m_Msg_Trigger, &CPlaceHolderMsgTrigger::Open},
    {1, &CPlaceHolderMsgTrigger::m_Msg_OnFinished},
    {2, &CPlaceHolderMsgTrigger::m_MessageText},
    {RWS::iMsgPausedTick, &CPlaceHolderMsgTrigger::Tick, RWS::kAtTimes},
};

CPlaceHolderMsgTrigger::~CPlaceHolderMsgTrigger() {
    if (std::ranges::count(MessageBox::sMsgBoxList, m_MsgBox)) m_MsgBox->Close(true);
    ReleaseGame();
}

void CPlaceHolderMsgTrigger::Open() {
    constexpr float kShortestShow = 0.3f;  // seconds: a button that was meant for the game must not close it
    if (MessageBox::IsOpen()) {
        RWS_WARNING("PlaceHolderMsgTrigger (" << m_Msg_Trigger.GetName()
                                              << ") was triggered while a message box was already active");
        return;
    }
    SetLinked(RWS::iMsgPausedTick, true);
    Pause::gPauseManager.SetPaused(Pause::ePC_MessageBox);
    m_ShouldRestoreRunningState = true;
    m_MsgBox = MessageBox::Create(m_MessageText, "msg_box_ok", nullptr);
    if (m_MsgBox) m_MsgBox->SetMinDisplayTime(kShortestShow);
}

void CPlaceHolderMsgTrigger::ReleaseGame() {
    if (std::exchange(m_ShouldRestoreRunningState, false)) Pause::gPauseManager.SetUnPaused(Pause::ePC_MessageBox);
}

void CPlaceHolderMsgTrigger::Tick() {
    if (MessageBox::IsOpen()) return;
    SetLinked(RWS::iMsgPausedTick, false);
    m_MsgBox = nullptr;
    ReleaseGame();
    RWS::SendMsg(m_Msg_OnFinished);
}

}  // namespace Triggers
