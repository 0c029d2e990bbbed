/*
 * Drops a series of shots on a spot, showing a marker there before each one. A trigger message
 * stores the attacker and links the running tick, which drives UpdateFiring through waiting,
 * marking, shooting and pausing. After the pause it goes back to marking while shots are left, and
 * otherwise stops and unlinks the tick. PostCreate must have found the ground height and the
 * projectile type beforehand, and the shot itself is launched through the attacker.
 */
#include "game/Objects/Weapons/CRainingProjectiles.h"

#include "game/AI/Rand.h"
#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Weapons/FireEventArgs.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/SRayCastResult.h"
#include "game/System/mainloop/FrameMsgs.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Weapons {

const RWS::ClassId CRainingProjectiles::kClassId =
    RWS::CClassFactory::Registrar<CRainingProjectiles>("CRainingProjectiles");

// The tick row is linked at times: OnTriggered switches it on and Stop switches it off, so a
// stopped rain costs no updates.
const RWS::AttributeTable<CRainingProjectiles> CRainingProjectiles::kAttributes = {
    {0, &CRainingProjectiles::mID, &CRainingProjectiles::OnTrigger, Characters::kCharacterFormat},
    {1, &CRainingProjectiles::mDelayAfterTargetMin},
    {2, &CRainingProjectiles::mDelayAfterTargetMax},
    {3, &CRainingProjectiles::mProjectileDelay},
    {4, &CRainingProjectiles::mMaxRandomWait},
    {5, &CRainingProjectiles::mRepetitions},
    {6, &CRainingProjectiles::mProjectileType},
    {7, &CRainingProjectiles::mDamage},
    {8, &CRainingProjectiles::mExplosionDamage},
    {9, RWS::Choice<Characters::eFlinch_SetFire + 1, &CRainingProjectiles::mFlinchType>},
    {10, &CRainingProjectiles::mSpawnHeight},
    {11, &CRainingProjectiles::mStopLoopingMsg, &CRainingProjectiles::Stop},
    {RWS::iMsgRunningTick, &CRainingProjectiles::OnTick, RWS::kAtTimes},
};

void CRainingProjectiles::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        // Resources are tried in turn until one yields an effect type; the rest, and later
        // packets, are then passed over.
        if (!mTargetTypeHandle) mTargetTypeHandle = Effects::SFXManager::Instance()->AddFirstType(&resource.GetId());
    });
}

void CRainingProjectiles::PostCreate(const RWS::CAttributePacket* packet) {
    using namespace Physics;
    constexpr float kDeepest = 100;
    constexpr int16_t kGround = eCollisionFilterDefault | eCollisionFilterStatic | eCollisionFilterKinematic;
    CBaseBehaviour::PostCreate(packet);
    const NVec3 place = GetNVecPos();
    SRayCastResult ground;
    const bool found = CBulletPhysics::GetInstance()->RayCast(place, place - GLOBAL_UP_VECTOR * kDeepest, ground,
                                                              eCollisionFilterAll, kGround, true);
    RWS_ASSERT(found, "Raining Projectile couldn't detect ground");
    // The ray reaches 100 units down. From a height of 30 over a floor at 2 this stores 2; without
    // a hit the object's own height stands in.
    mGroundHeight = found ? ground.m_hitPosition.y : place.y;

    CProjectileWeaponType* type = nullptr;
    // The type answers by writing its address into the local variable during the send, so it must
    // exist by now. Without an answer the pointer stays null.
    RWS::SendMsg(mProjectileType, &type);
    RWS_ASSERT(type, "Projectile Type " << mProjectileType.GetName() << " not found");
    mProjectileWeaponType = type;
}

void CRainingProjectiles::OnTrigger(RWS::CMsg& msg) { OnTriggered(Characters::GetCharacterInMsg(msg)); }
void CRainingProjectiles::OnTick(const RWS::MainLoop::sUpdateData& frame) { UpdateFiring(frame.FrameTick); }

void CRainingProjectiles::OnTriggered(Characters::CCharacterBehaviour* attacker) {
    // Comes first because Stop clears the attacker, the count and the timer and unlinks the tick,
    // which the lines below set up again. A second trigger thus restarts a running rain from its
    // first shot.
    Stop();
    mpAttacker = attacker;
    SetLinked(RWS::iMsgRunningTick, true);
    mCurrentDelay = AI::frand(mDelayAfterTargetMin, mDelayAfterTargetMax);
    mState = eRP_Triggered;
    mCurrentWait = AI::frand(0, mMaxRandomWait);
}

// Makes at most one change of state per tick. The timer restarts when the marker is due but not at
// the shot, so the pause is measured from the same start: with a delay of 1.5 and a projectile
// delay of 2 seconds, the shot falls just after 1.5 and the next round begins just after 3.5.
void CRainingProjectiles::UpdateFiring(float seconds) {
    mRainingProjTimer += seconds;
    switch (mState) {
        case eRP_Triggered:
            if (mRainingProjTimer <= mCurrentWait) break;
            mState = eRP_DisplayTarget;
            mRainingProjTimer = 0;
            break;
        case eRP_DisplayTarget:
            PlaySFX();
            mState = eRP_Shoot;
            break;
        case eRP_Shoot:
            if (!HasShotsLeft() || mRainingProjTimer <= mCurrentDelay) break;
            ++mFiredCount;
            mState = eRP_Wait;
            FireProj();  // last: whoever hears of the shot may stop the rain
            break;
        case eRP_Wait:
            if (mRainingProjTimer <= mProjectileDelay + mCurrentDelay) break;
            // Reset returns to the marker, not to eRP_Triggered, so the random wait comes once per
            // trigger. It also keeps the count of shots fired.
            HasShotsLeft() ? Reset() : Stop();
            break;
    }
}

void CRainingProjectiles::Reset() {
    mState = eRP_DisplayTarget;
    mRainingProjTimer = 0;
    mCurrentDelay = AI::frand(mDelayAfterTargetMin, mDelayAfterTargetMax);
}

void CRainingProjectiles::Stop() {
    Reset();
    mpAttacker = {};
    mFiredCount = 0;
    SetLinked(RWS::iMsgRunningTick, false);
}

void CRainingProjectiles::PlaySFX() {
    RwMatrix spot = *GetMatrix();
    spot.pos = GetSpot();
    // RenderWare keeps flags about a matrix, which must be refreshed after its fields are written
    // directly.
    RwMatrixUpdate(&spot);
    const RwV3d facing = {0, 0, 1};
    Effects::SFXManager& effects = *Effects::SFXManager::Instance();
    effects.CreateHitEffect(mTargetTypeHandle, GetZone(), Effects::CallbacksOfPlace(spot), &spot.pos, &facing);
    // The markers are found by the address of the local matrix, so they are disconnected here
    // while it still exists.
    effects.ForAllOf(&spot, [&](Effects::SFX_instance* marker) {
        effects.SetInstanceAttachType(marker, Effects::ATTACHTYPE_HIT);
        effects.DisconnectSFXInstance(marker);
    });
}

void CRainingProjectiles::FireProj() {
    // Without an attacker nothing falls, yet UpdateFiring has already counted the shot, so the
    // rain still comes to its end.
    if (!mpAttacker) return;
    // Damage is cut to whole points, so 12.9 becomes 12. Fields not named here keep their
    // defaults.
    RainingAttackArgs rain{.mFireEventArgs = {.pProjectile = mProjectileWeaponType.GetNativePointer(),
                                              .FlinchType = mFlinchType,
                                              .Damage = TruncToInt(mDamage),
                                              .ExplosionDamage = TruncToInt(mExplosionDamage)},
                           .mSpawnHeight = mSpawnHeight,
                           .mMaxSpawnHeightOffset = 0,
                           .mNumProjectiles = 1,
                           .mRandomProjMinRadius = 1,
                           .mRandomProjMaxRadius = 1};
    const Camera::CBaseCamera* camera = Camera::CCameraDirector::Instance()->GetSelectedCamera();
    // Without a selected camera the world's x axis serves as the sideways direction.
    const NVec3 side = camera ? camera->GetRight() : NVec3(1, 0, 0);
    mpAttacker->FireRainingAttackProjectile(GetSpot(), side, Effects::SFXManager::Instance(), &rain);
}

}  // namespace Weapons
