// A vent: it rises for its message, lets out one character, and sinks when his graph sets "SpawnFinished" or he is
// gone.
//
// Its states are "Part_AtoB" (rising), "Part_B" (open, in a loop) and "Part_C" (sinking). The character reads the
// vent's packet behind his own. It takes the first character that is made while it waits for its own.
#pragma once

#include "game/Objects/Spawning/Creatures/CSpawnerWithClump.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace Spawning {

enum eLavaSpawnerState {
    eLavaSpawnerStateHidden,
    eLavaSpawnerStateRising,
    eLavaSpawnerStateSpawning,
    eLavaSpawnerStateHiding,
};

class CLavaSpawner : public RWS::Entity<CLavaSpawner, CSpawnerWithClump> {
public:
    using Entity::Entity;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void SAnimationStopped() override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CLavaSpawner> kAttributes;

    void StartSpawn();
    void DoSpawn();
    void OnCharacterCreated(RWS::CMsg& msg);
    void OnCharacterDead(RWS::CMsg& msg);
    void Tick();
    void Play(const char* state, SimpleAnimationStyle style);

    const char* mClassName = nullptr;
    RWS::CEventId m_SpawnTriggerEvent;
    RWS::CEventId mMsgOnCharacterSpawned, mMsgOnVisible, mMsgOnHiding, mMsgOnHidden;  // they carry the vent

    eLavaSpawnerState m_spawnerState = eLavaSpawnerStateHidden;
    bool m_waitingForSpawn = false;
    RWS::WeakPtr<Characters::CCharacterBehaviour> m_spawnedCharacter;
};

}  // namespace Spawning
