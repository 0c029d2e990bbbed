#include "game/Objects/InteractiveObjects/Held/CActionPoint.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

CActionPoint::CActionPoint(const RWS::CAttributePacket& packet, Characters::eDisableControlsFlags holder)
    : CInteractiveObject(packet), m_hold(holder) {
    LinkMsg(RWS::iMsgRunningTick);
}

void CActionPoint::PostCreate(const RWS::CAttributePacket* packet) {
    m_savedActive.Restore(m_enabled);
    CInteractiveObject::PostCreate(packet);
}

void CActionPoint::HandleEvents(RWS::CMsg& msg) {
    CInteractiveObject::HandleEvents(msg);
    if (msg == RWS::iMsgRunningTick) {
        if (m_state != stateInactive) Tick(RWS::MainLoop::GetUpdateData()->FrameTick);
    } else if (m_hold.LosesHimBy(msg)) {
        m_state = stateInactive;
        OnLettingGo();
    }
}

void CActionPoint::SetEnabled(bool enabled) {
    ShowIcon(m_enabled = enabled);
    m_savedActive.Write(m_enabled);
}

bool CActionPoint::IsInteractive(Context*) {
    return m_enabled && m_state == stateInactive && m_pVarTrigger && m_pVarActive;
}

bool CActionPoint::HandleInteraction(Context* context) {
    if (!IsInteractive(context) || !InteractTriggered(*context->GetCharacter())) return false;
    m_hold.Take(*context->GetCharacter(), OnGround(*GetMatrix()), m_pVarTrigger);
    m_state = statePosition;
    return true;
}

void CActionPoint::Tick(float seconds) {
    if (m_state == statePosition) {
        if (!m_hold.Approach(seconds)) return;
        const bool hasBegun = m_hold.IsSet(m_pVarActive);
        m_hold.Ask(!hasBegun);
        if (!hasBegun) return;
        m_state = stateActive;
        m_hold.FreeBody();
        OnBegin(*m_hold.GetCharacter());
    } else if (!m_hold.IsSet(m_pVarActive)) {
        m_state = stateInactive;
        OnEnd();
        OnLettingGo();
        m_hold.LetGo();
    }
}

}  // namespace Interaction
