#include "game/Objects/Zone/CZoneManager.h"

#include <algorithm>

#include "game/Controllers/InputSwitches.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/Objects/Zone/ZoneRender.h"
#include "game/PauseManager/PauseManager.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/debugtools/DebugTools.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/UIScreenManager.h"
#include "game/misc/TextUtils.h"

CZoneManager* CZoneManager::sZoneManager = nullptr;

const CZoneManager::sTransitionData CZoneManager::sDefaultTransitionIn{TransistionMode_In};
const CZoneManager::sTransitionData CZoneManager::sDefaultTransitionOut{TransistionMode_Out};

const RWS::AttributeTable<CZoneManager> CZoneManager::kAttributes = {
    {RWS::iMsgRenderScene, &CZoneManager::RenderScene},
    {RWS::iMsgFrameEnd, &CZoneManager::HandleCommands},
    {RWS::OnRegisterDeleteEntity, &CZoneManager::EntityLeaves},
};

void CZoneManager::Init() {
    sZoneManager = new CZoneManager;
    RWS::AssetTracker::SetZoneHook([] {
        CZone* hint = sZoneManager->mZoneHint;
        return hint ? hint : sZoneManager->mActiveZone;
    });
    RWS::AssetTracker::SetOwnedListDiedHook(
        [](RWS::AssetTracker::CAssetList* list) { list->GetOwner()->RemoveSpawn(list); });
    if constexpr (kDeveloper) ZoneRender::AddDebugEntries();
    if constexpr (kDebug) {
        RWS::DebugTools::SetWorldHook([] {
            const CZone* zone = sZoneManager ? sZoneManager->mActiveZone : nullptr;
            return zone ? zone->GetWorld() : nullptr;
        });
    }
}

void CZoneManager::Release() {
    RWS::AssetTracker::SetZoneHook(nullptr);
    RWS::AssetTracker::SetOwnedListDiedHook(nullptr);
    delete sZoneManager;
    sZoneManager = nullptr;
}

CZoneManager::CZoneManager() { ZoneMsg::Register(); }

CZoneManager::~CZoneManager() {
    ClearPreLoadData();
    ZoneMsg::UnRegister();
}

void CZoneManager::EntityLeaves(RWS::CMsg& msg) {
    const auto* entity = static_cast<RWS::CAttributeHandler*>(msg.pData);
    if (entity && entity->GetZone()) entity->GetZone()->RemoveSpawn(entity->GetAssetList());
}

const CZoneCmd* CZoneManager::Activate(const char* name, const char* filter, const sTransitionData* transitionIn,
                                       const sTransitionData* transitionOut, const sLoadingScreenData* loadingScreen) {
    DBG_SECTION(DCS_ZONE, "\n**ZONE ACTIVATE: Name=%s, Filter=%s\n\n", name ? name : "", filter ? filter : "");
    const char* screen = loadingScreen ? loadingScreen->mScreenName : nullptr;
    if (!RWS::Utils::SafeStrCmp(name, mNextZoneName.Get())) ClearPreLoadData();
    ForgetTransitions();
    RWS::SendMsg("MsgStopAllRumble");
    // The second part of a long load goes on under the screen of the first.
    if (screen && !UTILS::StringsEqual(screen, "Loading_Screen_Second")) {
        HUD::Manager::GetInst()->StartLoadingScreen(screen, 2);
    }
    const auto isActivation = [&](const CZoneCmd& cmd) { return cmd.Equals(CZoneCmd::ZoneCmd_Activate, name); };
    if (std::ranges::any_of(mCmdQueue, isActivation)) return nullptr;

    Fade(transitionOut);
    AddCmd(CZoneCmd::ZoneCmd_WaitForAudioEnd);
    AddCmdBehindActivation(CZoneCmd::ZoneCmd_DumpSpawns);
    AddCmdBehindActivation(CZoneCmd::ZoneCmd_Dump);
    const CZoneCmd* activation = nullptr;
    if (name) {
        LoadZone(name, filter);
        activation = &AddCmd(CZoneCmd::ZoneCmd_Activate, name, filter);
    }
    AddCmdBehindActivation(CZoneCmd::ZoneCmd_Purge);
    if (screen) AddCmdDupe(CZoneCmd::ZoneCmd_FadeOut, nullptr, nullptr, TransistionType_SyncFade, 1);
    Fade(transitionIn);
    RWS::DebugMenu::ClearWarnings();
    AddCmd(CZoneCmd::ZoneCmd_StopSyncFX);
    return activation;
}

const CZoneCmd* CZoneManager::Activate(int transitionId) {
    RWS_ASSERT(transitionId >= 0 && transitionId < kNumTransitions, "Invalid transition!");
    if (transitionId < 0 || transitionId >= kNumTransitions) return nullptr;
    const sZoneTransitionData slot = mZoneTransitions[transitionId];  // which Activate empties
    return Activate(slot.mName, slot.mFilter, slot.mTransitionIn, slot.mTransitionOut, slot.mLoadingScreen);
}

void CZoneManager::Quit() {
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    ForgetTransitions();
    ClearPreLoadData();
    RWS::SendMsg("MsgStopAllRumble");
    AddCmd(CZoneCmd::ZoneCmd_WaitForAudioEnd);
    AddCmd(CZoneCmd::ZoneCmd_Quit, nullptr, nullptr, EScreen_Main);
}

void CZoneManager::Dump(bool purge, bool destroyPlayers) {
    AddCmd(CZoneCmd::ZoneCmd_DumpSpawns);
    AddCmd(CZoneCmd::ZoneCmd_Dump);
    if (destroyPlayers) AddCmd(CZoneCmd::ZoneCmd_DestroyPlayers);
    if (purge) AddCmd(CZoneCmd::ZoneCmd_Purge, "DumpPurge");
}

void CZoneManager::ForceDump() {
    CZoneCmd cmd{CZoneCmd::ZoneCmd_Dump};
    mSkipFadeCheck = true;
    Spawning::RemovePlayerCharacters();  // they don't go with the zone
    CmdDump(cmd);
    CmdPurge(cmd);
    mSkipFadeCheck = false;
}

void CZoneManager::SetFMV(const char* movie) { AddCmd(CZoneCmd::ZoneCmd_FMV, movie); }

void CZoneManager::LoadZone(const char* name, const char* filter) {
    AddCmd(CZoneCmd::ZoneCmd_LoadTxd, name);
    AddCmd(CZoneCmd::ZoneCmd_LoadZone, name, filter);
}

void CZoneManager::Fade(const sTransitionData* fade) {
    if (!fade) return;
    const bool out = fade->mMode == TransistionMode_Out;
    AddCmdDupe(out ? CZoneCmd::ZoneCmd_FadeOut : CZoneCmd::ZoneCmd_FadeIn, nullptr, nullptr, fade->mType,
               TruncToInt(fade->mTime));
}

CZoneCmd& CZoneManager::AddCmd(CZoneCmd::ZoneCmd cmd, const char* name, const char* filter, int param0, int param1) {
    const OptionalText text(name);
    const auto equal = std::ranges::find_if(mCmdQueue, [&](const CZoneCmd& other) { return other.Equals(cmd, text); });
    if (equal != mCmdQueue.end()) return *equal;
    AddCmdDupe(cmd, name, filter, param0, param1);
    return mCmdQueue.back();
}

void CZoneManager::AddCmdDupe(CZoneCmd::ZoneCmd cmd, const char* name, const char* filter, int param0, int param1) {
    mCmdQueue.push_back({cmd, name, filter, {param0, param1}});
    InputDevices::EnableInput(false);
}

// One that stands before an activation doesn't do for what that brings.
void CZoneManager::AddCmdBehindActivation(CZoneCmd::ZoneCmd cmd) {
    for (auto other = mCmdQueue.rbegin(); other != mCmdQueue.rend(); ++other) {
        if (other->mCmd == cmd) return;
        if (other->mCmd == CZoneCmd::ZoneCmd_Activate) break;
    }
    AddCmdDupe(cmd);
}

void CZoneManager::HandleCommands() {
    if (mCmdQueue.empty()) return;
    while (!mCmdQueue.empty()) {
        CZoneCmd& cmd = mCmdQueue.front();
        const Step step = kSteps[cmd.mCmd];
        if (!(this->*step)(cmd)) return;
        mCmdQueue.pop_front();
    }
    InputDevices::EnableInput(true);
    if (mScreenWanted != kNone) ShowFrontEnd(std::exchange(mScreenWanted, kNone));
}

void CZoneManager::ShowFrontEnd(int screen) {
    // After a failed load no zone comes that would end it.
    HUD::Manager::GetInst()->StopLoadingScreen();
    if (UIScreenManager* screens = UIScreenManager::GetInstance()) {
        screens->TriggerNewScreen(static_cast<EScreen>(screen), false);
    } else if (BootMenu::CBootMenuManager* menu = BootMenu::CBootMenuManager::GetInstance()) {
        menu->SetActive(true);
    }
}

void CZoneManager::Respawn() {
    Characters::sPlayerInfo info;
    RWS::SendMsg("GetPlayer", &info);
    const char *name = nullptr, *filter = nullptr;
    if (info.pPlayer) info.pPlayer->GetZoneInfo(name, filter);
    RWS_ASSERT(name, "Player Not Found");
    if (name) Activate(name, filter, nullptr, &sDefaultTransitionOut);
}

static constexpr char kRestartContainer[] = "Zone Manager", kRestartKey[] = "DidFirstRestart";

bool CZoneManager::DidFirstRestart() {
    bool value = false;
    return Settings::GetSaveDataValue(kRestartContainer, kRestartKey, value, PersistantData::ESDG_Full);
}

void CZoneManager::SetDidFirstRestart(bool value) {
    Settings::SetSaveDataValue(kRestartContainer, kRestartKey, value, PersistantData::ESDG_Full);
}

void CZoneManager::RestartCurrentZone() {
    if (!mActiveZone) return;
    SPlayerRestartData* restart = mActiveZone->GetPlayerRespawnData();
    RWS::SendMsg(ZoneMsg::ZoneRestart, restart);
    if (DidFirstRestart()) return;
    SetDidFirstRestart(true);
    RWS::SendMsg(ZoneMsg::DURNHOLT_FIRST_DEATH, restart);
}

void CZoneManager::SetCharactersForArcade(int player1, int player2) {
    mPlayer1 = player1;
    mPlayer2 = player2;
}

void CZoneManager::SetActiveZone(CZone* zone) {
    RWS_ASSERT(!zone || !mActiveZone, "We support only one active zone!");
    if (mActiveZone) mPrevZoneName = mActiveZone->GetName();
    mActiveZone = zone;
}

const BootMenu::CBootEntity* CZoneManager::GetRegistry() {
    const BootMenu::CBootMenuManager* menu = BootMenu::CBootMenuManager::GetInstance();
    return menu ? menu->GetRootEntity() : nullptr;
}

const char* CZoneManager::FindLevel(const char* zoneName) {
    const BootMenu::CBootEntity* registry = GetRegistry();
    const BootMenu::CBootEntity* zone = registry ? registry->FindByName(zoneName) : nullptr;
    return zone ? zone->GetParent()->GetEntityName() : nullptr;
}

const char* CZoneManager::GetActiveLevelName() const {
    return mActiveZone ? FindLevel(mActiveZone->GetName()) : nullptr;
}

const char* CZoneManager::GetEntityParentName(const char* entityName) const {
    return mActiveZone ? FindLevel(entityName) : nullptr;
}

// Switching on takes effect behind the next picture but one: the first pictures of a zone are still being set up.
void CZoneManager::SetRenderZone(bool render) {
    mPendingRenderZone = render;
    if (render) {
        mPendingRenderZoneDelay = 1;
    } else {
        mRenderZone = false;
    }
}
