// Throws pick-ups: one for its own message, or those that a beaten character leaves who has named it.
//
// They are made at once, without the queue. A character's wish is put to the CItemSpawnerController first: in a level
// without one, nobody drops anything.
#pragma once

#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Spawning {

// To one spawner: the places that it may choose from, each with a direction. They stay the sender's.
inline RWS::CEventId SpawnItem;
struct SSpawnedItems {
    uint32_t m_numItems = 0;
    RwV3d *m_positions = nullptr, *m_velocities = nullptr;
};

class CItemSpawner : public CBaseSpawner, public RWS::Entity<CItemSpawner, CBaseBehaviour> {
public:
    explicit CItemSpawner(const RWS::CAttributePacket& packet);

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    bool IsUsingSpecialSpawn() const { return mUseSpecialSpawn; }  // it wants one place for each bone
    bool IsCritical() const { return mCriticalItem; }              // the item must be within reach
    const RwV3d& GetItemVelocity() const { return mItemVelocity; }

protected:
    bool mUseSpecialSpawn = false, mCriticalItem = false;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CItemSpawner> kAttributes;

    void Activate() { mIsActive = true; }
    void Deactivate() { mIsActive = false; }
    void Introduce(RWS::CMsg& msg);
    void OnRequest(RWS::CMsg& msg);
    void OnTrigger();
    void DoSpawn(const SSpawnedItems& items);
    static void S_CreationCallback(RWS::CAttributeHandler* entity, void* spawner);
    static void S_PostCreateCallback(RWS::CAttributeHandler* entity, void* spawner);

    const char* mpClassName = nullptr;
    unsigned mSpawnCount = 1;  // at most, for one request
    bool mStartActive = false, mIsActive = false;
    RWS::CEventId mActivateMsg, mDeactivateMsg, mRegisterMsg, mSpawnTriggerEvent;
    RwV3d mOverridePos, mItemVelocity;  // of the item that is being made
};

}  // namespace Spawning
