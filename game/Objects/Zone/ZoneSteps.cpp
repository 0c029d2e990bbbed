// What the commands of a change of zones do.
#include "game/FMV/FMV.h"
#include "game/LoadSave/CLoadSaveManager.h"
#include "game/LoadSave/Neighbours.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PauseManager/PauseManager.h"
#include "game/PersistantData/CEntry.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/QuorveFrameWork/AssetTracker.h"
#include "game/QuorveFrameWork/CClassFactory.h"
#include "game/QuorveFrameWork/CResourceManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/Graphics/ParticleX.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/UIScreenManager.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/RwStream.h"

using RWS::AssetTracker::CAssetList;
using Spawning::CPlayerSpawner;

namespace {

constexpr char kMapZone[] = "MainMap";  // what the front end's map is shown in

void Drop(CAssetList*& list) {
    if (!list) return;
    list->DecRefCount();
    delete list;
    list = nullptr;
}

const BootMenu::CBootEntity* GetRegistry() {
    const BootMenu::CBootMenuManager* menu = BootMenu::CBootMenuManager::GetInstance();
    return menu ? menu->GetRootEntity() : nullptr;
}

}  // namespace

const CZoneManager::Step CZoneManager::kSteps[] = {
    &CZoneManager::CmdLoadAssets,
    &CZoneManager::CmdLoadTxd,
    &CZoneManager::CmdLoadZone,
    &CZoneManager::CmdLoadStream,
    &CZoneManager::CmdDumpSpawns,
    &CZoneManager::CmdDump,
    &CZoneManager::CmdActivate,
    &CZoneManager::CmdStopSyncFX,
    &CZoneManager::CmdPurge,
    &CZoneManager::CmdFadeOut,
    &CZoneManager::CmdFadeIn,
    &CZoneManager::CmdQuit,
    &CZoneManager::CmdFMV,
    &CZoneManager::CmdLoadTransitions,
    &CZoneManager::CmdWaitForAudioEnd,
    &CZoneManager::CmdDestroyPlayers,
};

// The loading screen is about to cover the picture: nothing may change before.
bool CZoneManager::IsFading() const {
    const HUD::Manager* hud = HUD::Manager::GetInst();
    return !mSkipFadeCheck && hud && hud->PlzWait();
}

bool CZoneManager::CmdFadeOut(CZoneCmd& cmd) {
    if (IsFading()) return false;
    CFadeManager& fades = *CFadeManager::GetInstance();
    const float rate = 1.0f / static_cast<float>(cmd.mParam[1]);  // without a time it is over at once
    const auto start = [&](CFadeManager::eFadeMode mode) { fades.StartFadeOut(mode, rate, true, true, false); };
    switch (cmd.mParam[0]) {
        case TransistionType_SyncFade:
            start(CFadeManager::eFadeMode_SyncFade);
            break;
        case TransistionType_NormalFade:
            start(CFadeManager::eFadeMode_Normal);
            break;
        case TransistionType_Mirror:
            start(CFadeManager::eFadeMode_Mirror);
            break;
        case TransistionType_LoadingScreen:
            RWS_ASSERT(false, "Loading screens not implemented!");
            [[fallthrough]];
        case TransistionType_None:
            fades.SetFadedOut();
            break;
        default:
            break;
    }
    return true;
}

bool CZoneManager::CmdFadeIn(CZoneCmd& cmd) {
    if (IsFading()) return false;
    CFadeManager& fades = *CFadeManager::GetInstance();
    if (mWaitIGC && !fades.IsFadedIn()) {
        RWS::CEventId query;
        RegisterMsg(query, "IGCActive");
        RWS::CMsg msg(query);
        RWS::SendMsg(msg);
        if (!msg.pData) return false;
    }
    switch (cmd.mParam[0]) {
        case TransistionType_SyncFade:
        case TransistionType_NormalFade:
        case TransistionType_LoadingScreen:
            fades.StartFadeIn(CFadeManager::eFadeMode_Normal, 1.0f / static_cast<float>(cmd.mParam[1]), true, false);
            break;
        case TransistionType_None:
        case TransistionType_Mirror:
            fades.SetFadedIn();
            break;
        default:
            break;
    }
    mWaitIGC = false;
    return true;
}

bool CZoneManager::CmdStopSyncFX(CZoneCmd&) {
    CFadeManager::GetInstance()->StopSyncFX();
    return true;
}

bool CZoneManager::CmdWaitForAudioEnd(CZoneCmd&) { return true; }

bool CZoneManager::CmdDumpSpawns(CZoneCmd&) {
    if (IsFading()) return false;
    if (!mActiveZone) return true;
    CPlayerSpawner::RemoveAllPlayerCharacters();
    RWS::SendMsg(ZoneMsg::ZoneSpawnsDumping, mActiveZone);
    mActiveZone->DumpSpawns();
    return true;
}

bool CZoneManager::CmdDump(CZoneCmd&) {
    if (!mActiveZone) return true;
    if (IsFading()) return false;
    ForgetTransitions();  // they lie in the zone's triggers
    mActiveZone->Dump();
    ParticleX_Purge();
    return true;
}

bool CZoneManager::CmdDestroyPlayers(CZoneCmd&) {
    CPlayerSpawner::RemoveUnusedPlayerCharacters();
    return true;
}

bool CZoneManager::CmdPurge(CZoneCmd&) {
    if (!mActiveZone) Drop(mLocalStream);
    RWS::AssetTracker::Purge();
    RWS::CClassFactory::Purge();
    RWS::CResourceManager::Purge();
    ResourceLoader::PurgeSharedTD();
    cAnimInterpolatorPool::Clear();
    MemHandlerCleanUp(0);
    return true;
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
    const BootMenu::CBootEntity* registry = GetRegistry();
    const BootMenu::CBootEntity* entity = registry ? registry->FindByName(zoneName) : nullptr;
    const char* level = entity ? entity->GetParent()->GetEntityName() : nullptr;
    if (level && mPrevLevel == level) return;

    Session::CSessionData* session = Session::CSessionData::GetInstance();
    PersistantData::CEntry::RevertAll();
    gNeighbours.ResetHud();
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

bool CZoneManager::CmdActivate(CZoneCmd& cmd) {
    CZone* zone = CreateZone(cmd);
    Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    if (!zone) {
        mScreenWanted = UTILS::StringsEqual(cmd.mName.Get(), kMapZone) ? EScreen_Start : EScreen_Main;
        return true;
    }
    mScreenWanted = kNone;
    zone->Activate(cmd.mFilter.Get());
    CPlayerSpawner::RemoveUnusedPlayerCharacters();
    if (!GetNumPlayers()) RWS_WARNING("No player characters! Please check player spawners!");
    return true;
}

// Null, with a report, when the zone's stream is missing or has no zone in it.
CZone* CZoneManager::CreateZone(const CZoneCmd& cmd) {
    CAssetList* cache = RWS::AssetTracker::FindList(cmd.mName.Get());
    RWS_ASSERT(cache, "Zone Creation Failed: " << *cmd.mName);
    if (!cache) return nullptr;
    CAssetList* instance = cache->CreateInstance(cmd.mFilter.Get());
    if (mPlayer1 != kSpawnersOwn) CPlayerSpawner::ModifyCharactersForArcadeMode(mPlayer1, mPlayer2);
    RWS_ASSERT(instance->GetOwner(), "Owner of Zone cache is NULL!");
    if (!instance->GetOwner()) Drop(instance);
    return instance ? instance->GetOwner() : nullptr;
}

bool CZoneManager::CmdQuit(CZoneCmd& cmd) {
    if (IsFading()) return false;
    MemHandlerCleanUp(0);
    if (!cmd.mName) ShowFrontEnd(cmd.mParam[0]);
    return true;
}

bool CZoneManager::CmdFMV(CZoneCmd& cmd) {
    if (IsFading()) return false;
    int& started = cmd.mParam[0];
    if (!started) {
        started = 1;
        if (FMV::Play(cmd.mName.Get(), 0)) CFadeManager::GetInstance()->SetFadedIn();
        return false;
    }
    if (FMV::IsPlaying()) return false;
    CFadeManager::GetInstance()->SetFadedIn();
    return true;
}

bool CZoneManager::CmdLoadTransitions(CZoneCmd&) {
    RWS::SendMsg(ZoneMsg::ZoneLoadTransitions);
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
