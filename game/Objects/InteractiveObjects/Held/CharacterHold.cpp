#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace Interaction {

RwMatrix OnGround(RwMatrix place, float reach) {
    place.pos = SnapToGround(place.pos, reach, reach);
    return place;
}

bool InteractTriggered(const Characters::CCharacterBehaviour& character) {
    if (!character.IsAlive() || character.IsSwimming()) return false;  // no graph takes hold of anything in the water
    if (character.IsUnderControl()) return character.GetPlayerController()->InteractTriggered();
    return character.GetAIController() && character.GetAIController()->InteractTriggered();
}

void CharacterHold::Take(Characters::CCharacterBehaviour& character, const RwMatrix& spot, const char* request) {
    constexpr float kApproachSeconds = 0.2f;
    LetGo();
    m_pCharacter = &character;
    m_request = request;
    m_matInterp.SetupTransition(kApproachSeconds, character.GetMatrix(), &spot);
    character.SetBodiesActive(false);
    SetControlled(true);
}

bool CharacterHold::Approach(float seconds) {
    m_matInterp.Update(seconds);
    m_pCharacter->SetMovementSpeed(0);
    Keep(OnGround(*m_matInterp.GetCurrentMatrix()));
    return m_matInterp.GetCompletion() == 1;
}

void CharacterHold::Keep(const RwMatrix& spot) {
    RwMatrix place;  // without the object's scale
    RwMatrixOrthoNormalize(&place, &spot);
    m_pCharacter->SetMatrix(&place);
    if (Physics::CPhysicsCharacterController* body = m_pCharacter->GetPhysicsController()) {
        body->StickToHeight(true, place.pos.y - m_pCharacter->GetModelDisplacement().pos.y);
    }
}

void CharacterHold::Ask(bool ask) { m_pCharacter->GetStateMachine()->SetData(m_request, ask); }

bool CharacterHold::IsSet(const char* variable) const { return m_pCharacter->GetStateMachine()->GetData(variable); }

void CharacterHold::FreeBody() {
    m_pCharacter->SetBodiesActive(true);
    if (Physics::CPhysicsCharacterController* body = m_pCharacter->GetPhysicsController()) {
        body->StickToHeight(false, 0);
    }
}

void CharacterHold::LetGo() {
    if (!m_pCharacter) return;
    Ask(false);
    FreeBody();
    SetControlled(false);
    m_pCharacter = nullptr;
}

bool CharacterHold::LosesHimBy(const RWS::CMsg& msg) {
    if (!(msg == Characters::MsgCharacterIsDead) || !m_pCharacter || msg.pData != GetCharacter()) return false;
    LetGo();
    return true;
}

// A player who has left him meanwhile got all his controls back then.
void CharacterHold::SetControlled(bool byHolder) {
    m_pCharacter->BlockTargettingTurn(byHolder);
    if (Characters::CAIController* mind = m_pCharacter->GetAIController()) mind->SetInteracting(byHolder);
    if (Characters::CPlayerController* player = m_pCharacter->GetPlayerController()) {
        player->SetEnabled(!byHolder, m_holder);
    }
}

}  // namespace Interaction
