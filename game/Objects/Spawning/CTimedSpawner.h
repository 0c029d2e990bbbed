// Keeps up to so many characters alive: the first comes at once, each further one after a delay and a warning.
//
// The delay doesn't run while they are all there. Messages lower their number, and the saved game may keep it. It
// doesn't heed the generic spawner's trigger.
#pragma once

#include <vector>

#include "game/Objects/Spawning/CGenericSpawner.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Characters {
class CCharacterBehaviour;
}
namespace RWS::MainLoop {
struct sUpdateData;
}

namespace Spawning {

class CTimedSpawner : public RWS::Entity<CTimedSpawner, CGenericSpawner> {
public:
    explicit CTimedSpawner(const RWS::CAttributePacket& packet);
    ~CTimedSpawner() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void SetActive(bool active);

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CTimedSpawner> kAttributes;

    void Activate() { SetActive(true); }
    void Deactivate() { SetActive(false); }
    void DecreaseMax();
    void SaveMax() const;

    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void UpdateCharacterDeath();
    void SetTimer(float seconds);
    virtual void DoSpawn();
    static void S_CreationCallback(RWS::CAttributeHandler* entity, void* spawner);
    void Announce(const RWS::CEventId& msg) const;

    float mSpawnDelay = 0, mWarningAdvance = 0;  // seconds
    unsigned mMaxEntities = 0;
    bool mStartActive = false, mDeathResetsDelay = false;
    const char* mMaxSpawnDataName = nullptr;
    RWS::CEventId mActivateMsg, mDeactivateMsg, mDecreaseMaxSpawnMsg, mWarningMsg{"mWarningMsg"},
        mOnSpawnMsg{"mOnSpawnMsg"};

    bool mIsActive = false, mWaitingForSpawn = false, mSentWarning = false;
    float mSpawnTimer = 0;
    std::vector<RWS::WeakPtr<Characters::CCharacterBehaviour>> mSpawnedCharacters;
};

}  // namespace Spawning
