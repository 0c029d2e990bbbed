// A carrier: it appears for its message, flies its animation with up to four creatures, and drops them one by one.
//
// They hang on the bones with the tags 1003, 1004, 1001 and 1002, without body or will, and don't read its packet. It
// brings them once: a further message only shows the flight again.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Spawning {

// One seat.
struct CSkelvarSpawnDesc {
    uint32_t mLocatorIndex;  // the bone's tag; the odd ones are on the left
    const char* mpClassName = nullptr;
    const char* mpKeskVar = nullptr;  // of the creature's graph: it tells him the side
    RWS::WeakPtr<Characters::CCharacterBehaviour> mpCharacter{};
};

class CSkelvarSpawner : public RWS::Entity<CSkelvarSpawner, Interaction::CInteractiveObject> {
public:
    using Entity::Entity;
    ~CSkelvarSpawner() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void AttachToPhysics() override {}
    void CreateDefaultCollider() override {}

private:
    static constexpr unsigned kNumSeats = 4;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSkelvarSpawner> kAttributes;

    void ReadClassName(const RWS::CAttributeCommand& command);
    void Trigger();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Spawn(CSkelvarSpawnDesc& seat);
    static void CreateCallback(RWS::CAttributeHandler* entity, void* seat);
    void Carry(const CSkelvarSpawnDesc& seat) const;
    void Drop(CSkelvarSpawnDesc& seat);

    RWS::CEventId mTriggerAnimMsg, mDropTriggeredMsg;
    const char *mpLeftSideKeskVar = nullptr, *mpRightSideKeskVar = nullptr, *mpDropKeskVar = nullptr;
    float mOrigDropTime = 0, mDropDelay = 0;  // seconds: until the first falls, and from one to the next

    CSkelvarSpawnDesc mSkelvarSpawnDescs[kNumSeats] = {{1003}, {1004}, {1001}, {1002}};
    unsigned mNumLavaMenSpawned = 0;
    float mAnimPlayTime = 0, mDropTime = 0;
    bool mAnimPlaying = false, mDropTriggered = false;
};

}  // namespace Spawning
