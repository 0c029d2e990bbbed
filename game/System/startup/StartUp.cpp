#include "game/System/startup/StartUp.h"

#include <optional>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/System/Graphics/Screenshot.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/CTrace.h"
#include "game/System/startup/DiscFiles.h"
#include "game/System/startup/ResetShutdown.h"
#include "game/UI/Screens/Start/CBootSequence.h"
#include "game/UI/UITester/UITester.h"
#include "platform/console/dvd.h"
#include "platform/console/os.h"
#include "platform/host/host.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/draw/RwDevice.h"

namespace RWS::StartUp {

namespace {

void WatchForStalls() {
    constexpr int64_t kLongestFrame = 5'000'000'000;
    if constexpr (kDeveloper) {
        host::watchdog(kLongestFrame, [] { host::log("Main loop stalled in frame " + std::to_string(host::frame())); });
    }
}

void StartEngine() {
    static constexpr RwMemoryFunctions kMemory{MemRedirect_Alloc, MemRedirect_Realloc, MemRedirect_Free};
    RwSetMemoryFunctions(&kMemory);
    RwSetMessageFunction([](const char* text) { DBG_SECTION(DCS_RW, "%s", text); });
    if (!AttachPlugins() || !RwEngineStart()) host::fatal("The rendering engine can't start");
    SetVideoMode();
    RwStartGraphics();
    InstallDiscFiles();
    StartScreenshotService();
}

// From a zone back to where the next one is chosen. Until then this one goes on.
struct BootMenuItem : DebugMenu::CCustomItem {
    void EditFunc(int) override {
        DebugMenu::SetActive(false);
        BootMenu::CBootMenuManager::GetInstance()->SetActive(true);
    }
};

void ShowWindow([[maybe_unused]] const std::string& name) {
    if constexpr (kDeveloper) {
        if (!UITester::Instance()->SwitchOn(name)) host::fatal("There is no window \"" + name + "\" on the disc");
    }
}

}  // namespace

void Open() {
    DVDInit();
    WatchResetRequests();
    if constexpr (kDeveloper) {
        host::reportExceptions();
        WatchForStalls();
        GCNDVDOnRead(WatchForStalls);
        static BootMenuItem s_bootMenuItem;
        DebugMenu::Add("Boot Menu", &s_bootMenuItem, nullptr);  // before all others, so that it is at hand
    }
    StartEngine();
    MainLoop::Open();
    if (IsShuttingDown()) return;
    Session::CSessionData::Create();
    BootMenu::CBootMenuManager::Create();
}

void BootZone(const std::string& name) {
    auto& registry = *BootMenu::CBootMenuManager::GetInstance();
    const BootMenu::CBootEntity* zone = registry.GetQuickBoot();
    if (!name.empty()) {
        zone = registry.GetRootEntity()->FindByName(name.c_str());
        if (!zone) host::fatal("There is no zone \"" + name + "\" on the disc");
    }
    if (zone) {
        zone->LaunchZone();
    } else {
        registry.SetActive(true);
    }
}

void Frame() {
    GCNDVDUpdate();
    CheckResetShutdown();
    if (IsShuttingDown()) return;
    FollowWindowFocus();
    if (IsHomeMenuOpen()) UpdateHomeMenu();
    MainLoop::Poll();
    host::nextFrame(MainLoop::IsFPSLocked());
    WatchForStalls();
}

void Close() {
    BootSequence::Stop();
    BootMenu::CBootMenuManager::Release();
    // The heroes' ends are told by messages that go with the play data.
    if (CZoneManager* zones = CZoneManager::GetInstance()) zones->ForceDump();
    Session::CSessionData::Destroy();
    MainLoop::Close();
    DebugMenu::Close();  // once more: the last services have used it
    RwSetDevice(nullptr);
    RwEngineStop();
}

int Main(int argc, char** argv) {
    std::string zone, window;
    std::vector<host::ExtraOption> options;
    if constexpr (kDeveloper) {
        options.push_back({"--zone", "NAME", "begins in this zone", &zone});
        options.push_back({"--window", "NAME", "shows this window, alone or over the zone", &window});
    }
    host::start(argc, argv, options);
    std::optional<CTrace> trace;
    if (!host::options().trace.empty()) trace.emplace(host::options().trace);
    Open();
    // Whatever else is missing can be told on the screen.
    if (!IsShuttingDown() && !Font::FindFont(nullptr)) {
        host::fatal("The game's disc is missing or damaged: " + host::path(host::Folder::Disc));
    }
    if (kDeveloper && !IsShuttingDown()) {
        if (!window.empty()) ShowWindow(window);
        if (window.empty() || !zone.empty()) BootZone(zone);
    }
    if (!kDeveloper && !IsShuttingDown()) BootSequence::Start();
    while (!IsShuttingDown()) Frame();
    Close();
    trace.reset();
    if (IsRestartWanted()) host::restart();
    host::stop();
    return host::exitStatus();
}

}  // namespace RWS::StartUp
