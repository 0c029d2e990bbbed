// CProjectileWeapon: how it bursts.
#include "game/Objects/Combat/CAttackClass.h"
#include "game/Objects/Effects/Instances/CHitEffectManager.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Weapons/CProjectileWeapon.h"
#include "game/Objects/Weapons/CRangeDamageManager.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/math/RwV3d.h"

namespace Weapons {

void CProjectileWeapon::SetExplosionDamage(float damage) { m_ExplosionDamage = TruncToInt(damage); }

// The amount is read here and kept, because the attack class's table may be gone when the shot
// bursts; the burst only tests the pointer and passes it on. Null leaves the old amount standing,
// but DescribeExplosion then takes m_ExplosionDamage instead.
void CProjectileWeapon::SetAttackClass(Characters::CAttackClass* attackClass) {
    m_attackClass = attackClass;
    if (attackClass) m_attackClassDamage = attackClass->GetDamage(true);
}

void CProjectileWeapon::Explode() {
    // Comes first, because the damage area takes its centre from this matrix and the effect its
    // place.
    PrepareExplodeMtx(GLOBAL_UP_VECTOR);
    const RwV3d place = m_Position;
    if (m_hitCue) PlaySound(m_hitCue.GetNativePointer(), &place, Audio::Channel::Free, false, nullptr);
    // A radius of 0 leaves only the sound and the effect. The slot is not kept, so nothing here
    // can end the area early; the attacker travels in the record.
    if (m_ExplosionRadius > 0) CRangeDamageManager::CreateDamageArea(DescribeExplosion(), nullptr);
    ShowExplosion();
}

// It looks into what was hit.
void CProjectileWeapon::PrepareExplodeMtx(const NVec3& normal) {
    constexpr float kSteepest = 0.7f, kGroundRange = 1;
    const bool onGround = m_HasCollidedWorld && normal.y > kSteepest;
    m_ExplodeMtx.pos = onGround ? SnapToGround(m_Position, kGroundRange, kGroundRange) : m_Position;
    m_ExplodeMtx.at = RwV3dNormalize(-normal);
    // The helper axis must not be parallel to at, or the cross product would vanish. For the
    // normal (0, 1, 0), at is (0, -1, 0) and the helper (0, 0, 1), which makes right (1, 0, 0) and
    // up (0, 0, 1).
    const RwV3d up = std::fabs(m_ExplodeMtx.at.y) < kSteepest ? RwV3d{0, 1, 0} : RwV3d{0, 0, 1};
    m_ExplodeMtx.right = RwV3dNormalize(RwV3dCrossProduct(up, m_ExplodeMtx.at));
    m_ExplodeMtx.up = RwV3dCrossProduct(m_ExplodeMtx.at, m_ExplodeMtx.right);
    // The axes were written directly, so RenderWare has to bring the matrix's internal flags up to
    // date.
    RwMatrixUpdate(&m_ExplodeMtx);
}

sRangeDamageArea_Info CProjectileWeapon::DescribeExplosion() const {
    sRangeDamageArea_Info area;
    area.m_Pos = m_ExplodeMtx.pos;
    area.m_fRadius = m_ExplosionRadius;
    if (m_ExplosionExpandRate > 0) {
        area.m_ZoneType = RangeDamage_DynamicSphere;
        area.m_fMaxRadius = m_ExplosionMaxRadius;
        area.m_fExpPerSec = m_ExplosionExpandRate;
    }
    area.m_LifeTime = m_ExplosionLifeTime;
    // A filter that includes enemies makes the area aim at enemies, even when it admits others as
    // well.
    area.m_Target = m_CollisionFilter & Characters::E_CharacterFilter_Enemies ? RangeTarget_Enemy : RangeTarget_Player;
    area.m_DamageAmount = m_attackClass ? m_attackClassDamage : static_cast<float>(m_ExplosionDamage);
    area.m_attackClass = m_attackClass;
    area.m_attacker = mwpOwner;
    area.m_HitCounterModifier = m_ownerHitCounterModifier;
    area.SetFlinchType(m_flinchType);
    area.m_Distortion = m_UseDistortion;
    area.m_slowDown = m_slowDown;
    return area;
}

void CProjectileWeapon::ShowExplosion() {
    Effects::SFX_type* type = m_HasCollidedWorld && m_ExplodeWorldHandle ? m_ExplodeWorldHandle : m_ExplodeHandle;
    if (!type) type = CHitEffectManager::GetEffectHandle("Generic_Hit_SFX.rws");
    const Effects::SFX_instance_callbacks callbacks = Effects::CallbacksOfPlace(m_ExplodeMtx);
    Effects::SFXManager& effects = *Effects::SFXManager::Instance();
    if (effects.CreateSFX(type, GetZone(), callbacks, Effects::SFXFLAG_HIT, false, nullptr)->m_num_handles == 0) {
        RWS_WARNING("Exploding Projectile SFX not created!!!!");
    }
    // The bursts are found by the address of m_ExplodeMtx and cut loose from it, because that
    // matrix goes with the projectile.
    effects.ForAllOf(&m_ExplodeMtx, [&](Effects::SFX_instance* burst) { effects.DisconnectSFXInstance(burst); });
}

}  // namespace Weapons
