// What a kind of shot looks like, how it flies and how it bursts. So far only characters have one, their own.
#pragma once

#include <string>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Effects {
struct SFX_type;
}

namespace Weapons {

class CProjectileWeaponType : public CBaseBehaviour {
public:
    explicit CProjectileWeaponType(const RWS::CAttributePacket&) {}

    // Among the resources that the packet attaches, by their names. One that has been found stays.
    void FindEffects(const RWS::CAttributePacket& packet);

    std::string mProjSFXName, mExplodeSFXName, mProjHitCueName;
    Effects::SFX_type *mSfxHandle = nullptr, *mExplodeHandle = nullptr;
    float mLifeTime = 0, mExplodeLifeTime = 0, mExplodeDelay = 0;  // seconds
    float mRadius = 0.5f;
    float mHitRadius = 0, mMaxRadius = 0, mExpandRate = 0, mExplosionDamage = 0;  // of the explosion
    float mKnockdownChance = 0;
    bool m_bSpreadsFire = false;
};

}  // namespace Weapons
