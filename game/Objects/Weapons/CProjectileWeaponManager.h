// Flies all shots of the game. To fire one, fill a FireEventArgs and send it with "PWMsgReceiveFireEvent".
//
// The pool is built once, with a body for each shot; when it is used up the oldest shot makes room. A shot also needs
// a slot of the effects manager, and is dropped without one. All shots end, without bursting, with their zone.
// It lives within the physics, the camera director and the effects manager, and brings up the range-damage manager.
#pragma once

#include "game/Objects/Weapons/CProjectileWeapon.h"
#include "game/Objects/Weapons/FireEventArgs.h"
#include "game/QuorveFrameWork/Containers/CFreeList.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"

namespace Weapons {

class CProjectileWeaponManager final : public RWS::Entity<CProjectileWeaponManager, RWS::CEventHandler> {
public:
    static constexpr int kMaxProjectiles = 256;

    static void Create();
    static void Release();
    static CProjectileWeaponManager* Instance() { return mInstance; }  // null without one

    void SpawnProjectileWeapon(const FireEventArgs& request);
    CProjectileWeapon* AllocNewProjectileOrFindOldestInUse();  // null when all have only just been fired
    void Update(float seconds);
    void DeactivateAllProjectiles();
    void RespotAllProjectiles(const RwV3d* offset);
    int GetCountInUse() const { return mProjectileWeapons.GetCountInUse(); }  // also those that ended in this tick

    // The pitch in radians of the flatter arc to the point aimed at; half way up when that is out of reach.
    static float CalculateHorizontalAngle(const FireEventArgs& request);
    static float CalculateAngleNew(float speed, float range, float height);

private:
    CProjectileWeaponManager();

    friend Entity;
    static const RWS::AttributeTable<CProjectileWeaponManager> kAttributes;
    void OnTick(const RWS::MainLoop::sUpdateData& frame);
    void OnFire(RWS::CMsg& msg);
    void OnRespot(RWS::CMsg& msg) { RespotAllProjectiles(static_cast<const RwV3d*>(msg.pData)); }
    void OnTracking(RWS::CMsg& msg);

    static inline CProjectileWeaponManager* mInstance = nullptr;

    ZTL::CFreeList<CProjectileWeapon> mProjectileWeapons;
};

}  // namespace Weapons
