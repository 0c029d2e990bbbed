// A spot on which a character lets shots rain: a marker shows on the ground below this entity, and then a shot falls.
//
// The message that starts it names the character. It goes on for so many shots, or until it is stopped; without the
// character only the markers come.
#pragma once

#include "game/Objects/Combat/DamageStruct.h"
#include "game/Objects/Weapons/CProjectileWeaponType.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Weapons {

enum eRainingProjState { eRP_Triggered, eRP_DisplayTarget, eRP_Shoot, eRP_Wait };

class CRainingProjectiles : public RWS::Entity<CRainingProjectiles, CBaseBehaviour> {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    void OnTriggered(Characters::CCharacterBehaviour* attacker);
    void UpdateFiring(float seconds);
    void Stop();
    float GetGroundHeight() const { return mGroundHeight; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CRainingProjectiles> kAttributes;
    void OnTrigger(RWS::CMsg& msg);
    void OnTick(const RWS::MainLoop::sUpdateData& frame);

    void Reset();
    void PlaySFX();
    void FireProj();
    bool HasShotsLeft() const { return mRepetitions == 0 || mFiredCount < mRepetitions; }
    NVec3 GetSpot() const { return {GetNVecPos().x, mGroundHeight, GetNVecPos().z}; }

    RWS::CEventId mID, mStopLoopingMsg, mProjectileType;
    RWS::WeakPtr<CProjectileWeaponType> mProjectileWeaponType;
    Effects::SFX_type* mTargetTypeHandle = nullptr;
    float mDamage = 1, mExplosionDamage = 0;
    Characters::eFlinchType mFlinchType = Characters::eFlinch_None;
    float mSpawnHeight = 20, mGroundHeight = 0;
    uint32_t mRepetitions = 1;  // 0: without end

    // Seconds
    float mMaxRandomWait = 0;                                  // before the first marker
    float mDelayAfterTargetMin = 1, mDelayAfterTargetMax = 2;  // from a marker to its shot
    float mProjectileDelay = 1;                                // from there to the next marker

    eRainingProjState mState = eRP_Triggered;
    RWS::WeakPtr<Characters::CCharacterBehaviour> mpAttacker;
    float mRainingProjTimer = 0, mCurrentWait = 0, mCurrentDelay = 0;
    uint32_t mFiredCount = 0;
};

}  // namespace Weapons
