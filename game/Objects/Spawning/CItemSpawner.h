// Throws the pick-ups that a beaten enemy leaves. None is made yet.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Spawning {

// To one spawner: the places that it may choose from, each with a direction. They stay the sender's.
inline RWS::CEventId SpawnItem;
struct SSpawnedItems {
    uint32_t m_numItems = 0;
    RwV3d *m_positions = nullptr, *m_velocities = nullptr;
};

class CItemSpawner : public CBaseBehaviour {
public:
    bool IsUsingSpecialSpawn() const { return mUseSpecialSpawn; }  // it wants one place for each bone
    bool IsCritical() const { return mCriticalItem; }              // the item must be within reach

protected:
    bool mUseSpecialSpawn = false, mCriticalItem = false;
};

}  // namespace Spawning
