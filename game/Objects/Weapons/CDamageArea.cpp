#include "game/Objects/Weapons/CDamageArea.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Graphics/Distortion/cDistortion.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"

namespace Weapons {

CDamageArea::CDamageArea() = default;
CDamageArea::~CDamageArea() = default;

Combat::CCollisionContext* CDamageArea::GetCollisionContext(unsigned kind) {
    return kind == Combat::eCollisionContext_DamageArea ? this : nullptr;
}

void CDamageArea::Open(const sRangeDamageArea_Info& info, Characters::CCharacterBehaviour* owner) {
    using namespace Physics;
    constexpr float kDistortionScale = 4, kDistortionLife = 2;
    m_damageArea = info;
    m_owner = owner;
    m_active = true;
    ClearHitList();
    m_pDistortionEffect = OwnedPtr(info.m_Distortion ? cDistortion::Create() : nullptr);
    if (m_pDistortionEffect) {
        m_pDistortionEffect->SetPosition(&info.m_Pos);
        m_pDistortionEffect->SetScale(kDistortionScale);
        m_pDistortionEffect->SetLife(kDistortionLife);
    }

    CPhysicsObject* sphere = CBulletPhysics::GetInstance()->CreateRigidBodySphere(
        {.pos = info.m_Pos}, 1, 0, 0, eCollisionFilterCombat, eCollisionFilterStatic | eCollisionFilterCharacter);
    if (!sphere) return;
    AddPhysicsObject(sphere, nullptr);
    SetSensorOnly(true);
    SetPhysicsDebugName("DamageArea");
    FitSphere();
}

void CDamageArea::Close() {
    DestroyAllPhysicsObjects();
    m_active = false;
    m_pDistortionEffect.reset();
}

void CDamageArea::Update(float seconds) {
    if (UpdateZone(seconds)) Close();
    if (m_pDistortionEffect && !m_pDistortionEffect->Update(seconds)) m_pDistortionEffect.reset();
    if (m_active && m_damageArea.m_LifeTime > 0) FitSphere();
}

bool CDamageArea::UpdateZone(float seconds) {
    if (!m_active) return false;
    sRangeDamageArea_Info& area = m_damageArea;
    if (area.m_LifeTime > 0) {
        const float growth = area.m_fExpPerSec * seconds;
        const bool limited = area.m_fMaxRadius > 0;
        if (area.m_ZoneType == RangeDamage_Torus && (!limited || area.m_fRadius < area.m_fMaxRadius)) {
            area.m_fInnerRadius += growth;
            area.m_fRadius += growth;
        }
        if (area.m_ZoneType == RangeDamage_DynamicSphere) area.m_fRadius += growth;
        if (area.m_ZoneType == RangeDamage_MovingCyl) area.m_Pos = NVec3(area.m_Pos) + NVec3(area.m_Velocity) * seconds;
        if (limited) area.m_fRadius = std::min(area.m_fRadius, area.m_fMaxRadius);
    }
    area.m_LifeTime -= seconds;
    return !(area.m_LifeTime >= 0) && !m_pDistortionEffect;
}

void CDamageArea::FitSphere() {
    const RwV3d scale = {m_damageArea.m_fRadius, m_damageArea.m_fRadius, m_damageArea.m_fRadius};
    SetLocalScale(&scale);
    if (m_damageArea.m_ZoneType != RangeDamage_MovingCyl) return;
    const RwMatrix place{.pos = m_damageArea.m_Pos};
    RespotCollisionObjects(&place);
}

void CDamageArea::Draw() const {
    constexpr DebugLib::Col kYellow = {255, 255, 0, 255}, kCyan = {0, 255, 255, 255}, kRed = {255, 0, 0, 255};
    const sRangeDamageArea_Info& area = m_damageArea;
    if (area.m_ZoneType == RangeDamage_MovingCyl) {
        return DebugLib::Line(area.m_Pos, NVec3(area.m_Pos) + area.m_Velocity, kRed);
    }
    DebugLib::Sphere(area.m_Pos, area.m_fRadius, kYellow);
    if (area.m_ZoneType == RangeDamage_Torus) DebugLib::Sphere(area.m_Pos, area.m_fInnerRadius, kCyan);
}

bool CDamageArea::Targets(const Characters::CCharacterBehaviour& character) const {
    const uint32_t type = character.GetCharacterType();
    if (m_damageArea.m_Target == RangeTarget_Player) return type & Characters::E_CharacterFilter_NoEnemies;
    return m_damageArea.m_Target != RangeTarget_Enemy || type & Characters::E_CharacterFilter_Enemies;
}

bool CDamageArea::AddHit(const Physics::CPhysicsObject* body) {
    if (m_numHits == kMaxHits || std::count(m_hitList, m_hitList + m_numHits, body) > 0) return false;
    m_hitList[m_numHits++] = body;
    return true;
}

DamageStruct CDamageArea::DescribeBlow() const {
    return {.damage = m_damageArea.m_DamageAmount,
            .hitCounterModifier = m_damageArea.m_HitCounterModifier,
            .flinchType = m_damageArea.IsFireDamage() ? Characters::eFlinch_SetFire : Characters::eFlinch_None,
            .p_attacker = m_damageArea.m_attacker.GetNativePointer(),
            .sourcePoint = m_damageArea.m_Pos};
}

void CDamageArea::DoHit(Physics::CPhysicsObject* victimsBody, Characters::CCharacterBehaviour* victim,
                        const RwV3d& position, const RwV3d& normal) {
    if (m_numHits == kMaxHits) return;
    if (m_damageArea.m_slowDown) victim->SetSlowed(true);  // friends too, and for as long as they stand in it
    if (!Targets(*victim) || !AddHit(victimsBody)) return;
    victim->CreateHitEffect(&position, &normal, false, victim->GetHitEffect());

    DamageStruct blow = DescribeBlow();
    if (!m_damageArea.IsFireDamage()) {
        const bool knocksDown = RWS::RealRand() <= m_damageArea.m_knockdownChance;
        blow.flinchType = knocksDown ? Characters::eFlinch_Knockdown : Characters::eFlinch_Normal;
    }
    const bool lived = victim->GetCurrentHitPoints() > 0;
    victim->ReceiveDamage(blow);
    if (!lived || victim->GetCurrentHitPoints() > 0) return;
    Characters::EnemyKilledParams kill{(m_owner ? m_owner : m_damageArea.m_attacker).GetNativePointer(), victim};
    RWS::SendMsg(Characters::OnEnemyKilled, &kill);
}

void CDamageArea::DoHit(Physics::CPhysicsObject* thingsBody, Combat::CDamageReceiver* thing, const RwV3d&,
                        const RwV3d&) {
    if (AddHit(thingsBody)) thing->ReceiveDamage(DescribeBlow());
}

}  // namespace Weapons
