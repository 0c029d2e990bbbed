#include "game/KeskTransition/CStateMachine.h"

namespace StateTransition {

CStateMachine::CStateMachine(Characters::CCharacterBehaviour* owner) : mOwner(owner) {}
CStateMachine::~CStateMachine() = default;
void CStateMachine::CreateStateMachine(const KeskWorkspace*, const RWS::CAttributePacket&) {}
void CStateMachine::FixUpLinks() {}
void CStateMachine::InitialiseMessages() {}
void CStateMachine::Startup() {}
void CStateMachine::Update(float) {}
void CStateMachine::HandleEvents(const RWS::CMsg&) {}
bool CStateMachine::JumpToState(const char*, unsigned) { return false; }
void CStateMachine::JumpToIdle(unsigned) {}
const sConcurrentStateInfo* CStateMachine::GetConcurrentState(unsigned) const { return nullptr; }
const char* CStateMachine::GetStateName(unsigned) const { return "INVALID_STATE"; }
float CStateMachine::GetStateTime(unsigned) const { return 0; }
float CStateMachine::GetAnimTime(unsigned) const { return 0; }
void CStateMachine::SetCombatDamage(float) {}

}  // namespace StateTransition
