// CCharacterBehaviour: what comes of touching others. It is the one who is struck that asks for the blow.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Weapons/CDamageArea.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace Characters {

using CharacterBody = Physics::CPhysicsCharacterController;

// Contacts come in at OnHit, on the side of the one who was touched. A combat body leads to
// MeetWeapon, where the weapon's combat context or damage area is made to strike this character;
// another character's body leads to MeetCharacter, which drives the two apart. The context is cast
// without a check, so each kind asked for must go with the class it is cast to.
static void MeetWeapon(CCharacterBehaviour& victim, Physics::CPhysicsObjectsHolder& weapon,
                       const Physics::SHitInfo& hit) {
    if (Combat::CCollisionContext* attack = weapon.GetCollisionContext(Combat::eCollisionContext_Combat)) {
        static_cast<Combat::CCharacterCombatContext*>(attack)->PerformAttack(&victim, hit.m_globalMePt, hit.m_norm);
    }
    if (Combat::CCollisionContext* area = weapon.GetCollisionContext(Combat::eCollisionContext_DamageArea)) {
        static_cast<Weapons::CDamageArea*>(area)->DoHit(hit.m_mineCollObject, &victim, hit.m_globalMePt, hit.m_norm);
    }
}

// Along the ground, and never nowhere: not even for one who has landed right on top.
static NVec3 GetWayApart(const RwV3d& normal) {
    // Moves each part at least 1 away from zero, so there is always a length to divide by. A
    // normal of (0, 1, 0) gives -1 and -1, or about (-0.71, 0, -0.71) once normalized; (1, 0, 0)
    // gives about (0.89, 0, -0.45).
    const auto widen = [](float part) { return part > 0 ? part + 1 : part - 1; };
    NVec3 away(widen(normal.x), 0, widen(normal.z));
    away.Normalize();
    return away;
}

// SetVelocity wants a pointer; the reference lets a freshly computed vector be passed.
static void SetBodyVelocity(CharacterBody& body, const RwV3d& velocity) { body.SetVelocity(&velocity); }

// Nobody stands on another's head.
void CCharacterBehaviour::MeetCharacter(CharacterBody& other, const NVec3& away) {
    constexpr float kHardLanding = -1;  // the speed upwards
    constexpr float kStaggerSeconds = 2, kSlideSeconds = 2 / 30.0f, kYieldSeconds = 5 / 30.0f;
    CharacterBody& body = *m_physicsController;
    // While an earlier push still has control, further contacts are ignored and can't start it
    // again.
    if (body.IsUnderFullPhysicsControl() || IsDead()) return;
    // Here this character is the one underneath. A fall at a vertical speed of -3 staggers it, one
    // at -0.5 doesn't.
    if (m_characterType == E_CharacterFilter_Enemy && !IsJumping() && !IsWaterJumping() && other.IsFalling() &&
        other.GetLinearVelocity().y <= kHardLanding) {
        DoFlinch(eFlinch_Normal);
        body.DoFullPhysicsControl(kStaggerSeconds, true);
        SetBodyVelocity(body, away * m_OnLandPushVelocity);
    } else if (IsFalling()) {
        // Now this character is the one falling. It slides off at its landing speed, while the
        // other gives way in the opposite direction at a speed of 1.
        body.DoFullPhysicsControl(kSlideSeconds, true);
        other.DoFullPhysicsControlWhenResting(kYieldSeconds);
        SetBodyVelocity(other, -away);
        SetBodyVelocity(body, away * m_OnLandPushVelocity);
    }
}

void CCharacterBehaviour::OnHit(const Physics::SHitInfo& hit) {
    Physics::CPhysicsObject& other = *hit.m_otherCollObject;
    // Tested apart from the meeting of bodies below. A combat body without a holder has nobody to
    // strike for it and is passed over.
    if (other.GetCollisionFilter() == Physics::eCollisionFilterCombat && other.GetHolder()) {
        MeetWeapon(*this, *other.GetHolder(), hit);
    }
    // Its fists land on nobody.
    if (other.GetObjectType() == Physics::CPhysicsObject::kCharacter && hit.m_mineCollObject == m_physicsController) {
        MeetCharacter(static_cast<CharacterBody&>(other), GetWayApart(hit.m_norm));
    }
}

}  // namespace Characters
