#include "game/KeskTransition/Events/BodyEvents.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Clumps/ClumpUtils.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"

namespace StateTransition {

static Physics::CPhysicsCharacterController* BodyOf(const Characters::CCharacterBehaviour* character) {
    return character ? character->GetPhysicsController() : nullptr;
}

bool CEvent_AddVelocity::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {
                                     {"Right Speed", m_velocity.x},
                                     {"Up Speed", m_velocity.y},
                                     {"Forward Speed", m_velocity.z},
                                     {"Continuous", m_continous},
                                 });
}

void CEvent_AddVelocity::Fire() {
    if (!m_continous) CSMEvent::Fire();
    Physics::CPhysicsCharacterController* body = BodyOf(GetOwner());
    if (!body) return;
    const NVec3 gain = m_continous ? m_velocity * RWS::MainLoop::GetUpdateData()->FrameTick : m_velocity;
    const RwV3d velocity = gain + body->GetLinearVelocity();
    body->SetVelocity(&velocity);
}

bool CEvent_SetCollidable::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"Collidable", m_bCollidable}});
}

void CEvent_SetCollidable::Fire() {
    CSMEvent::Fire();
    if (auto* body = BodyOf(GetOwner())) body->SetNoContactResponse(!m_bCollidable);
}

bool CEvent_EnableNavMeshClamping::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"Enable", m_enable}});
}

void CEvent_EnableNavMeshClamping::Fire() {
    if (GetOwner() && GetOwner()->GetAIController()) GetOwner()->GetAIController()->SetNavMeshClampEnabled(m_enable);
}

bool CEvent_SetEnemyTracking::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"Enable", m_enable}});
}

void CEvent_SetEnemyTracking::Fire() {
    if (GetOwner()) GetOwner()->SetEnemyTracking(m_enable);
}

bool CEvent_SetAtomicVisible::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"Visible", m_bVisible}, {"Atomic Type", mAtomicType}});
}

void CEvent_SetAtomicVisible::Fire() {
    CSMEvent::Fire();
    RpClump* clump = GetOwner() ? GetOwner()->GetClump() : nullptr;
    if (clump) ClumpBehaviour::SetAtomicRenderable(clump, mAtomicType, m_bVisible);
}

bool CEvent_LimbOrientationOverride::ReadSettings(const KeskPropertyGroup& group) {
    mLimbID = UTILS::GetStringHash(group.GetSafePropertyAsText("Limb ID", nullptr));
    mpBoneOrientationOverrideInfo = m_pStateMachine->GetBoneOrientationByID(mLimbID);
    return ReadProperties(group, {
                                     {"Start Tag", mStartTag},
                                     {"End Tag", mEndTag},
                                     {"Transition Start Value", mTransitionStartValue},
                                     {"Transition End Value", mTransitionEndValue},
                                     {"Transition Time", mTransitionTime},
                                 });
}

void CEvent_LimbOrientationOverride::Fire() {
    CSMEvent::Fire();
    if (!GetOwner()) return;
    auto& limb = mpBoneOrientationOverrideInfo;
    if (!limb) limb = m_pStateMachine->CreateNewBoneOrientationInfo();
    limb->Setup(mLimbID, GetOwner(), mStartTag, mEndTag, mTransitionStartValue, mTransitionEndValue, mTransitionTime,
                &GetOwner()->GetAimPoint());
    limb->Start();
}

}  // namespace StateTransition
