#include "game/Objects/InteractiveObjects/Held/CJumpToMe.h"

#include <algorithm>

#include "game/AI/Manager.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Effects/Instances/AttachedEffect.h"
#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/AICommon/AIMath.h"

namespace Interaction {

const RWS::ClassId CJumpToMe::kClassId = RWS::CClassFactory::Registrar<CJumpToMe>("CJumpToMe");

// 5 is how long it takes to be switched on or off; it never is.
const RWS::AttributeTable<CJumpToMe> CJumpToMe::kAttributes = {
    {RWS::iMsgRunningTick, &CJumpToMe::Tick},
    {0, RWS::Into<&CJumpToMe::m_flight, &ArcFlight::m_pathRadius>},
    {1, &CJumpToMe::m_jumpDuration},
    {4, RWS::Into<&CJumpToMe::m_flight, &ArcFlight::m_interactionCoolofTime>},
    {6, &CJumpToMe::m_activationDelay},
    {7, RWS::TextOrNull<&CJumpToMe::m_pJumpOutEffect>},
    {8, RWS::TextOrNull<&CJumpToMe::m_pJumpInEffect>},
    {9, &CJumpToMe::mOnStartMsg},
    {10, &CJumpToMe::mOnEndMsg},
    {11, &CJumpToMe::mTriggerMsg, &CJumpToMe::Trigger},
    {12, &CJumpToMe::mSnapToPlayerMsg, &CJumpToMe::SnapToPlayer},
    {Characters::MsgCharacterIsDead},  // for the flight
};

void CJumpToMe::HandleAttributes(const RWS::CAttributePacket& packet) {
    CCharacterFilter::HandleAttributes(packet);
    Entity::HandleAttributes(packet);
    m_jumpOutSfx.Setup(Effects::FindAttachedEffect(packet, m_pJumpOutEffect, Effects::NameMatch::kExact), nullptr);
    m_jumpInSfx.Setup(Effects::FindAttachedEffect(packet, m_pJumpInEffect, Effects::NameMatch::kExact), nullptr);
}

void CJumpToMe::PostCreate(const RWS::CAttributePacket*) { Characters::ExpectCharacterIn(mTriggerMsg); }

void CJumpToMe::HandleEvents(RWS::CMsg& msg) {
    m_flight.HandleEvents(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CJumpToMe::Trigger(RWS::CMsg& msg) {
    Characters::CCharacterBehaviour* character = Characters::GetCharacterInMsg(msg);
    if (!character || !character->GetPhysicsController()) return;
    if (PassesFilter(character->GetCharacterType(), Characters::E_CharacterFilterContextDefault)) {
        OnInteract(GetInteractionContext(character));
    }
}

bool CJumpToMe::OnInteract(CCharacterInteractionContext* context) {
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    if (!character.IsAlive() || m_flight.IsUnderWay() || !m_flight.CanInteract(character)) return false;
    if (m_jumpDuration != 0) {
        character.BlockTargettingTurn(false);
        character.SetTargettingTurn(AI::Vec2dToPoint(character.GetNVecPos(), GetNVecPos()));
    }
    m_flight.TakeOff(character, character.GetNVecPos(), GetNVecPos(), m_jumpDuration > 0 ? "DoJump" : "DoTeleport");
    m_currentJumpTime = 0;
    PlayAt(m_jumpOutSfx, character);
    Characters::SendMsgAbout(mOnStartMsg, this);
    return true;
}

void CJumpToMe::PlayAt(Sfx::EffectWrapper& effect, const Characters::CCharacterBehaviour& character) {
    effect.SetMatrix(*character.GetMatrix());
    effect.Start(GetZone(), false, false);
}

void CJumpToMe::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (m_flight.IsUnderWay() && (m_jumpDuration == 0 ? Teleport() : Jump(frame.FrameTick))) Land();
    m_flight.UpdateCoolOffTimers(frame.FrameTick);
}

bool CJumpToMe::Teleport() {
    Characters::CCharacterBehaviour& character = *m_flight.GetCharacter();
    if (character.GetStateMachine()->GetData("DoTeleport")) return false;
    RwMatrix place = OnGround(*GetMatrix(), kFarGround);
    const Characters::CAIController* mind = character.GetAIController();
    if (const Characters::CCharacterBehaviour* foe = mind ? mind->GetTarget() : nullptr) {
        const NVec3 toFoe = AI::Vec2dToPoint(place.pos, foe->GetNVecPos());
        if (toFoe != NVec3()) place = AI::MatrixFromDir2d(place.pos, toFoe);
    }
    character.SetMatrix(&place);
    return true;
}

bool CJumpToMe::Jump(float seconds) {
    m_currentJumpTime = std::min(m_currentJumpTime + seconds, m_jumpDuration);
    m_flight.MoveTo(GetFlightFraction());
    return m_currentJumpTime >= m_jumpDuration;
}

float CJumpToMe::GetFlightFraction() const {
    if (!(m_jumpDuration > 0 && m_activationDelay < m_jumpDuration)) return 1;
    return std::max((m_currentJumpTime - m_activationDelay) / (m_jumpDuration - m_activationDelay), 0.0f);
}

void CJumpToMe::Land() {
    Characters::CCharacterBehaviour& character = *m_flight.GetCharacter();
    m_flight.Land();
    character.JumpLanded();
    PlayAt(m_jumpInSfx, character);
    Characters::SendMsgAbout(mOnEndMsg, this);
}

void CJumpToMe::SnapToPlayer() {
    const Characters::CAIController* player = AI::Manager::Instance()->GetFocusPlayer();
    if (!player || !player->GetOwner()) return;
    const RwMatrix place = OnGround(*player->GetOwner()->GetMatrix(), kFarGround);
    Respot(&place);
    RemapSpline();
}

void CJumpToMe::RemapSpline() {
    if (m_flight.IsUnderWay()) return m_flight.Redirect(GetFlightFraction(), GetNVecPos());
    RWS_WARNING("Attempted to remap spline when jump to me is not active");
}

}  // namespace Interaction
