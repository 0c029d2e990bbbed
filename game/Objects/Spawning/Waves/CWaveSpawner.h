// A place where the foes of up to twenty controllers appear. It reports each one's coming and going to his controller.
//
// What it spawns reads this spawner's packet behind its own. Orders are carried out one a frame and deaths reported one
// a tick; an order that comes while it is inactive is lost.
#pragma once

#include <list>
#include <string>

#include "game/Objects/Effects/Instances/EffectWrapper.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Spawning {

// One order, until its entity is gone.
struct CWaveSpawnerEntity {
    RWS::WeakPtr<RWS::CEventHandler> mpControllerEventHandler, mwpEntityEventHandler;
    std::string mpClassName;
    bool mSpawnQueued = false, mHasSpawned = false;
    Effects::SFX_type* mSFXTypeHandleSpawn = nullptr;
    Sfx::EffectWrapper mEffectWrapper;
};

class CWaveSpawner : public CBaseSpawner, public RWS::Entity<CWaveSpawner, CBaseBehaviour> {
public:
    explicit CWaveSpawner(const RWS::CAttributePacket& packet);

    void PostCreate(const RWS::CAttributePacket* packet) override;

    void SetActive(bool active) { mIsActive = active; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CWaveSpawner> kAttributes;

    void Activate() { SetActive(true); }
    void Deactivate() { SetActive(false); }
    void RegisterWithSpawnerControllers();
    void TellPriorityGroup(RWS::CMsg& msg);
    void TakeOrder(RWS::CMsg& msg);
    void DestroyEntities(RWS::CMsg& msg);

    void Tick();
    void UpdateEntityDeath();
    virtual void DoSpawn(CWaveSpawnerEntity* order);
    static void S_CreationCallback(RWS::CAttributeHandler* entity, void* spawner);
    void Report(const RWS::CEventId& report, const CWaveSpawnerEntity& order);
    void Announce(const RWS::CEventId& msg) const;

    bool mStartActive = false;
    int mPriorityGroup = 0;
    RWS::CEventId mActivateMsg, mDeactivateMsg, mOnSpawnMsg{"mOnSpawnMsg"}, mOnDeathMsg{"mOnDeathMsg"};
    RWS::CEventId mSpawnerControllerMsg[20];

    bool mIsActive = false, mHasRegisteredWithSpawnerControllers = false, mWaitingForSpawn = false;
    std::list<CWaveSpawnerEntity> mEntities;  // the oldest first
};

}  // namespace Spawning
