// What the commands of a change of zones do.
#include "game/FMV/FMV.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/Graphics/Particles/ParticleX.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/UIGlobalStrings.h"
#include "game/UI/UIScreenManager.h"
#include "game/misc/StringHash.h"

using RWS::AssetTracker::CAssetList;
using Spawning::CPlayerSpawner;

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
bool CZoneManager::IsFading() const { return !mSkipFadeCheck && HUD::Manager::GetInst()->PlzWait(); }

bool CZoneManager::CmdFadeOut(CZoneCmd& cmd) {
    if (IsFading()) return false;
    CFadeManager& fades = *CFadeManager::GetInstance();
    const float rate = 1.0f / static_cast<float>(cmd.mParam[1]);  // without a time it is over at once
    const auto start = [&](CFadeManager::eFadeMode mode) { fades.StartFadeOut(mode, rate, true, false, false); };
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
    Spawning::CBaseSpawner::QueueFlush();
    ParticleX_Purge();
    return true;
}

bool CZoneManager::CmdDestroyPlayers(CZoneCmd&) {
    CPlayerSpawner::RemoveUnusedPlayerCharacters();
    mPrevLevel = "";  // who comes next may be another profile: also the same level begins anew for him
    return true;
}

bool CZoneManager::CmdActivate(CZoneCmd& cmd) {
    CZone* zone = CreateZone(cmd);
    Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    if (!zone) {
        RWS::DebugMenu::AddWarning("The zone \"%s\" is missing or damaged", cmd.mName->c_str());
        mScreenWanted = UTILS::StringsEqual(cmd.mName.Get(), UIGlobalStrings::sMapZone) ? EScreen_Start : EScreen_Main;
        return true;
    }
    mScreenWanted = kNone;
    zone->Activate(cmd.mFilter.Get());
    CPlayerSpawner::RemoveUnusedPlayerCharacters();
    if (kDebug && !GetNumPlayers()) RWS_WARNING("No player characters! Please check player spawners!");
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
    CZone* zone = instance->GetOwner();
    if (!zone) delete instance;
    return zone;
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
