// The beam of a boss, who owns it, switches it and gives it time. It charges, then sweeps to and fro along a spline and
// hits whatever it touches in every tick. It turns one of his bones after it.
//
// The beam: Laser.cpp. Turning bones: LaserAiming.cpp.
#pragma once

#include <cstdint>
#include <optional>

#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Effects/Instances/EffectWrapper.h"
#include "game/Objects/Generic/SIKBoneChain.h"
#include "game/Objects/Physics/CCollisionObject.h"
#include "game/System/Types/Spline.h"

class Laser : public Physics::CCollisionObject {
public:
    enum LaserStatus { eStatus_Inactive, eStatus_Charging, eStatus_Shooting };

    Laser();
    void OnHit(const Physics::SHitInfo& hit) override;
    const RwMatrix* GetCollisionObjectMatrix() const override { return &m_rbTransform; }

    // From its owner's packet: the effects that he names, and the spline with this number.
    void FindResource(const RWS::CAttributePacket& packet, uint32_t index);
    void InitialiseSpline(RpSpline* spline);  // the first one stays; without any it points at the world's origin

    // The speed is in lengths of the spline a second. The first hit that doesn't knock down ends the knocking down.
    void Activate(Characters::CCharacterBehaviour* owner, float sweepSpeed, int damage, uint32_t boneTag,
                  Characters::eFlinchType flinchType, float knockdownChance);
    void DeActivate();
    void ChargeFinished();
    bool IsActive() const { return mStatus != eStatus_Inactive; }
    NVec3 GetTarget() const { return mTargetPos; }
    void Update(float seconds);

    // After his pose is made. `boneVector` is the axis of the bone that is to point along the beam.
    void UpdateOwnerBoneRotation(float seconds, uint32_t boneTag, const RwV3d& boneVector);
    void IKAnimNodeUpdate(uint32_t chainIndex, float seconds, float weightA, float weightB);
    static Animation::IKDirection ClassifyVector(const RwV3d& vector);

private:
    struct Angles {
        float v, h;  // radians
    };

    void CreateDefaultCollider();
    NVec3 UpdateSplinePos(float seconds);
    void ReverseSplineSpeed();
    void Shoot(const NVec3& origin);
    void Charge(const NVec3& origin, float seconds);
    void InititaliseSFXWrapper(Effects::SFX_type* type, bool loop);
    static void SFXFinished(void* laser);
    void UpdateCollision(const NVec3& from, const NVec3& to);

    void InitBoneChains();
    void IKAnimNodeUpdateBoneChain(Animation::SIKBoneChain& chain, const RwMatrix* matrices, float seconds);
    Angles IKAnimNodeGetTargetAngles(const Animation::SIKBoneChain& chain, const RwMatrix& reference,
                                     const NVec3& source) const;
    void IKAnimNodeApplyRotations(Animation::SIKBoneChain& chain, const RwMatrix* axes, Angles angles, float seconds);

    Characters::CCharacterBehaviour* m_pOwner = nullptr;
    uint32_t mBoneTag = 0;  // where the beam begins
    LaserStatus mStatus = eStatus_Inactive;
    NVec3 mTargetPos;

    Effects::SFX_type *m_SFXTypeHandleCharging = nullptr, *m_SFXTypeHandleShooting = nullptr,
                      *m_SFXTypeHandleBurning = nullptr;
    Sfx::EffectWrapper mEffectWrapper;  // charging or shooting
    Sfx::EffectWrapper mBurningWrapper;
    float mChargeDuration = 0, mChargeTime = 0;  // seconds

    static constexpr float kSweepFrom = 0.01f, kSweepTo = 0.99f;
    std::optional<Spline> mTargetSpline;
    float mSplineParam = kSweepFrom, mSplineSpeed = 0.5f;

    float mDamage = 1, m_knockdownChance = 0;
    Characters::eFlinchType m_flinchType = Characters::eFlinch_None;
    Combat::CCharacterCombatContext m_combatCtx;
    Physics::CPhysicsObject* m_pRigidBody = nullptr;
    RwMatrix m_rbTransform;

    Animation::SIKBoneChain mIKBoneChains[1];
    RwV3d mIKBoneVector;
};
