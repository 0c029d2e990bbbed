// What a character throws and where it aims; and the lasers of a boss.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/core/OwnedPtr.h"

class Laser;
namespace RWS {
class CAttributePacket;
class CEventHandler;
}  // namespace RWS
namespace Weapons {
class CProjectileWeaponType;
}

namespace Characters {

struct CharacterShots {
    explicit CharacterShots(const RWS::CAttributePacket& packet);
    ~CharacterShots();

    const OwnedPtr<Weapons::CProjectileWeaponType> mDefaultProjectileType;
    uint32_t mProjectileBoneTag = 39;
    uint32_t m_NumProjectiles = 0;  // of one throw
    float m_ProjSpread = 30;        // degrees: the width of their fan
    float m_ProjSpeed = 0, m_ProjMinAngle = 0, m_ProjMaxAngle = 0;
    bool m_ProjSlowDown = false;
    bool m_UseProjectileContraints = true;

    NVec3 m_ProjectileTarget;
    RWS::WeakPtr<RWS::CEventHandler> mwpCharacterProjectileTargetEventHandler;
    float mProjTargetConeAngle = 60, mProjTargetConeRadius = 20;  // in which it finds a target by itself; degrees

    std::vector<OwnedPtr<Laser>> m_lasers;
    uint32_t m_numLasers = 0;
    uint32_t mLaserIKBoneTag = 0;  // turned to the first laser's target
    RwV3d mLaserBoneVector;        // with this axis
};

}  // namespace Characters
