/*
 * Keeps a fixed pool of shots and takes a shot from the fire request through its flight and back
 * into the pool. OnFire passes the request to SpawnProjectileWeapon, which gets a slot, creates
 * the effect, aims and arms the shot, activates it and announces it. The running tick then updates
 * active shots, while one that has ended is cleaned up and freed in the next update. Zone messages
 * end or move the whole pool's shots at once. When no slot is free, the oldest active shot is
 * stopped and its slot handed out.
 */
#include "game/Objects/Weapons/CProjectileWeaponManager.h"

#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Clumps/ClumpUtils.h"
#include "game/Objects/Clumps/StTrackingDetails.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Weapons/CProjectileWeaponType.h"
#include "game/Objects/Weapons/CRangeDamageManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/mainloop/FrameMsgs.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace Weapons {

RWS::CEventId PWMsgReceiveFireEvent;

// The rows for PWMsgProjectileFire and PWMsgProjectileKill have no handler, so the manager itself
// doesn't act on them. Deactivating a zone and resetting it share one handler and so have the same
// effect here.
const RWS::AttributeTable<CProjectileWeaponManager> CProjectileWeaponManager::kAttributes = {
    {RWS::iMsgRunningTick, &CProjectileWeaponManager::OnTick},
    {PWMsgReceiveFireEvent, "PWMsgReceiveFireEvent", &CProjectileWeaponManager::OnFire, "RWS::RWSGUID*"},
    {PWMsgProjectileFire, "PWMsgProjectileFire", "CProjectileWeapon*"},
    {PWMsgProjectileKill, "PWMsgProjectileKill", "CProjectileWeapon*"},
    {Camera::CamMsgReceiveTrackingDetails, &CProjectileWeaponManager::OnTracking},
    {ZoneMsg::ZoneDeactivate, &CProjectileWeaponManager::DeactivateAllProjectiles},
    {ZoneMsg::ZoneReset, &CProjectileWeaponManager::DeactivateAllProjectiles},
    {ZoneMsg::ZoneRespotVector, &CProjectileWeaponManager::OnRespot},
};

void CProjectileWeaponManager::Create() {
    RWS_ASSERT(!mInstance, "There is a projectile weapon manager already");
    if (!mInstance) mInstance = new CProjectileWeaponManager;
    CRangeDamageManager::Initialize();
}

void CProjectileWeaponManager::Release() {
    // The exchange clears mInstance before the destructor runs, so Instance() already gives null
    // while the pool is being torn down.
    delete std::exchange(mInstance, nullptr);
    CRangeDamageManager::Terminate();
}

CProjectileWeaponManager::CProjectileWeaponManager() { mProjectileWeapons.Init(kMaxProjectiles); }

void CProjectileWeaponManager::OnTick(const RWS::MainLoop::sUpdateData& frame) {
    RWS_ASSERT(frame.FrameTick >= 0, "Shots can't fly back in time");
    Update(frame.FrameTick);
}

// The payload is cast without a check of its type, so a sender must pass a FireEventArgs. It is
// read during the call, and a null payload is ignored.
void CProjectileWeaponManager::OnFire(RWS::CMsg& msg) {
    if (msg.pData) SpawnProjectileWeapon(*static_cast<const FireEventArgs*>(msg.pData));
}

void CProjectileWeaponManager::OnTracking(RWS::CMsg& msg) {
    const auto* tracked = static_cast<const StTrackingDetails*>(msg.pData);
    RWS_ASSERT(tracked && tracked->flags & eTracking_Position, "Tracking position invalid");
}

void CProjectileWeaponManager::Update(float seconds) {
    for (auto *element = mProjectileWeapons.GetFirstInUse(), *next = element; element; element = next) {
        // The successor is fetched first, because Free below may take this element out of the list
        // being walked.
        next = element->GetNext();
        CProjectileWeapon& shot = element->m_data;
        if (shot.IsActive()) {
            shot.Update(seconds);
        } else {
            shot.CleanUp();
            mProjectileWeapons.Free(element);
        }
    }
}

void CProjectileWeaponManager::DeactivateAllProjectiles() {
    for (auto* element = mProjectileWeapons.GetFirstInUse(); element; element = element->GetNext()) {
        if (element->m_data.IsActive()) element->m_data.DeActivate(false);
        // CleanUp is also due for shots that ended earlier and were still waiting for their next
        // update.
        element->m_data.CleanUp();
    }
    // The slots are given back together after the walk, so the list stays whole while GetNext
    // follows it.
    mProjectileWeapons.FreeAll();
}

void CProjectileWeaponManager::RespotAllProjectiles(const RwV3d* offset) {
    RWS_ASSERT(offset, "NULL offset dude!");
    if (!offset) return;
    for (auto* element = mProjectileWeapons.GetFirstInUse(); element; element = element->GetNext()) {
        element->m_data.Teleport(offset);
    }
}

// A free slot is preferred. Otherwise the search skips inactive shots, which wait for Update to
// free them, and shots whose lifetime isn't above 0. With lifetimes of 0, 2.5 and 4 seconds the
// last is taken; on a tie the one met first stays. A shot taken over remains in the list of those
// in use, so the caller must set it up anew.
CProjectileWeapon* CProjectileWeaponManager::AllocNewProjectileOrFindOldestInUse() {
    if (auto* element = mProjectileWeapons.Alloc()) return &element->m_data;
    CProjectileWeapon* oldest = nullptr;
    for (auto* element = mProjectileWeapons.GetFirstInUse(); element; element = element->GetNext()) {
        CProjectileWeapon& shot = element->m_data;
        if (shot.IsActive() && shot.GetLifetime() > (oldest ? oldest->GetLifetime() : 0)) oldest = &shot;
    }
    if (!oldest) return nullptr;
    DBG_SECTION(DCS_COMBAT, "reusing projectile that is %0.3f old", oldest->GetLifetime());
    oldest->DeActivate(false);
    return oldest;
}

float CProjectileWeaponManager::CalculateHorizontalAngle(const FireEventArgs& request) {
    return CalculateAngleNew(request.speed, request.range, request.height);
}

float CProjectileWeaponManager::CalculateAngleNew(float speed, float range, float height) {
    constexpr float g = kProjectileGravity;
    const float squared = speed * speed;
    const float discriminant = squared * squared - g * (g * range * range + 2 * height * squared);
    return discriminant < 0 ? RWS::Utils::DegToRad(45) : std::atan2(squared - std::sqrt(discriminant), g * range);
}

// A negative value leaves the model's flags as they are. 0 asks for ePass_Default alone; 3 asks
// for ePass_ShadowScene and then ePass_ShadowCaster.
static void ClumpSetShadowFlags(RpClump* clump, int props) {
    using namespace ClumpBehaviour;
    if (props < 0) return;
    SetClumpRenderFlags(clump, props & 2 ? ePass_ShadowScene : ePass_Default, false);
    if (props & 1) SetClumpRenderFlags(clump, ePass_ShadowCaster, true);
}

// The model of the shot's effect, or null.
static RpClump* ShowShot(CProjectileWeapon& shot, const CProjectileWeaponType& type) {
    Effects::SFX_instance* effect = shot.CreateFlyingEffect(type.mSfxHandle);
    RpClump* model = effect ? Effects::SFXManager::Instance()->GetClump(effect) : nullptr;
    if (!model) {
        RWS_WARNING((effect ? "Projectile SFX has no clump!!!" : "Projectile SFX not created!!!!"));
        return nullptr;
    }
    ClumpSetShadowFlags(model, type.m_shadowCastProps);
    shot.SetSfxHandle(effect);
    return model;
}

// Limits the slope to 5 degrees either way by changing y alone, so the heading stays. For (3, 2,
// 4) the level length is 5 and y drops from 2 to about 0.44. The result isn't of unit length;
// SetTrajectory takes care of that.
static NVec3 KeepNearlyLevel(const NVec3& direction) {
    const float steepest = std::tan(RWS::Utils::DegToRad(5)) * std::hypot(direction.x, direction.z);
    if (steepest == 0) return direction;  // straight up or down, it has no side to lean to
    return {direction.x, RWS::Clamp(direction.y, -steepest, steepest), direction.z};
}

static void AimShot(CProjectileWeapon& shot, const CProjectileWeaponType& type, const FireEventArgs& request) {
    constexpr float kUsualLifeTime = 10;
    const bool inArc = type.m_bParabolic && (request.minAngle != 0 || request.maxAngle != 0);
    const float pitch = inArc ? CProjectileWeaponManager::CalculateHorizontalAngle(request) : 0;
    NVec3 direction = request.trajectory;
    // In an arc the climb comes from the vertical speed, so a slope left in the direction would
    // count twice.
    if (inArc) direction.y = 0;
    if (request.forceConstraints) direction = KeepNearlyLevel(direction);
    shot.SetPosition(request.position);
    shot.SetTrajectory(direction);
    // Splits the speed by the pitch: 20 at 14.7 degrees becomes about 19.3 along the trajectory
    // and 5.1 upwards. Without an arc the pitch is 0 and the whole speed goes along the
    // trajectory.
    shot.SetSpeed(request.speed * std::cos(pitch), request.speed * std::sin(pitch));
    shot.SetParabolic(inArc);
    shot.SetMaxLifeTime(type.mLifeTime != 0 ? type.mLifeTime : kUsualLifeTime);
    shot.SetExplodeDelay(type.mExplodeDelay);

    if (request.multiplayer) shot.SetMultiplayerMode();
    shot.SetHoming(type.m_bHoming);
    // The two calls pick different overloads: a player's number in multiplayer, a weak pointer to
    // the target otherwise.
    if (type.m_bHoming && request.multiplayer) shot.SetHomingTarget(request.homingDetails);
    if (type.m_bHoming && !request.multiplayer) shot.SetHomingTarget(request.mwpTargetCharacter);
}

static void ArmShot(CProjectileWeapon& shot, const CProjectileWeaponType& type, const FireEventArgs& request) {
    shot.SetOwner(request.owner);
    shot.SetCollisionFilter(request.collisionFilter);
    shot.SetFlinchType(request.FlinchType);
    shot.SetAttackClass(request.attackClass);
    shot.SetDistortion(request.Distortion);
    shot.SetSlowDown(request.SlowDown);

    shot.SetCollisionRadius(type.mRadius);
    shot.SetSpreadsFire(type.m_bSpreadsFire);
    shot.SetExplosionRadius(type.mHitRadius);
    shot.SetExplosionMaxRadius(type.mMaxRadius);
    shot.SetExplosionExpandRate(type.mExpandRate);
    shot.SetExplosionLifeTime(type.mExplodeLifeTime);
    shot.SetExplosionDamage(type.mExplosionDamage);
    shot.SetExplodeSfxHandle(type.mExplodeHandle);
    shot.SetExplodeWorldSfxHandle(type.mExplodeWorldHandle);
    shot.SetHitCue(type.mProjHitCueName.c_str());
    shot.SetLoopingCue(type.mProjLoopCueName.c_str());
}

// A shot that doesn't get as far as Activate goes back to the pool in the next update.
void CProjectileWeaponManager::SpawnProjectileWeapon(const FireEventArgs& request) {
    CProjectileWeapon* shot = AllocNewProjectileOrFindOldestInUse();
    if (!shot) {
        RWS_WARNING("ProjectileWeaponManager didn't manage to find a Projectile to use");
        return;
    }
    shot->Init();
    const CProjectileWeaponType* type = request.pProjectile;
    RWS_ASSERT(type, "trying to create projectile with missing data");
    if (!type) return;
    // The zone must be set before ShowShot, as the flying effect is created in the shot's zone.
    shot->SetZone(request.zone);
    RpClump* model = ShowShot(*shot, *type);
    if (!model) return;

    AimShot(*shot, *type, request);
    ArmShot(*shot, *type, request);
    shot->Activate();
    RwMatrix place;
    shot->GetMatrix(place);
    RwFrameTransform(RpClumpGetFrame(model), &place, rwCOMBINEREPLACE);
    // Sent last, so that receivers see a shot that is fully set up, active and with its model in
    // place.
    RWS::SendMsg(PWMsgProjectileFire, shot);
}

}  // namespace Weapons
