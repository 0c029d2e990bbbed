// CProjectileWeapon: its flight and its contacts. How it bursts is in ProjectileExplosion.cpp.
#include "game/Objects/Weapons/CProjectileWeapon.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Effects/Instances/FaceAlong.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Zone/CZone.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Weapons {

RWS::CEventId PWMsgProjectileFire, PWMsgProjectileKill;

CProjectileWeapon::CProjectileWeapon() {
    using namespace Physics;
    constexpr int16_t kGroup = eCollisionFilterProjectile | eCollisionFilterCombat;
    constexpr int16_t kMask =
        eCollisionFilterDefault | eCollisionFilterStatic | eCollisionFilterKinematic | eCollisionFilterCharacter;
    m_combatCtx.SetProjectile(true);
    m_combatCtx.SetDamage(GetDamage());
    SetPhysicsActive(false);
    CPhysicsRigidBody* sphere = CBulletPhysics::GetInstance()->CreateRigidBodySphere({}, 1, 1, 0, kGroup, kMask);
    if (!sphere) return;
    const RwV3d weightless = {};
    sphere->SetGravity(&weightless);
    AddPhysicsObject(sphere, nullptr);
    SetSensorOnly(true);
}

CProjectileWeapon::~CProjectileWeapon() { CleanUp(); }

void CProjectileWeapon::HandleEvents(RWS::CMsg& msg) {
    if (msg == Characters::GetProjectileWeapon && msg.pData) *static_cast<CProjectileWeapon**>(msg.pData) = this;
}

void CProjectileWeapon::Init() { static_cast<ProjectileFlight&>(*this) = {}; }

void CProjectileWeapon::SetTrajectory(NVec3& direction) {
    direction.Normalize();
    m_Trajectory = direction;
}

void CProjectileWeapon::SetHomingTarget(const RWS::WeakPtr<RWS::CEventHandler>& target) {
    mwpHomingTarget = dynamic_cast<CBaseBehaviour*>(target.GetNativePointer());
}

void CProjectileWeapon::SetOwner(Characters::CCharacterBehaviour* owner) {
    mwpOwner = owner;
    if (owner) m_ownerHitCounterModifier = owner->GetHitCounterModifier();
}

void CProjectileWeapon::SetCollisionRadius(float radius) {
    m_collisionRadius = radius;
    const RwV3d scale = {radius, radius, radius};
    SetLocalScale(&scale);
}

void CProjectileWeapon::SetZone(CZone* zone) { m_Zone = zone; }

void CProjectileWeapon::SetHitCue(const char* name) {
    if (name && *name) m_hitCue = LoadSound(name);
}

void CProjectileWeapon::SetLoopingCue(const char* name) {
    if (name && *name) m_Loopingcue = LoadSound(name);
}

Effects::SFX_instance* CProjectileWeapon::CreateFlyingEffect(Effects::SFX_type* type) {
    const Effects::SFX_instance_callbacks callbacks{
        .m_get_base_matrix_CB = [](RwMatrix* matrix,
                                   void* shot) { static_cast<CProjectileWeapon*>(shot)->GetMatrix(*matrix); },
        .m_InstanceDestroy_CB = [](Effects::SFX_instance* handle,
                                   void* shot) { static_cast<CProjectileWeapon*>(shot)->SfxHandleDestroyed(handle); },
        .m_data = this};
    constexpr uint8_t kFlags = Effects::SFXFLAG_LOOP | Effects::SFXFLAG_REFRESH_ROOT_ONCE;
    const Effects::SFX_instance_list* made =
        Effects::SFXManager::Instance()->CreateSFX(type, GetZone(), callbacks, kFlags, false, nullptr);
    return made->m_num_handles > 0 ? made->m_handles[0] : nullptr;
}

void CProjectileWeapon::SfxHandleDestroyed(const Effects::SFX_instance* handle) {
    if (handle == m_Handle) m_Handle = nullptr;
}

// An effect with several tags has more instances than the one that is kept.
void CProjectileWeapon::CleanUp() {
    m_Handle = nullptr;
    Effects::SFXManager::Instance()->DestroyAllOf(this);
}

void CProjectileWeapon::GetMatrix(RwMatrix& matrix) const {
    constexpr float kSteepest = 0.9999f;
    matrix = {};
    matrix.pos = m_Position;
    Effects::FaceAlong(matrix, m_RealVelocity, kSteepest);
    RwMatrixUpdate(&matrix);
}

void CProjectileWeapon::Activate() {
    constexpr float kLongestTrajectory = 1.1f, kHomingRange = 500;
    RWS_ASSERT(m_MaxLifeTime > 0, "Cannot activate without a valid max life time");
    RWS_ASSERT(m_Trajectory.Length() > 0 && m_Trajectory.Length() < kLongestTrajectory,
               "Cannot activate without a valid trajectory");
    RWS_ASSERT(!m_WeaponActive, "Cannot activate a weapon that is already active");
    m_LifeTime = 0;
    m_HasCollided = m_HasCollidedWorld = false;
    m_WeaponActive = true;
    m_RealVelocity = GetFlightVelocity();  // for the looks: it waits in the hand during its first update
    // Open for the whole flight, since a body that is touched at two points is reported twice.
    m_combatCtx.SetActive(true);
    RespotSphere();
    SetPhysicsActive(true);
    if (m_homing && !mwpHomingTarget && !m_multiplayer_mode) AcquireHomingTarget(kHomingRange);
    const RwV3d place = m_Position;
    if (m_Loopingcue) PlaySound(m_Loopingcue.GetNativePointer(), &place, Audio::Channel::Free, false, nullptr);
}

void CProjectileWeapon::DeActivate(bool explode) {
    RWS_ASSERT(m_WeaponActive, "Cannot deactivate a weapon that is not active");
    // First of all: whoever hears of its end may end all shots.
    if (!std::exchange(m_WeaponActive, false)) return;
    RWS::SendMsg(PWMsgProjectileKill, this);
    if (m_Loopingcue) StopSound(m_Loopingcue.GetNativePointer());
    m_Loopingcue = {};
    if (explode) Explode();
    m_LifeTime = -1;
    m_combatCtx.SetActive(false);
    SetPhysicsActive(false);
    CleanUp();
}

void CProjectileWeapon::Update(float seconds) {
    if (m_HasCollided) return DeActivate(true);
    m_LifeTime += seconds;
    if (m_LifeTime == seconds) return;
    if (m_LifeTime > m_MaxLifeTime) return DeActivate(false);
    if (BurstsByItself()) return DeActivate(true);
    if (m_Loopingcue) SetSoundPosition(m_Loopingcue.GetNativePointer(), m_Position);
    const NVec3 from = m_Position;
    Fly(seconds);
    StopAtGround(from, seconds);
    if (m_Handle) Effects::SFXManager::Instance()->SetInstanceFlag(m_Handle, Effects::SFXFLAG_REFRESH_ROOT_ONCE);
}

bool CProjectileWeapon::BurstsByItself() const {
    constexpr float kShortestDelay = 0.01f;
    if (m_ExplodeDelay >= kShortestDelay && m_LifeTime > m_ExplodeDelay) return true;
    return m_IsFlak && m_Position == (mwpHomingTarget ? mwpHomingTarget->GetNVecPos() : NVec3());
}

NVec3 CProjectileWeapon::GetFlightVelocity() const {
    return m_Trajectory * m_Velocity.z + NVec3(0, m_parabolic ? m_Velocity.y : 0, 0);
}

void CProjectileWeapon::Fly(float seconds) {
    m_Position += m_Trajectory * (m_Velocity.z * seconds);
    m_RealVelocity = GetFlightVelocity();
    SetSphereVelocity(m_RealVelocity);
    if (m_homing && mwpHomingTarget) Steer(mwpHomingTarget->GetNVecPos(), seconds);
    if (!m_parabolic) return;
    if (!m_homing) m_Velocity.y -= kProjectileGravity * seconds;
    m_Position.y += m_Velocity.y * seconds;
}

// Contacts are told once a tick, and the zone's ground and walls have no thickness: a shot that goes further than its
// own width in that time could slip through.
void CProjectileWeapon::StopAtGround(const NVec3& from, float seconds) {
    const float width = 2 * m_collisionRadius;
    if (from.SquareDistance(m_Position) <= width * width || !mwpOwner || !m_Zone) return;
    Physics::SRayCastResult ground;
    if (!m_Zone->RayCast(from, m_Position, &ground, true)) return;
    m_Position = ground.m_hitPosition;
    SetSphereVelocity((m_Position - from) / seconds);  // or it would strike whoever stands behind the wall
    m_HasCollided = m_HasCollidedWorld = true;
}

// Only towards what lies ahead, and not at the last moment: one can dodge it.
void CProjectileWeapon::Steer(const NVec3& targetPosition, float seconds) {
    constexpr float kChestHeight = 1.2f, kLongestStep = 0.5f, kStepsAhead = 2;
    constexpr float kNearest = 2, kFullGainRange = 18, kFarthest = 30, kLeastCosine = 0.75f, kGain = 8;
    constexpr float kBarelySinking = -0.00001f;
    NVec3 aim = targetPosition + GLOBAL_UP_VECTOR * kChestHeight;
    const NVec3 step = aim - std::exchange(mPrevTargetPosition, aim);
    if (step.Length() < kLongestStep) aim += step * kStepsAhead;

    NVec3 toAim = aim - m_Position;
    const float distance = toAim.Length();
    toAim.Normalize();
    if (distance >= kFarthest || distance <= kNearest || m_Trajectory.DotProduct(toAim) <= kLeastCosine) return;
    const float gain = RWS::Utils::Clerp(kGain, 0, kFullGainRange, distance, kFarthest);
    const bool rose = m_Trajectory.y > 0;
    m_Trajectory += (toAim - m_Trajectory) * std::min(gain * seconds, 1.0f);
    if (!rose && m_Trajectory.y > 0) m_Trajectory.y = kBarelySinking;
}

void CProjectileWeapon::Teleport(const RwV3d* offset) {
    RWS_ASSERT(offset, "Null offset dude!");
    if (!offset) return;
    m_Position += *offset;
    RespotSphere();
}

void CProjectileWeapon::RespotSphere() {
    const RwMatrix place{.pos = m_Position};
    RespotCollisionObjects(&place);
}

void CProjectileWeapon::OnHit(const Physics::SHitInfo& hit) {
    constexpr float kLeavingSeconds = 0.01f;
    const Physics::CPhysicsObject& other = *hit.m_otherCollObject;
    if (!mwpOwner || mwpOwner->ContainsPhysicsObject(&other)) return;
    // Things to be pointed at are in the characters' group too.
    auto* victim = other.GetCollisionFilter() == Physics::eCollisionFilterCharacter
                       ? dynamic_cast<Characters::CCharacterBehaviour*>(other.GetHolder())
                       : nullptr;
    if (victim) {
        if (victim->GetCharacterType() & m_CollisionFilter) Strike(*victim, hit);
    } else if (m_LifeTime > kLeavingSeconds) {
        m_HasCollided = m_HasCollidedWorld = true;
    }
}

void CProjectileWeapon::Strike(Characters::CCharacterBehaviour& victim, const Physics::SHitInfo& hit) {
    m_HasCollided = true;
    m_combatCtx.SetParent(mwpOwner->GetCombatContext()->GetParent());
    m_combatCtx.SetDamageFlinchType(m_flinchType);
    m_combatCtx.PerformAttack(victim.GetDamageReceiver(), hit.m_globalMePt, hit.m_norm, m_ownerHitCounterModifier);
}

}  // namespace Weapons
