#include "game/Objects/Generic/Laser.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Effects/Instances/AttachedEffect.h"
#include "game/Objects/Effects/Instances/FaceAlong.h"
#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/misc/Rand.h"

static const RWS::ClassId kLaserOwnerSection = RWS::CAttributeHandler::RegisterClassName("CCharacterBehaviour");

Laser::Laser() {
    CreateDefaultCollider();
    SetPhysicsActive(false);
}

void Laser::CreateDefaultCollider() {
    m_collisionMask = Physics::eCollisionFilterCharacter;
    m_collisionGroup = Physics::eCollisionFilterCombat;
    m_pRigidBody = CreateBoxCollider({1, 1, 1}, nullptr, true, m_collisionGroup);
    SetSensorOnly(true);
}

void Laser::FindResource(const RWS::CAttributePacket& packet, uint32_t index) {
    constexpr uint32_t kFirstEffect = 51;
    Effects::SFX_type** const types[] = {&m_SFXTypeHandleCharging, &m_SFXTypeHandleShooting, &m_SFXTypeHandleBurning};
    for (RWS::CAttributeCommandIterator command(packet, kLaserOwnerSection); !command.IsFinished(); ++command) {
        const uint32_t which = command->GetCommandId() - kFirstEffect;
        if (which >= std::size(types) || *types[which]) continue;
        *types[which] = Effects::FindAttachedEffect(packet, command->GetAs_String(), Effects::NameMatch::kAnyCase);
    }
    InitialiseSpline(RWS::CSystemCommands::FindResource<RpSpline>(packet, "rwID_SPLINE", static_cast<int>(index)));
}

void Laser::InitialiseSpline(RpSpline* spline) {
    constexpr unsigned kSamples = 128;
    if (spline && !mTargetSpline) mTargetSpline.emplace().Initialise(spline, kSamples);
}

void Laser::Activate(Characters::CCharacterBehaviour* owner, float sweepSpeed, int damage, uint32_t boneTag,
                     Characters::eFlinchType flinchType, float knockdownChance) {
    mEffectWrapper.Stop(true);
    mStatus = eStatus_Charging;
    m_pOwner = owner;
    mSplineSpeed = sweepSpeed;
    mDamage = static_cast<float>(damage);
    mBoneTag = boneTag;
    mChargeTime = 0;
    m_flinchType = flinchType;
    m_knockdownChance = flinchType == Characters::eFlinch_Knockdown ? knockdownChance : 0;
    SetPhysicsActive(true);
    InitBoneChains();
}

void Laser::DeActivate() {
    mStatus = eStatus_Inactive;
    mEffectWrapper.Stop(true);
    mBurningWrapper.Stop(true);
    ReverseSplineSpeed();
    SetPhysicsActive(false);
}

void Laser::ChargeFinished() {
    mEffectWrapper.Stop(true);
    mStatus = eStatus_Shooting;
}

void Laser::SFXFinished(void* laser) {
    Laser& self = *static_cast<Laser*>(laser);
    if (self.mStatus == eStatus_Charging) self.ChargeFinished();
}

void Laser::ReverseSplineSpeed() {
    mSplineSpeed = -mSplineSpeed;
    mSplineParam = mSplineParam > 0.5f ? kSweepTo : kSweepFrom;
}

NVec3 Laser::UpdateSplinePos(float seconds) {
    if (!mTargetSpline) return {};
    if (mSplineParam > kSweepTo || mSplineParam < kSweepFrom) ReverseSplineSpeed();
    mSplineParam += mSplineSpeed * seconds;
    return mTargetSpline->GetPointAtDistance(mSplineParam * mTargetSpline->GetLength());
}

void Laser::Update(float seconds) {
    if (!IsActive() || !m_pOwner) return;
    RwMatrix bone;
    m_pOwner->GetBoneMatrixWorld(mBoneTag, bone);
    const NVec3 origin = bone.pos;
    mTargetPos = UpdateSplinePos(seconds);
    mEffectWrapper.SetPosition(origin);
    mEffectWrapper.SetDirection(mTargetPos - origin);
    mIKBoneChains[0].AimTarget = origin + (mTargetPos - origin) * 1.2f;
    mStatus == eStatus_Shooting ? Shoot(origin) : Charge(origin, seconds);
    UpdateCollision(origin, mTargetPos);
}

void Laser::InititaliseSFXWrapper(Effects::SFX_type* type, bool loop) {
    mEffectWrapper.Stop(true);
    mEffectWrapper.Setup(type, nullptr);
    mEffectWrapper.Start(m_pOwner->GetZone(), loop, false, SFXFinished, this);
}

void Laser::Shoot(const NVec3& origin) {
    constexpr int16_t kBurns = Physics::eCollisionFilterDefault | Physics::eCollisionFilterStatic |
                               Physics::eCollisionFilterKinematic | Physics::eCollisionFilterWater;
    if (!mEffectWrapper.IsActive()) InititaliseSFXWrapper(m_SFXTypeHandleShooting, true);
    mIKBoneChains[0].Apply = 1;
    Physics::SRayCastResult hit;
    if (!Physics::CBulletPhysics::GetInstance()->RayCast(mIKBoneChains[0].AimTarget, origin, hit,
                                                         Physics::eCollisionFilterDefault, kBurns, true)) {
        mBurningWrapper.Stop(true);
        return;
    }
    mBurningWrapper.SetPosition(hit.m_hitPosition);
    mBurningWrapper.SetDirection(hit.m_hitNormal);
    if (mBurningWrapper.IsActive()) return;
    mBurningWrapper.Setup(m_SFXTypeHandleBurning, nullptr);
    mBurningWrapper.Start(m_pOwner->GetZone(), true, false);
}

// The beam grows out of the bone.
void Laser::Charge(const NVec3& origin, float seconds) {
    if (!m_SFXTypeHandleCharging) {
        ChargeFinished();
    } else if (!mEffectWrapper.IsActive()) {
        InititaliseSFXWrapper(m_SFXTypeHandleCharging, false);
        mChargeDuration = mEffectWrapper.GetAnimDuration();
    }
    mChargeTime += seconds;
    if (mChargeTime > 0 && mChargeDuration > 0) {
        mTargetPos = origin + (mTargetPos - origin) * (mChargeTime / mChargeDuration);
    }
}

void Laser::UpdateCollision(const NVec3& from, const NVec3& to) {
    constexpr float kWidth = 0.25f, kNearlyVertical = 0.9999f;
    const RwV3d size{kWidth, kWidth, (to - from).Length()};
    if (!m_pRigidBody || !(size.z > 0)) return;
    Effects::FaceAlong(m_rbTransform, to - from, kNearlyVertical);
    m_rbTransform.pos = (from + to) / 2;
    m_pRigidBody->SetLocalScale(&size);
    RespotCollisionObjects(&m_rbTransform);
}

void Laser::OnHit(const Physics::SHitInfo& hit) {
    CPhysicsObjectsHolder* holder = hit.m_otherCollObject->GetHolder();
    if (!holder || !m_pOwner || m_pOwner->ContainsPhysicsObject(hit.m_otherCollObject)) return;
    Combat::CDamageReceiver* receiver = holder->GetDamageReceiver();
    if (!receiver) return;
    if (m_flinchType == Characters::eFlinch_Knockdown && RWS::RealRand() > m_knockdownChance) {
        m_flinchType = Characters::eFlinch_Normal;
    }
    m_combatCtx.SetActive(true);
    m_combatCtx.SetParent(m_pOwner);
    m_combatCtx.SetDamage(mDamage);
    m_combatCtx.SetDamageFlinchType(m_flinchType);
    m_combatCtx.PerformAttack(receiver, hit.m_globalOtherPt, hit.m_norm);
    m_combatCtx.SetActive(false);
}
