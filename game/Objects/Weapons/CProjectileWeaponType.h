// What a kind of shot looks like, how it flies and how it bursts.
//
// A placed one answers the message that is its name, by which state graphs and rains find it; the game's are in the
// global stream "Projectiles". Every character has one more of its own. A shot copies what it needs at its launch.
#pragma once

#include <string>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Effects {
struct SFX_type;
}

namespace Weapons {

class CProjectileWeaponType : public RWS::Entity<CProjectileWeaponType, CBaseBehaviour> {
public:
    explicit CProjectileWeaponType(const RWS::CAttributePacket&) {}
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    // Among the resources that the packet attaches, by their names. One that has been found stays.
    void FindEffects(const RWS::CAttributePacket& packet);

    // Without a model in the first effect nothing is thrown. The last one is for a burst on the ground or a wall.
    std::string mProjSFXName, mExplodeSFXName, mExplodeWorldSFXName;
    Effects::SFX_type *mSfxHandle = nullptr, *mExplodeHandle = nullptr, *mExplodeWorldHandle = nullptr;
    std::string mProjHitCueName, mProjLoopCueName;
    int16_t m_shadowCastProps = 0;  // as a clump's

    float mLifeTime = 0;      // seconds; 0 means ten
    float mExplodeDelay = 0;  // it bursts by itself after so many; 0: never
    float mRadius = 0.5f;
    bool m_bParabolic = true, m_bHoming = false;

    // The area that its burst hurts in; there is none without a radius.
    float mHitRadius = 0, mMaxRadius = 0, mExpandRate = 0, mExplodeLifeTime = 0;
    float mExplosionDamage = 0;  // unless the shot has an attack class

    // The data may set these, but no shot minds them.
    float mKnockdownChance = 0;
    bool m_bSpreadsFire = false;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CProjectileWeaponType> kAttributes;
    void ReadShadow(const RWS::CAttributeCommand& command);
    void TellItself(RWS::CMsg& msg);

    RWS::CEventId mGetMyFireArgsMsg;  // CProjectileWeaponType**
};

}  // namespace Weapons
