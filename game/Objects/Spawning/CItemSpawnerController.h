// Says which kinds of pick-ups beaten characters may leave: all, until the level forbids one.
//
// "Spawning::ForceDisableItemSpawnerPickUpEgg" forbids "CPickUp.Egg"; "ForceEnable" or "DisableOverride" in that name
// allows it again. Of several controllers the last to answer decides.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Spawning {

inline constexpr char CanSpawnItemStr[] = "Spawning::CanSpawnItem";
struct CItemSpawnerState {
    const char* mpClassName = nullptr;
    int mCanSpawn = 0;
};

class CItemSpawnerController : public CBaseBehaviour {
public:
    CItemSpawnerController();

    void HandleAttributes(const RWS::CAttributePacket&) override {}
    void HandleEvents(RWS::CMsg& msg) override;

    // A class that it doesn't know stays allowed.
    void ForceEnableSpawn(const char* className) { Forbid(className, false); }
    void ForceDisableSpawn(const char* className) { Forbid(className, true); }
    void DisableSpawnOverride(const char* className) { Forbid(className, false); }

private:
    struct CItemTypeState {
        const char* mpClassName;
        bool mForceDisableSpawn = false;
        RWS::CEventId enableMsg{}, disableMsg{}, releaseMsg{};
    };

    static const RWS::ClassId kClassId;
    CItemTypeState* FindKind(const char* className);
    void Forbid(const char* className, bool forbidden);

    CItemTypeState mItemTypeStates[8] = {{"CPickUp.GenericR"},  {"CPickUp.GenericG"}, {"CPickUp.GenericB"},
                                         {"CPickUp.Jigsaw"},    {"CPickUp.Life"},     {"CPickUp.Egg"},
                                         {"CPickUp.GoldenEgg"}, {"CPickUp.PowerUp"}};
    RWS::CEventId m_canSpawnMsg;
};

}  // namespace Spawning
