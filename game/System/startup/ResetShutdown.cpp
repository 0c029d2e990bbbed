#include "game/System/startup/ResetShutdown.h"

#include "game/Controllers/CWiiControlManager.h"
#include "game/LoadSave/CLoadSaveManager.h"
#include "platform/console/os.h"
#include "platform/console/vi.h"
#include "platform/host/host.h"

static bool s_requested[2];  // by host::Request
static bool s_shuttingDown = false;

static bool IsSaving() {
    return LoadSave::CLoadSaveManager::Exists() && LoadSave::CLoadSaveManager::GetInstance()->IsBusy();
}

void WatchResetRequests() {
    s_shuttingDown = s_requested[0] = s_requested[1] = false;
    host::onRequest([](host::Request request) { s_requested[static_cast<int>(request)] = true; });
}

void CheckResetShutdown() {
    if (s_shuttingDown || !(s_requested[0] || s_requested[1]) || IsSaving()) return;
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
