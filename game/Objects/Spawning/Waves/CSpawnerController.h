// Runs one encounter: tells its wave spawners when to spawn its class, and the level when all have come and all are
// dead.
//
// Spawners of group 0 are ordered one by one, a random delay apart; then each higher group together; negative ones
// never. Without a maximum each is ordered once, with one it is used again after a death until so many have come. Once
// all are dead it can be triggered anew.
#pragma once

#include <vector>

#include "game/Objects/Spawning/Waves/SpawnerMsgs.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace Spawning {

// One registration. A spawner that has registered twice has two.
struct CControlledSpawnerState {
    RWS::WeakPtr<RWS::CEventHandler> mpSpawnerEventHandler;
    bool mHasRequestedSpawn = false, mHasSpawned = false, mDead = false;
    int mPriorityGroup = -1;
};

class CSpawnerController : public RWS::Entity<CSpawnerController, CBaseBehaviour> {
public:
    CSpawnerController();
    ~CSpawnerController() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void SetActive(bool active) { mIsActive = active; }
    void GetControllerInfo(unsigned& registered, unsigned& active, unsigned& dead, unsigned& count,
                           unsigned& max) const;

private:
    using State = CControlledSpawnerState;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSpawnerController> kAttributes;

    void Activate() { SetActive(true); }
    void Deactivate() { SetActive(false); }
    void Register(RWS::CMsg& msg);
    void Trigger();
    void DestroyAll();
    void OnSpawned(RWS::CMsg& msg);
    void OnDead(RWS::CMsg& msg);

    void Tick(const RWS::MainLoop::sUpdateData& frame);
    bool OrderPaced();
    void OrderNextGroup();
    bool MayOrder() const;
    void TriggerSpawn(State& state);
    void BeginDelay();
    bool HaveAll(bool State::*flag) const;

    float mSpawnMinDelay = 0, mSpawnMaxDelay = 0;  // seconds
    unsigned mMaxSpawnCount = 0;
    bool mStartActive = false, mResetSpawnTimerOnDeath = false;
    const char* m_spawnEffectName = nullptr;
    CSpawnerControllerParams mSpawnParams{this};
    RWS::CEventId mActivateMsg, mDeactivateMsg, mTriggerSpawnMsg, mRegisterSpawnerMsg, mTriggerDestroyAll;
    RWS::CEventId mAllSpawnedMsg, mAllDeadMsg, mOnSpawnMsg, mOnDeathMsg;

    std::vector<State> mSpawnerStates;
    bool mIsActive = false;
    bool mAllSpawned = true, mAllDead = true;  // it gives orders until the first, and takes no trigger until the second
    float mSpawnTimer = 0, mSpawnDelay = 0;
    unsigned mSpawnCount = 0;  // orders of this cycle
};

}  // namespace Spawning
