// What is brought into a zone while it is played.
#include <algorithm>
#include <utility>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"

using RWS::AssetTracker::CAssetList;

CAssetList* CZone::Spawn(const char* className, const RWS::CAttributePacket* packet,
                         RWS::CClassFactory::Callback callback, void* data, RWS::CClassFactory::Callback postCreate,
                         void* postCreateData) {
    CZoneManager& zones = *CZoneManager::GetInstance();
    CZone* outer = zones.GetZoneHint();  // a new entity may spawn others
    zones.SetZoneHint(this);
    CAssetList* list = RWS::CClassFactory::CreateInstance(className, packet, nullptr, this, callback, data, postCreate,
                                                          postCreateData);
    zones.SetZoneHint(outer);
    AddSpawn(list);
    const std::string sounds = std::string(className) + "Audio";
    if (RWS::FileSystem::Exists(sounds.c_str())) AddSpawn(RWS::CClassFactory::CreateInstance(sounds.c_str()));
    return list;
}

void CZone::AddSpawn(CAssetList* list) {
    if (!list || FindSpawn(list)) return;
    list->SetOwner(this);  // so that we hear of its end
    mSpawnList.push_back(list);
}

void CZone::RemoveSpawn(CAssetList* list) { std::erase(mSpawnList, list); }

bool CZone::FindSpawn(const CAssetList* list) const { return std::ranges::find(mSpawnList, list) != mSpawnList.end(); }

void CZone::DumpSpawns() {
    while (!mSpawnList.empty()) {
        CAssetList* list = mSpawnList.front();
        mSpawnList.erase(mSpawnList.begin());  // first: entities that die may take others out
        list->DecRefCount();
        delete list;
    }
}
