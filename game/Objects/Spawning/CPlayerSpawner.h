// Brings a hero into its zone: when the zone is activated, on "RespawnPlayer", or on a message of its own.
//
// Heroes are in no zone's stream. There is at most one of each class, owned by a table that outlives the zones; a
// spawner makes its hero, or fetches the one that exists, at the start of the next frame. A new hero reads the
// spawner's packet behind his own, and so takes its place and its player number.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

struct RpClump;
namespace Characters {
class CCharacterBehaviour;
}

namespace Spawning {

// Level data holds the indices.
inline constexpr const char* cPlayerClassNames[] = {
    "CCharacterBehaviour.TOE", "CCharacterBehaviour.TOA",       "CCharacterBehaviour.TOS",
    "CCharacterBehaviour.TOF", "CCharacterBehaviour.PyrovarPC", "CCharacterBehaviour.Morvathex",
};
inline constexpr int kNumPlayerClasses = 6;  // as an index: nobody

struct sPlayerSpawnData {
    const RWS::CAttributePacket* mAttr;
    const char* mClassName = nullptr;  // null: the data has named no hero
    int mResetHealth = 0;
};

class CPlayerSpawner : public RWS::Entity<CPlayerSpawner, CBaseBehaviour> {
public:
    explicit CPlayerSpawner(const RWS::CAttributePacket& packet);
    ~CPlayerSpawner() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    static void RemoveAllPlayerCharacters();
    static void RemoveUnusedPlayerCharacters();                                      // that no spawner uses
    static void PlayerCharacterSuicide(Characters::CCharacterBehaviour* character);  // he goes in the next pre-tick
    // The zone's first spawners bring these classes instead of their own, and the others nobody.
    static void ModifyCharactersForArcadeMode(int first, int second);

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPlayerSpawner> kAttributes;

    void SetSpawnCharacter(uint32_t index);
    void TriggerSpawnStart();
    void TriggerSpawnEnd();
    void PlaceHero(CZone* zone) const;
    void ClearDeadHeroes();
    void SpareHeroes();
    void PreCache();
    void UnCache();

    RpClump* mpClump;
    sPlayerSpawnData mSpawnData;
    RWS::CEventId mTrigger;
    bool mSpawnOnTrigger = false, mReadyToSpawn = false, mSpawnEnabled = true;
    unsigned mSpawnCharacter = 0, mDefaultPlayer = 0;
};

inline void RemovePlayerCharacters() { CPlayerSpawner::RemoveAllPlayerCharacters(); }
void ClearPlayerCharacter(Characters::CCharacterBehaviour* character);  // that is being destroyed
void ResetHealth(unsigned hitPoints);                                   // of all heroes

}  // namespace Spawning
