#include "game/System/startup/ResetShutdown.h"

#include "game/Controllers/CWiiControlManager.h"
#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/UI/Screens/Level/LevelEnd.h"
#include "game/UI/UIGlobalStrings.h"
#include "game/misc/StringHash.h"
#include "platform/console/os.h"
#include "platform/console/vi.h"
#include "platform/host/host.h"

static bool s_requested[2];  // by host::Request
static bool s_shuttingDown = false;
static bool s_lastSaveBegun = false;

static bool IsSaving() {
    return LoadSave::CLoadSaveManager::Exists() && LoadSave::CLoadSaveManager::GetInstance()->IsBusy();
}

// Also between two of its zones. Elsewhere nothing is left to save, and the menus may have cleared the statistics
// already that the profile's file still holds.
static bool IsInLevel() {
    const CZoneManager& zones = *CZoneManager::GetInstance();
    const CZone* zone = zones.GetActiveZone();
    return zone ? !UTILS::StringsEqualCI(zone->GetName(), UIGlobalStrings::sMapZone) : zones.IsBusy();
}

// Keeps what leaving the level keeps. A frozen game has no ticks that would do it. Once only: a trigger may ask for a
// save in every tick.
static void BeginLastSave() {
    if (s_lastSaveBegun || !LoadSave::CLoadSaveManager::Exists()) return;
    LoadSave::CLoadSaveManager& saves = *LoadSave::CLoadSaveManager::GetInstance();
    saves.StoreLoadData();
    if (saves.IsBusy()) return;
    if (IsInLevel()) LevelEnd::SaveUnfinished();
    saves.BeginRequestedSave();
    saves.SaveOptionsAsync();
    s_lastSaveBegun = true;
}

void WatchResetRequests() {
    s_shuttingDown = s_lastSaveBegun = s_requested[0] = s_requested[1] = false;
    host::onRequest([](host::Request request) { s_requested[static_cast<int>(request)] = true; });
}

void CheckResetShutdown() {
    if (s_shuttingDown || !(s_requested[0] || s_requested[1])) return;
    BeginLastSave();
    if (IsSaving()) return;
    ResetAndShutdownProcessing();
    s_shuttingDown = true;
}

void ResetAndShutdownProcessing() {
    constexpr OSTime kPause = kOSTicksPerSecond / 50;
    constexpr OSTime kLongest = 2 * kOSTicksPerSecond;
    if (const auto* remotes = InputDevices::CWiiControlManager::GetInst()) remotes->StopAllPadRumble();
    VISetBlack(true);
    VIFlush();
    for (OSTime waited = 0; IsSaving() && waited < kLongest; waited += kPause) OSSleepTicks(kPause);
}

bool IsShuttingDown() { return s_shuttingDown; }

bool IsRestartWanted() {
    return s_requested[static_cast<int>(host::Request::Reset)] && !s_requested[static_cast<int>(host::Request::Power)];
}
