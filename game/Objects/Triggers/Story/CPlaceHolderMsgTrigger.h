// Stops the game for a message box with one answer, and says when it is closed; also when no box could be made.
//
// Somebody else's pause stays. While any box is open it does nothing.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace MessageBox {
class CMsgBox;
}

namespace Triggers {

class CPlaceHolderMsgTrigger : public RWS::Entity<CPlaceHolderMsgTrigger, CBaseBehaviour> {
public:
    ~CPlaceHolderMsgTrigger() override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPlaceHolderMsgTrigger> kAttributes;
    void Open();
    void ReleaseGame();
    void Tick();

    RWS::CEventId m_Msg_Trigger, m_Msg_OnFinished;
    const char* m_MessageText = "";
    MessageBox::CMsgBox* m_MsgBox = nullptr;  // frees itself when it is closed
    bool m_ShouldRestoreRunningState = false;
};

}  // namespace Triggers
