// CCharacterBehaviour: its shots, its rains of shots and its lasers. It only asks for shots: the weapon manager flies
// them.
#include <algorithm>

#include "game/AI/Manager.h"
#include "game/AI/Rand.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Combat/CAttacksTable.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Generic/Laser.h"
#include "game/Objects/Weapons/CProjectileWeaponManager.h"
#include "game/Objects/Weapons/CProjectileWeaponType.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace Characters {

namespace {

using Weapons::FireEventArgs;

// Of one fan or rain: a damaged number mustn't hold up the game.
constexpr uint32_t kMostShots = Weapons::CProjectileWeaponManager::kMaxProjectiles;

E_CharacterFilter GetOpponents(const CCharacterBehaviour& thrower) {
    const bool isEnemy = thrower.GetCharacterType() & E_CharacterFilter_Enemies;
    return isEnemy ? E_CharacterFilter_NoEnemies : E_CharacterFilter_Enemies;
}

// Tries the type's effect out, and reports when there would be nothing to see.
bool CanShowShot(CCharacterBehaviour& thrower, const Weapons::CProjectileWeaponType* type) {
    Effects::SFX_instance_callbacks probe;
    probe.m_data = &probe;
    const bool shown = type && type->mSfxHandle && thrower.CreateSFX(type->mSfxHandle, Effects::SFXFLAG_HIT, &probe);
    RWS_ASSERT(shown, "Failed to find projectile " << (type ? type->mProjSFXName.c_str() : ""));
    if (shown) Effects::SFXManager::Instance()->DestroyAllOf(&probe);
    return shown;
}

void AimAt(FireEventArgs& shot, const NVec3& target) {
    shot.trajectory = target - shot.position;
    shot.range = std::hypot(shot.trajectory.x, shot.trajectory.z);
    shot.height = shot.trajectory.y;
    shot.trajectory.Normalize();
}

}  // namespace

void CCharacterBehaviour::SignShot(FireEventArgs& shot) {
    shot.owner = this;
    shot.zone = GetZone();
}

void CCharacterBehaviour::GiveSpeed(FireEventArgs& shot) const {
    shot.speed = m_ProjSpeed;
    shot.minAngle = m_ProjMinAngle;
    shot.maxAngle = m_ProjMaxAngle;
}

void CCharacterBehaviour::ThrowProjectile(const char*, bool notUnderControl, FireEventArgs* request) {
    FireEventArgs own{.pProjectile = mDefaultProjectileType.get()};
    FireEventArgs& shot = request ? *request : own;
    if (IsForcedSkip() || !CanShowShot(*this, shot.pProjectile)) return;
    SignShot(shot);
    GiveSpeed(shot);
    if (shot.collisionFilter == E_CharacterFilter_All) shot.collisionFilter = GetOpponents(*this);
    shot.forceConstraints = m_UseProjectileContraints;
    shot.Distortion = false;
    shot.SlowDown = m_ProjSlowDown;
    shot.dmgMul = GetAttackDmgMultiplier();
    if (mwpCharacterProjectileTargetEventHandler) shot.mwpTargetCharacter = mwpCharacterProjectileTargetEventHandler;
    shot.position = GetBonePosition(mProjectileBoneTag);
    AimAt(shot, GetProjectileTarget());
    if (notUnderControl) shot.trajectory = GetForward();
    RWS::SendMsg(Weapons::PWMsgReceiveFireEvent, &shot);
}

// The shot takes the place of the effect that was in the hand. Its speed and height are the event's.
void CCharacterBehaviour::ThrowProjectile(Effects::SFX_instance* idle, ProjectileEvent& event, const char* attack) {
    RWS_ASSERT(idle, "Error! idle instance handle passed to ThrowProjectile is invalid");
    if (!idle || IsForcedSkip()) return;
    Effects::SFXManager& effects = *Effects::SFXManager::Instance();
    const RpClump* inHand = effects.GetClump(idle);
    FireEventArgs shot = event.fireEvtArg ? *event.fireEvtArg : FireEventArgs();
    if (!shot.pProjectile) shot.pProjectile = mDefaultProjectileType.get();
    SignShot(shot);
    shot.attackClass = CAttacksTable::FindAttackClass(attack);
    shot.collisionFilter = GetOpponents(*this);
    shot.forceConstraints = m_UseProjectileContraints;
    shot.SlowDown = m_ProjSlowDown;
    shot.position =
        inHand ? NVec3(RwFrameGetMatrix(RpClumpGetFrame(inHand))->pos) : GetBonePosition(mProjectileBoneTag);
    const float height = shot.height;
    AimAt(shot, m_ProjectileTarget);
    shot.height = height;
    RWS::SendMsg(Weapons::PWMsgReceiveFireEvent, &shot);
    if (idle->IsUsed()) effects.DestroySFX(idle);
}

// It rises or falls as towards the target, but goes the given way.
void CCharacterBehaviour::ThrowProjectile2(Effects::SFX_type*, Effects::SFX_type*, const RwMatrix& from,
                                           const NVec3& direction, const char* attack) {
    FireEventArgs shot{.pProjectile = mDefaultProjectileType.get()};
    SignShot(shot);
    GiveSpeed(shot);
    shot.attackClass = CAttacksTable::FindAttackClass(attack);
    shot.collisionFilter = GetOpponents(*this);
    shot.SlowDown = m_ProjSlowDown;
    shot.position = from.pos;
    AimAt(shot, m_ProjectileTarget);
    shot.height = 0;
    shot.trajectory = {direction.x, shot.trajectory.y, direction.z};
    shot.trajectory.Normalize();
    RWS::SendMsg(Weapons::PWMsgReceiveFireEvent, &shot);
}

// From the middle of the fan outwards, to either side in turn.
void CCharacterBehaviour::ThrowMultipleProjectiles(FireEventArgs* request) {
    const uint32_t count = std::min(m_NumProjectiles, kMostShots);
    const float step = count > 1 ? RWS::Utils::DegToRad(m_ProjSpread) / static_cast<float>(count - 1) : 0;
    const NVec3 middle = m_ProjectileTarget - GetNVecPos();
    for (uint32_t shot = 0; shot < count; ++shot) {
        const float outwards = static_cast<float>((shot + 1) / 2) * (shot % 2 ? -step : step);
        NVec3 way = middle;
        way.RotateAboutOriginInXZPlane(-(outwards + (count % 2 ? 0 : step / 2)));  // which turns against y
        m_ProjectileTarget = GetNVecPos() + way;
        ThrowProjectile(mStateMachine->GetCurrentAttackClassName(), false, request);
    }
}

// One for each opponent among the oldest characters; the rest fall around the attacker.
void CCharacterBehaviour::DoRainingAttack(const char*, Weapons::RainingAttackArgs* request) {
    if (IsForcedSkip()) return;
    const Camera::CBaseCamera* camera = Camera::CCameraDirector::Instance()->GetSelectedCamera();
    const NVec3 side = camera ? GLOBAL_UP_VECTOR.CrossProduct(camera->GetAt()) : NVec3(1, 0, 0);
    const float wanted = std::min(request->mNumProjectiles, static_cast<float>(kMostShots));
    float fired = 0;
    const auto fireAt = [&](const NVec3& target) {
        FireRainingAttackProjectile(target, side, Effects::SFXManager::Instance(), request);
        ++fired;
    };
    const std::vector<CAIController*>& minds = AI::Manager::Instance()->GetAIControllers();
    for (size_t i = 0; i < minds.size() && static_cast<float>(i) < wanted; ++i) {
        if (minds[i]->GetOwner()->GetCharacterType() & GetOpponents(*this)) fireAt(minds[i]->GetPos());
    }
    while (fired < wanted) {
        const float radius = AI::frand(request->mRandomProjMinRadius, request->mRandomProjMaxRadius);
        const float angle = AI::frand(0, RWS::Utils::DegToRad(360));
        fireAt(GetNVecPos() + NVec3(std::sin(angle), 0, std::cos(angle)) * radius);
    }
}

void CCharacterBehaviour::FireRainingAttackProjectile(const NVec3& target, const NVec3& side, Effects::SFXManager*,
                                                      Weapons::RainingAttackArgs* request) {
    constexpr NVec3 kAside(0.5f, 0, 0);  // an arc can't lead straight down
    FireEventArgs& shot = request->mFireEventArgs;
    if (!CanShowShot(*this, shot.pProjectile)) return;
    SignShot(shot);
    GiveSpeed(shot);
    if (GetCharacterType() != E_CharacterFilter_FriendlyTarvoni) shot.collisionFilter = GetOpponents(*this);
    shot.forceConstraints = shot.Distortion = false;
    shot.dmgMul = GetAttackDmgMultiplier();
    const float height = request->mSpawnHeight + AI::frand(0, request->mMaxSpawnHeightOffset);
    const float slant = height * std::tan(request->mAttackAngle);
    shot.position = target + NVec3(side.x * slant, height, side.z * slant);
    AimAt(shot, target + kAside);
    RWS::SendMsg(Weapons::PWMsgReceiveFireEvent, &shot);
}

void CCharacterBehaviour::ActivateLaser(bool on, eFlinchType flinch, float knockDownChance, float splineSpeed,
                                        int damage, uint32_t boneTag) {
    for (const OwnedPtr<Laser>& laser : m_lasers) {
        on ? laser->Activate(this, splineSpeed, damage, boneTag, flinch, knockDownChance) : laser->DeActivate();
    }
}

}  // namespace Characters
