#include "game/Objects/Generic/FallBox.h"

#include <algorithm>
#include <cmath>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"

FallBox::FallBox(Characters::CCharacterBehaviour* owner, float fallingSpeed)
    : m_pOwner(owner), mPreviousFallingVelocity(fallingSpeed) {
    Update(0);
}

void FallBox::Update(float) {
    DestroyAllPhysicsObjects();
    Measure();
    Physics::CPhysicsRigidBody* body = Physics::CBulletPhysics::GetInstance()->CreateRigidBodyCylinder(
        mTransform, mDimensions, 0, m_friction, Physics::eCollisionFilterCharacter, Physics::eCollisionFilterStatic);
    if (body) AddPhysicsObject(body, nullptr);
}

void FallBox::Measure() {
    constexpr float kMargin = 0.5f;
    const float first = mPreviousFallingVelocity;
    const float last = std::sqrt(std::max(first * first - 2 * m_pOwner->GetDefaultGravityValue() * mHeight, 0.0f));
    const float meanSpeed = (first + last) / 2;
    const float seconds = meanSpeed > 0 ? mHeight / meanSpeed : 0;  // or he never gets down
    NVec3 velocity;
    m_pOwner->GetStateMachine()->GetStateVelocity(velocity);
    const float radius = std::abs(velocity.z) * seconds + kMargin;
    mTransform = {.pos = m_pOwner->GetNVecPos() - GLOBAL_UP_VECTOR * (mHeight / 2)};
    mDimensions = {radius, mHeight / 2, radius};
    DebugLib::Print("Prev Velocity: %0.02f", first);
    DebugLib::Print("New Velocity: %0.02f", last);
    DebugLib::Print("Time: %0.02f", seconds);
    DebugLib::Print("Radius: %0.02f", radius);
}

void FallBox::Render() const {
    DebugLib::Cylinder(GLOBAL_UP_VECTOR, mTransform.pos, mDimensions.x, mDimensions.y,
                       m_bHasHit ? DebugLib::g_colYellow : DebugLib::g_colRed);
}
