// The request to fire one shot, and to let several rain down.
#pragma once

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/Combat/DamageStruct.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

class CZone;
namespace Characters {
class CAttackClass;
}

namespace Weapons {

class CProjectileWeaponType;

// Carries a FireEventArgs*, which is only read. Valid as long as the weapon manager exists.
extern RWS::CEventId PWMsgReceiveFireEvent;

struct FireEventArgs {
    CProjectileWeaponType* pProjectile = nullptr;
    Characters::eFlinchType FlinchType = Characters::eFlinch_None;
    int Damage = 0, ExplosionDamage = 0;  // only carried, like dmgMul: the type and the attack class say how it hurts
    Characters::CAttackClass* attackClass = nullptr;
    float dmgMul = 1;

    NVec3 position{}, trajectory{};
    float speed = 0;
    float range = 0, height = 0;       // of the point aimed at: along the ground, and above the position
    float minAngle = 0, maxAngle = 0;  // with either, whatever its size, a parabolic type flies in an arc to that point
    bool forceConstraints = false;     // a straight shot rises or falls by five degrees at most

    Characters::E_CharacterFilter collisionFilter = Characters::E_CharacterFilter_All;  // whom it may hit
    Characters::CCharacterBehaviour* owner = nullptr;
    CZone* zone = nullptr;
    RWS::WeakPtr<RWS::CEventHandler> mwpTargetCharacter{};  // that a homing shot follows
    int homingDetails = 0;                                  // which one, with two players
    bool multiplayer = false;
    bool Distortion = false, SlowDown = false;  // of the explosion
};

struct RainingAttackArgs {
    FireEventArgs mFireEventArgs;
    float mSpawnHeight = 20, mMaxSpawnHeightOffset = 10;
    float mAttackAngle = 0;  // radians from straight down
    float mNumProjectiles = 0;
    float mRandomProjMinRadius = 0, mRandomProjMaxRadius = 0;  // around the attacker: where shots without a target land
};

}  // namespace Weapons
