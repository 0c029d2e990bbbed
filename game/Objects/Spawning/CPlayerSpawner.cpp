/*
 * Fills, reuses and empties a static table with one slot for each hero class, which all spawners
 * share. A trigger merely marks the spawner and links it to the frame start; there TriggerSpawnEnd
 * places the hero, clears the slots of classes that no spawner names, and unlinks itself again. A
 * hero's end is likewise requested by a flag, which is acted on in the pre-tick or when a spawner
 * is about to use his slot.
 */
#include "game/Objects/Spawning/CPlayerSpawner.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Resources/CAssetList.h"
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace Spawning {

using Characters::CCharacterBehaviour;
using RWS::AssetTracker::CAssetList;

namespace {

// Null is allowed, since a hero without a sound file has no audio list.
void ReleaseHeroAssets(CAssetList* list) {
    if (!list) return;
    list->DecRefCount();
    delete list;
}

struct sPlayerCharacterData {
    // The slot is empty before the hero ends: his destructor looks for it.
    void Clear() {
        // Were the slot still full while the hero ends, ClearPlayerCharacter would find him there
        // and release the audio list that is released again below.
        const sPlayerCharacterData old = std::exchange(*this, {});
        if (old.mCharacterBehaviour) {
            old.mCharacterBehaviour->ChangeZones();
            old.mCharacterBehaviour->SetHitCounter(0);
        }
        ReleaseHeroAssets(old.mCharacterAssets);
        ReleaseHeroAssets(old.mCharacterAudioAssets);
    }

    CCharacterBehaviour* mCharacterBehaviour = nullptr;
    CAssetList *mCharacterAssets = nullptr, *mCharacterAudioAssets = nullptr;  // owned
    // Set by PlayerCharacterSuicide; the hero stays in use until Clear, which resets the flag with
    // the rest of the slot.
    bool mNeedsToBeDead = false;
};

sPlayerCharacterData sPlayerCharacters[kNumPlayerClasses];
// The spawners aren't owned: the constructor adds and the destructor erases them.
// ModifyCharactersForArcadeMode turns this order into player numbers.
std::vector<CPlayerSpawner*> sPlayerSpawners;  // the oldest first
RWS::CEventId s_findPlayerSpawners, s_respawnPlayer;

// Keeps the first entity that is a CCharacterBehaviour. If none comes, the slot stays empty, and
// by that PlaceHero knows that the creation has failed.
void InstanceCB(RWS::CAttributeHandler* entity, void* data) {
    auto& slot = *static_cast<sPlayerCharacterData*>(data);
    if (!slot.mCharacterBehaviour) slot.mCharacterBehaviour = dynamic_cast<CCharacterBehaviour*>(entity);
    if (slot.mCharacterBehaviour) slot.mCharacterBehaviour->SetZone(CZoneManager::GetInstance()->GetActiveZone());
}

}  // namespace

const RWS::ClassId CPlayerSpawner::kClassId = RWS::CClassFactory::Registrar<CPlayerSpawner>("CPlayerSpawner");

const RWS::AttributeTable<CPlayerSpawner> CPlayerSpawner::kAttributes = {
    {0, RWS::Into<&CPlayerSpawner::mSpawnData, &sPlayerSpawnData::mResetHealth>},
    {1, &CPlayerSpawner::mTrigger, &CPlayerSpawner::TriggerSpawnStart},
    {2, &CPlayerSpawner::mSpawnOnTrigger},
    {3, &CPlayerSpawner::mDefaultPlayer},
    {4, &CPlayerSpawner::mSpawnCharacter},
    {RWS::iMsgRunningPreTick, &CPlayerSpawner::ClearDeadHeroes},
    {s_findPlayerSpawners, "FindPlayerSpawners", &CPlayerSpawner::TriggerSpawnStart, RWS::kAtTimes},
    {s_respawnPlayer, "RespawnPlayer", &CPlayerSpawner::TriggerSpawnStart, RWS::kAtTimes},
    {RWS::iMsgFrameStart, &CPlayerSpawner::TriggerSpawnEnd, RWS::kAtTimes},
    {ZoneMsg::ZoneSpawnsDumping, &CPlayerSpawner::SpareHeroes},
    {ZoneMsg::ZonePreCache, &CPlayerSpawner::PreCache},
    {ZoneMsg::ZoneUnCache, &CPlayerSpawner::UnCache},
};

CPlayerSpawner::CPlayerSpawner(const RWS::CAttributePacket& packet)
    : mpClump(RWS::CResourceHandler::CreateClumpFromResourceWithoutCheck(packet, this)), mSpawnData{&packet} {
    sPlayerSpawners.push_back(this);
    if (FindFirstResource(packet)) RWS::DebugMenu::AddWarning("CPlayerSpawner has data attached");
    if (mpClump) {
        SetFrame(RpClumpGetFrame(mpClump));
        RwFrameSetIdentity(GetFrame());
    }
}

CPlayerSpawner::~CPlayerSpawner() {
    // Comes before the early return, because a spawner without a clump is in the list as well.
    std::erase(sPlayerSpawners, this);
    if (!mpClump) return;
    CZoneManager::GetInstance()->Remove(mpClump);
    // The frame belongs to the clump and has to be let go before RpClumpDestroy takes it along.
    ReleaseFrame();
    RpClumpDestroy(mpClump);
}

void CPlayerSpawner::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    // Derives the class name even when the packet doesn't name a hero: index 0 then gives
    // "CCharacterBehaviour.TOE".
    SetSpawnCharacter(mSpawnCharacter);
}

void CPlayerSpawner::SetSpawnCharacter(uint32_t index) {
    mSpawnCharacter = index;
    // An index of 6 or more leaves the name null, and TriggerSpawnEnd then places nobody.
    mSpawnData.mClassName = index < kNumPlayerClasses ? cPlayerClassNames[index] : nullptr;
    if (!mSpawnData.mClassName) RWS_WARNING(GetDebugName() << ": there is no hero " << index);
}

void CPlayerSpawner::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    // A spawner that waits for its own message ignores the general call, but "RespawnPlayer"
    // reaches both kinds.
    if (!mSpawnOnTrigger) LinkMsg(s_findPlayerSpawners);
    LinkMsg(s_respawnPlayer);
    if (GetZone() && mpClump) CZoneManager::GetInstance()->Add(mpClump, GetZone());
}

void CPlayerSpawner::PreCache() { RWS::CClassFactory::PreCache(mSpawnData.mClassName); }
void CPlayerSpawner::UnCache() { RWS::CClassFactory::UnCache(mSpawnData.mClassName); }

void CPlayerSpawner::TriggerSpawnStart() {
    constexpr uint16_t kBeforeAll = 0xFFFF;
    if (!mSpawnEnabled) return;
    // A second trigger before the frame start sets the same flag again, so the hero is still
    // placed once.
    mReadyToSpawn = true;
    SetLinked(RWS::iMsgFrameStart, true, kBeforeAll);
}

void CPlayerSpawner::TriggerSpawnEnd() {
    if (!mReadyToSpawn) return;
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    if (zone && mSpawnData.mClassName) PlaceHero(zone);
    // Done even when nobody was placed, so heroes whose class has lost its last spawner go in any
    // case.
    RemoveUnusedPlayerCharacters();
    mReadyToSpawn = false;
    SetLinked(RWS::iMsgFrameStart, false);
    CFadeManager::GetInstance()->StopSyncFX();
}

void CPlayerSpawner::PlaceHero(CZone* zone) const {
    sPlayerCharacterData& slot = sPlayerCharacters[mSpawnCharacter];
    // A hero who is marked to go is dropped now, so that a new one is made instead of the old one
    // being moved here and lost in the next pre-tick.
    if (slot.mNeedsToBeDead) slot.Clear();
    if (CCharacterBehaviour* hero = slot.mCharacterBehaviour) {
        hero->ChangeZones();
        hero->Respot(GetMatrix(), true);
        // An existing hero doesn't read the packet again, so he is told his player number.
        hero->SetDefaultPlayer(mDefaultPlayer);
        return;
    }
    const char* name = mSpawnData.mClassName;
    slot.mCharacterAssets =
        RWS::CClassFactory::CreateInstance(name, mSpawnData.mAttr, nullptr, zone, InstanceCB, &slot);
    if (!slot.mCharacterBehaviour) {
        RWS_WARNING(GetDebugName() << ": no hero has come of \"" << name << '"');
        // Releases whatever assets did come, so that the next attempt finds an empty slot.
        return slot.Clear();
    }
    // For the first class this is "CCharacterBehaviour.TOEAudio". The file is optional; without it
    // the audio list stays null.
    const std::string sounds = std::string(name) + "Audio";
    if (!RWS::FileSystem::Exists(sounds.c_str())) return;
    slot.mCharacterAudioAssets = RWS::CClassFactory::CreateInstance(sounds.c_str());
}

// Out of the zone, so that they aren't dumped with what it has spawned.
void CPlayerSpawner::SpareHeroes() {
    for (const sPlayerCharacterData& slot : sPlayerCharacters) {
        if (!slot.mCharacterBehaviour) continue;
        // The slot still holds him, and PlaceHero finds him there for the next zone.
        slot.mCharacterBehaviour->RemoveFromZone(CZoneManager::GetInstance()->GetActiveZone());
    }
}

void CPlayerSpawner::ClearDeadHeroes() {
    for (sPlayerCharacterData& slot : sPlayerCharacters) {
        // Each spawner hears the pre-tick, but the first one resets the flag along with the slot,
        // which leaves the others nothing to do.
        if (slot.mNeedsToBeDead) slot.Clear();
    }
}

void CPlayerSpawner::RemoveAllPlayerCharacters() {
    for (sPlayerCharacterData& slot : sPlayerCharacters) slot.Clear();
}

void CPlayerSpawner::RemoveUnusedPlayerCharacters() {
    for (unsigned index = 0; index < kNumPlayerClasses; ++index) {
        // A spawner counts by its index alone, so one that arcade mode has disabled still keeps
        // the hero of its class.
        const auto user = std::ranges::find(sPlayerSpawners, index, &CPlayerSpawner::mSpawnCharacter);
        if (user == sPlayerSpawners.end()) sPlayerCharacters[index].Clear();
    }
}

void CPlayerSpawner::PlayerCharacterSuicide(CCharacterBehaviour* character) {
    for (sPlayerCharacterData& slot : sPlayerCharacters) {
        // Asking for the assets keeps a null character from marking empty slots. It also passes
        // over a hero whose CreateInstance hasn't returned yet.
        if (slot.mCharacterBehaviour == character && slot.mCharacterAssets) slot.mNeedsToBeDead = true;
    }
}

// With three spawners, a first of 1 and a second of 6, the oldest brings "CCharacterBehaviour.TOA"
// as player 1 and the other two are disabled. A first of 6 changes nothing at all. Call it before
// the spawners are triggered: mSpawnEnabled is read in TriggerSpawnStart, so one that already
// waits for the frame start still places its hero.
void CPlayerSpawner::ModifyCharactersForArcadeMode(int first, int second) {
    if (first == kNumPlayerClasses) return;
    const bool inRange = first >= 0 && first < kNumPlayerClasses && second >= 0 && second <= kNumPlayerClasses;
    RWS_ASSERT(sPlayerSpawners.size() > 1, "Arcade mode needs two spawners in the zone");
    RWS_ASSERT(inRange, "Player int identifier for arcade mode out of range");
    if (!inRange) return;
    unsigned player = 0;
    for (CPlayerSpawner* spawner : sPlayerSpawners) {
        const int choice = ++player == 1 ? first : player == 2 ? second : kNumPlayerClasses;
        if (choice == kNumPlayerClasses) {
            spawner->mSpawnEnabled = false;
        } else {
            spawner->SetSpawnCharacter(choice);
            spawner->mDefaultPlayer = player;
        }
    }
}

void ClearPlayerCharacter(CCharacterBehaviour* character) {
    for (sPlayerCharacterData& slot : sPlayerCharacters) {
        // He is already ending, so unlike Clear this calls nothing on him.
        if (slot.mCharacterBehaviour == character) ReleaseHeroAssets(std::exchange(slot, {}).mCharacterAudioAssets);
    }
}

void ResetHealth(unsigned hitPoints) {
    for (const sPlayerCharacterData& slot : sPlayerCharacters) {
        if (slot.mCharacterBehaviour) slot.mCharacterBehaviour->SetHitPoints(static_cast<int>(hitPoints));
    }
}

}  // namespace Spawning
