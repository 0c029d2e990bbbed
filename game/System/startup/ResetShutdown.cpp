#include "game/System/startup/ResetShutdown.h"

#include <algorithm>
#include <filesystem>

#include "game/Controllers/CWiiControlManager.h"
#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Screens/Level/LevelEnd.h"
#include "game/UI/UIGlobalStrings.h"
#include "game/UI/UIScreenManager.h"
#include "game/misc/StringHash.h"
#include "platform/console/os.h"
#include "platform/console/vi.h"
#include "platform/host/host.h"

using LoadSave::CLoadSaveManager;

static bool s_requested[host::kRequests];
static bool s_shuttingDown = false;
static int s_lastSaves = 0;       // how many of them have begun
static int64_t s_knowsUntil = 0;  // what the end would cost

static bool IsRequested(host::Request request) { return s_requested[static_cast<int>(request)]; }

static bool IsSaving() { return CLoadSaveManager::Exists() && CLoadSaveManager::GetInstance()->IsBusy(); }

// Also between two of its zones. Elsewhere nothing is left to save but what couldn't be written before: the menus may
// have cleared the statistics already that the profile's file still holds.
static bool IsInLevel() {
    const CZoneManager& zones = *CZoneManager::GetInstance();
    const CZone* zone = zones.GetActiveZone();
    return zone ? !UTILS::StringsEqualCI(zone->GetName(), UIGlobalStrings::sMapZone) : zones.IsBusy();
}

// Keeps what leaving the level keeps, then whatever couldn't be written before. A frozen game has no ticks that would
// do it. Each once only: a trigger may ask for a save in every tick.
static void BeginLastSaves() {
    if (!CLoadSaveManager::Exists()) return;
    CLoadSaveManager& saves = *CLoadSaveManager::GetInstance();
    saves.StoreLoadData();
    if (s_lastSaves == 0 && !saves.IsBusy()) {
        if (IsInLevel()) LevelEnd::SaveUnfinished();
        saves.BeginRequestedSave();
        ++s_lastSaves;
    }
    if (s_lastSaves == 1 && !saves.IsBusy()) {
        saves.SaveAgain();
        saves.SaveOptionsAsync();
        ++s_lastSaves;
    }
}

static void ForgetRequests() {
    std::ranges::fill(s_requested, false);
    s_lastSaves = 0;
}

// What couldn't be written would go with the game. Only a player can do something about it: other ends don't wait.
static bool HasNews() {
    return CLoadSaveManager::Exists() && CLoadSaveManager::GetInstance()->HasUnsaved() &&
           !IsRequested(host::Request::Power);
}

// A player who can be told so in the game is told in place of the end: he may still make room. Who asks again from the
// notice, or soon after it, gets out; later he may believe that it was saved.
static bool StaysToTell() {
    constexpr int64_t kSoon = 30'000'000'000;  // nanoseconds, in which he also reads it
    const UIScreenManager* screens = UIScreenManager::GetInstance();
    if (!screens || host::isForsaken()) return false;
    if (screens->IsOnWayTo(EScreen_SaveNotice)) return true;
    const bool tells = screens->CanTell() && host::now() >= s_knowsUntil;
    if (tells || screens->IsTransitionFinishedFor(EScreen_SaveNotice)) s_knowsUntil = host::now() + kSoon;
    return tells;
}

// In place of the frames that won't come any more.
template <class Condition>
static void WaitWhile(const Condition& holds, OSTime longest = 10 * kOSTicksPerSecond) {
    constexpr OSTime kPause = kOSTicksPerSecond / 50;
    for (OSTime waited = 0; holds() && waited < longest; waited += kPause) OSSleepTicks(kPause);
}

// Elsewhere there is no way back, as a level has given up its heroes, or he looks at another window. But he can make
// room all the same.
static void TellAndTryAgain() {
    host::tell(std::filesystem::path(Locale::FindString("SaveNotice_Last")).string());  // which is UTF-8
    CLoadSaveManager::GetInstance()->SaveAgain();
    WaitWhile(IsSaving);
}

static void EndAtOnce() {
    s_requested[static_cast<int>(host::Request::Power)] = true;
    const auto goesOn = [] {
        CheckResetShutdown();
        return !s_shuttingDown;
    };
    WaitWhile(goesOn);
}

void WatchResetRequests() {
    s_shuttingDown = false;
    s_knowsUntil = 0;
    ForgetRequests();
    host::onRequest([](host::Request request) { s_requested[static_cast<int>(request)] = true; });
    host::onSuddenEnd(EndAtOnce);
}

void CheckResetShutdown() {
    if (s_shuttingDown || !std::ranges::count(s_requested, true)) return;
    BeginLastSaves();
    if (IsSaving()) return;
    if (HasNews()) {
        if (StaysToTell()) {
            EndHomeMenu();
            return ForgetRequests();
        }
        if (host::now() >= s_knowsUntil) TellAndTryAgain();
    }
    ResetAndShutdownProcessing();
    s_shuttingDown = true;
}

void ResetAndShutdownProcessing() {
    constexpr OSTime kLongest = 2 * kOSTicksPerSecond;
    if (const auto* remotes = InputDevices::CWiiControlManager::GetInst()) remotes->StopAllPadRumble();
    VISetBlack(true);
    VIFlush();
    WaitWhile(IsSaving, kLongest);
}

bool IsShuttingDown() { return s_shuttingDown; }

bool IsRestartWanted() {
    return IsRequested(host::Request::Reset) && !IsRequested(host::Request::Close) &&
           !IsRequested(host::Request::Power);
}
