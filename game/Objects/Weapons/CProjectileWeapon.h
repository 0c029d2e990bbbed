// One shot. It belongs to the weapon manager's pool, which sets it up anew for each flight.
//
// It flies from Activate until it touches somebody or something, which makes it burst in its next update, or until its
// time is over. A direct hit always takes one hit point: a strong shot has a strong explosion. Once its owner is gone
// it passes through everything. Its sphere only reports contacts, and moves by the same velocity as the shot.
#pragma once

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Weapons/sRangeDamageArea_Info.h"
#include "game/System/Audio/CAudioRelay.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"

class CBaseBehaviour;
class CZone;
namespace Effects {
struct SFX_instance;
struct SFX_type;
}  // namespace Effects

namespace Weapons {

// They carry the CProjectileWeapon*, and are valid as long as the weapon manager exists.
extern RWS::CEventId PWMsgProjectileFire, PWMsgProjectileKill;

inline constexpr float kProjectileGravity = 9.81f;

// What begins anew with every flight. Times are seconds.
struct ProjectileFlight {
    NVec3 m_Position, m_Trajectory;  // the second is level for a shot in an arc
    NVec3 m_Velocity;                // (0, upwards, along the trajectory)
    NVec3 m_RealVelocity;            // in the world
    float m_LifeTime = -1, m_MaxLifeTime = 0, m_ExplodeDelay = 0;
    bool m_WeaponActive = false, m_HasCollided = false, m_HasCollidedWorld = false;
    bool m_parabolic = false, m_homing = false, m_IsFlak = false, m_multiplayer_mode = false;

    RWS::WeakPtr<CBaseBehaviour> mwpHomingTarget;
    int m_multihoming_target = -1;
    NVec3 mPrevTargetPosition;

    RWS::WeakPtr<Characters::CCharacterBehaviour> mwpOwner;
    float m_ownerHitCounterModifier = 1;
    Characters::E_CharacterFilter m_CollisionFilter = Characters::E_CharacterFilter_All;
    Characters::eFlinchType m_flinchType = Characters::eFlinch_None;

    float m_ExplosionRadius = 0, m_ExplosionMaxRadius = 0, m_ExplosionExpandRate = 0, m_ExplosionLifeTime = 0;
    int m_ExplosionDamage = 0;
    Characters::CAttackClass* m_attackClass = nullptr;  // only carried: its table may go first
    float m_attackClassDamage = 0;
    bool m_UseDistortion = false, m_slowDown = false, m_SpreadsFire = false;

    RWS::WeakPtr<CZone> m_Zone;
    Effects::SFX_instance* m_Handle = nullptr;
    Effects::SFX_type *m_ExplodeHandle = nullptr, *m_ExplodeWorldHandle = nullptr;
    RWS::WeakPtr<Audio::EventSource> m_hitCue, m_Loopingcue;
};

class CProjectileWeapon final : public RWS::CEventHandler,
                                public Physics::CPhysicsObjectsHolder,
                                public Audio::CAudioRelay,
                                private ProjectileFlight {
public:
    CProjectileWeapon();
    ~CProjectileWeapon() override;
    void HandleEvents(RWS::CMsg& msg) override;  // "GetProjectileWeapon"
    RWS::CEventHandler* PhysicsObjectGetEventHandler() override { return this; }
    void OnHit(const Physics::SHitInfo& hit) override;

    // A flight: Init, the settings, Activate, Update until it is no longer active, CleanUp.
    void Init();
    void Activate();
    void Update(float seconds);
    void DeActivate(bool explode);
    void CleanUp();
    void Teleport(const RwV3d* offset);

    bool IsActive() const { return m_WeaponActive; }
    float GetLifetime() const { return m_LifeTime; }
    const NVec3& GetPosition() const { return m_Position; }
    void GetMatrix(RwMatrix& matrix) const;  // it looks where it goes
    RwSphere GetColliderSphere() const { return {m_Position, m_collisionRadius}; }
    float GetDamage() const { return 1; }
    CZone* GetZone() const { return m_Zone.GetNativePointer(); }
    Characters::CCharacterBehaviour* GetOwner() const { return mwpOwner.GetNativePointer(); }
    CBaseBehaviour* GetHomingTarget() const { return mwpHomingTarget.GetNativePointer(); }

    // How it flies
    void SetPosition(const NVec3& position) { m_Position = position; }
    void SetTrajectory(NVec3& direction);  // which it normalises
    void SetSpeed(float horizontal, float vertical) { m_Velocity = {0, vertical, horizontal}; }
    void SetParabolic(bool parabolic) { m_parabolic = parabolic; }
    void SetMaxLifeTime(float seconds) { m_MaxLifeTime = seconds; }
    void SetExplodeDelay(float seconds) { m_ExplodeDelay = seconds; }
    void SetHoming(bool homing) { m_homing = homing; }
    void SetHomingTarget(int player) { m_multihoming_target = player; }
    void SetHomingTarget(const RWS::WeakPtr<RWS::CEventHandler>& target);  // only one that has a place counts
    void AcquireHomingTarget(float /*range*/) { mwpHomingTarget = {}; }    // it never finds one by itself
    void SetMultiplayerMode() { m_multiplayer_mode = true; }
    void SetFlak(bool flak) { m_IsFlak = flak; }  // it bursts on reaching its target's very place

    // Whom it hurts, and how
    void SetOwner(Characters::CCharacterBehaviour* owner);
    void SetCollisionRadius(float radius);
    void SetCollisionFilter(Characters::E_CharacterFilter filter) { m_CollisionFilter = filter; }
    void SetFlinchType(Characters::eFlinchType type) { m_flinchType = type; }
    void SetExplosionRadius(float radius) { m_ExplosionRadius = radius; }
    void SetExplosionMaxRadius(float radius) { m_ExplosionMaxRadius = radius; }
    void SetExplosionExpandRate(float perSecond) { m_ExplosionExpandRate = perSecond; }
    void SetExplosionLifeTime(float seconds) { m_ExplosionLifeTime = seconds; }
    void SetExplosionDamage(float damage);                       // whole points
    void SetAttackClass(Characters::CAttackClass* attackClass);  // whose damage counts instead; may be null
    void SetDistortion(bool distortion) { m_UseDistortion = distortion; }
    void SetSlowDown(bool slowDown) { m_slowDown = slowDown; }
    void SetSpreadsFire(bool spreads) { m_SpreadsFire = spreads; }  // only carried: the flinch type sets on fire

    // What is seen and heard of it
    void SetZone(CZone* zone);
    Effects::SFX_instance* CreateFlyingEffect(Effects::SFX_type* type);  // in its zone; or null
    void SetSfxHandle(Effects::SFX_instance* handle) { m_Handle = handle; }
    void SfxHandleDestroyed(const Effects::SFX_instance* handle);
    void SetExplodeSfxHandle(Effects::SFX_type* type) { m_ExplodeHandle = type; }
    void SetExplodeWorldSfxHandle(Effects::SFX_type* type) { m_ExplodeWorldHandle = type; }
    void SetHitCue(const char* name);
    void SetLoopingCue(const char* name);

private:
    bool BurstsByItself() const;
    void Fly(float seconds);
    NVec3 GetFlightVelocity() const;
    void Steer(const NVec3& targetPosition, float seconds);
    void StopAtGround(const NVec3& from, float seconds);
    void RespotSphere();
    void SetSphereVelocity(const RwV3d& velocity) { SetVelocity(&velocity); }
    void Strike(Characters::CCharacterBehaviour& victim, const Physics::SHitInfo& hit);

    void Explode();
    void PrepareExplodeMtx(const NVec3& normal);
    sRangeDamageArea_Info DescribeExplosion() const;
    void ShowExplosion();

    Combat::CCharacterCombatContext m_combatCtx;
    float m_collisionRadius = 1;
    RwMatrix m_ExplodeMtx;
};

}  // namespace Weapons
