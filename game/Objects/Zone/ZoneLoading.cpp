// The commands that bring streams into memory and out of it.
#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PersistantData/CEntry.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "game/System/BootMenu/CBootEntity.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/core/RwStream.h"

using RWS::AssetTracker::CAssetList;

static void Drop(CAssetList*& list) {
    if (!list) return;
    list->DecRefCount();
    delete list;
    list = nullptr;
}

bool CZoneManager::CmdLoadTxd(CZoneCmd& cmd) {
    const char* zone = cmd.mName.Get();
    if (IsFading()) return false;
    if (!zone || ZoneLoaded(zone)) return true;
    if (WaitingForNextZoneLoad(zone)) return false;
    const std::string file = *cmd.mName + ".txd";
    if (!cmd.mFilter || !ResourceLoader::LoadTXD((*cmd.mFilter + "-" + file).c_str())) {
        ResourceLoader::LoadTXD(file.c_str());
    }
    return true;
}

bool CZoneManager::CmdLoadZone(CZoneCmd& cmd) {
    const char* zone = cmd.mName.Get();
    if (!zone) return true;
    if (IsFading() || WaitingForNextZoneLoad(zone)) return false;
    // A save writes the level's state, which is about to change.
    if (LoadSave::CLoadSaveManager::Exists()) {
        const auto* saves = LoadSave::CLoadSaveManager::GetInstance();
        if (saves->IsBusy() || saves->PendingSaveRequest()) return false;
    }
    ChangeLevel(zone);
    if (!ZoneLoaded(zone)) StreamZone(zone);
    return true;
}

void CZoneManager::ChangeLevel(const char* zoneName) {
    const char* level = FindLevel(zoneName);
    if (level && mPrevLevel == level) return;

    Session::CSessionData* session = Session::CSessionData::GetInstance();
    PersistantData::CEntry::RevertAll();
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->Reset();
    if (level) {
        DBG_SECTION(DCS_ZONE, "Level change, clearing persistent data, restoring SessionData\n");
        if (session) session->RestoreInformationForLevel(level);
    } else {
        DBG_SECTION(DCS_ZONE, "Change to unknown level, clearing SessionData\n");
        if (session) session->Clear();
    }
    mPrevLevel = level ? level : "<No bootmenu entry>";
}

void CZoneManager::StreamZone(const char* zoneName) {
    LoadSharedTextures(zoneName);
    Drop(mLocalStream);
    RwStream* stream = nullptr;
    if (RWS::Utils::SafeStrCmp(zoneName, mNextZoneName.Get())) {
        const RwMemory memory{mNextZoneData.data(), static_cast<RwUInt32>(mNextZoneData.size())};
        stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    }
    ResourceLoader::ShareTextures(true);
    const CAssetList* cache = RWS::FileSystem::StreamFile(zoneName, stream, true);
    const std::string local = std::string(zoneName) + "Local";
    if (RWS::FileSystem::Exists(local.c_str())) mLocalStream = RWS::FileSystem::StreamFile(local.c_str());
    ResourceLoader::ShareTextures(false);
    if (stream) RwStreamClose(stream);
    ClearPreLoadData();
    RWS_ASSERT(cache, "Zone Not Loaded: " << zoneName);
}

void CZoneManager::LoadSharedTextures(const char* zoneName) {
    const BootMenu::CBootEntity* registry = GetRegistry();
    const char* file = registry ? registry->FindSharedTexturesName(zoneName) : nullptr;
    if (!file || mSharedTexturesFileName == file) return;
    Drop(mSharedTexturesCache);
    mSharedTexturesFileName = nullptr;
    if (!RWS::FileSystem::Exists(file)) return;
    ResourceLoader::ShareTextures(true);
    mSharedTexturesCache = RWS::FileSystem::StreamFile(file, nullptr, true);
    ResourceLoader::ShareTextures(false);
    if (!mSharedTexturesCache) return;
    mSharedTexturesCache->IncRefCount();
    mSharedTexturesFileName = file;
}

bool CZoneManager::CmdPurge(CZoneCmd&) {
    if (!mActiveZone) Drop(mLocalStream);
    RWS::AssetTracker::Purge();
    RWS::CClassFactory::Purge();
    RWS::CResourceManager::Purge();
    ResourceLoader::PurgeSharedTD();
    // Characters hold poses for life: those of the zone that has just begun, and the heroes between two zones.
    if (cAnimInterpolatorPool::Exists()) cAnimInterpolatorPool::GetInst()->DestroyFree();
    MemHandlerCleanUp(0);
    return true;
}

bool CZoneManager::CmdLoadStream(CZoneCmd& cmd) {
    if (cmd.mName) RWS::FileSystem::StreamFile(cmd.mName.Get());
    return true;
}

bool CZoneManager::CmdLoadAssets(CZoneCmd& cmd) {
    if (IsFading()) return false;
    const char* const names[] = {cmd.mName.Get(), cmd.mFilter.Get()};
    static_assert(std::size(names) == std::size(decltype(mAssets){}));
    for (size_t i = 0; i < std::size(names); ++i) {
        if (mAssets[i] && !RWS::Utils::SafeStrCmp(names[i], mAssets[i]->GetName())) Drop(mAssets[i]);
    }
    RWS::CResourceManager::Purge();
    for (size_t i = 0; i < std::size(names); ++i) {
        if (!names[i] || mAssets[i]) continue;
        mAssets[i] = RWS::FileSystem::StreamFile(names[i], nullptr, true);
        if (mAssets[i]) mAssets[i]->IncRefCount();
    }
    return true;
}
