#include "game/Objects/InteractiveObjects/Volumes/CGust.h"

#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

const RWS::ClassId CGust::kClassId = RWS::CClassFactory::Registrar<CGust>("CGust");

const RWS::AttributeTable<CGust> CGust::kAttributes = {
    {RWS::iMsgRunningTick, &CGust::Tick},
    {0, [](CGust& self, const auto& command) { self.m_switchedOn = self.m_gustActive = command.GetAs_bool(); }},
    {1, &CGust::m_force},
    {2, [](CGust& self, const auto& command) { self.m_halfOfPeriod = command.GetAs_float() / 2; }},
    {3, &CGust::m_TurnOnMsg, &CGust::TurnOn},
    {4, &CGust::m_TurnOffMsg, &CGust::TurnOff},
    {5, &CGust::m_GustSuspendedMsg},
    {6, &CGust::m_GustRestoredMsg},
};

void CGust::PostCreate(const RWS::CAttributePacket* packet) {
    CInteractiveObject::PostCreate(packet);
    if (!m_gustActive) SetPhysicsActive(false);
}

void CGust::SetActive(bool active) {
    if (std::exchange(m_gustActive, active) != active) SetPhysicsActive(active);
}

void CGust::Blow(bool blow) {
    SetActive(blow);
    RWS::SendMsg(blow ? m_GustRestoredMsg : m_GustSuspendedMsg);
}

void CGust::TurnOn() {
    m_switchedOn = true;
    if (!IsPeriodic()) Blow(true);
}

void CGust::TurnOff() {
    m_switchedOn = false;
    Blow(false);
}

void CGust::Tick(const RWS::MainLoop::sUpdateData& frame) {
    m_timeTick = frame.FrameTick;
    if (!IsPeriodic() || !m_switchedOn) return;
    m_timeSncLastChng += m_timeTick;
    if (m_timeSncLastChng <= m_halfOfPeriod) return;
    m_timeSncLastChng = 0;
    Blow(!m_gustActive);
}

bool CGust::OnInteract(Context* context, const Physics::SHitInfo& hit) {
    DuringInteraction(context, hit);
    return true;
}

void CGust::DuringInteraction(Context* context, const Physics::SHitInfo&) {
    Physics::CPhysicsCharacterController* body = context->GetCharacter()->GetPhysicsController();
    if (!m_gustActive || !body) return;
    NVec3 direction = GetRight();
    direction.Normalize();
    const RwV3d force = direction * m_force;
    body->DoFullPhysicsControl(m_timeTick, true);
    body->ApplyForce(&force);
}

}  // namespace Interaction
