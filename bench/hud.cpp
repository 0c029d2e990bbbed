// What the HUD costs: a tick of the level's display in which nothing changes at most 3 times 300 virtual calls; its
// handler with nothing to show at most twice its two queries, without any allocation; a zone's load behind the loading
// screen at most 1.3 times the bare load, and no picture of it longer than a step of the dots.
#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/Controllers/PadMsgs.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "platform/host/host.h"

namespace {

constexpr char kZone[] = "EnForest11";
constexpr int kCalls = 1000, kRuns = 50, kLoads = 3;

// The longest frame until the zone is there and the picture clear: the one that loads.
double LongestFrameOfLoad(const char* picture) {
    const CZoneManager::sLoadingScreenData screen{picture};
    CZoneManager& zones = *CZoneManager::GetInstance();
    zones.Activate(kZone, nullptr, &CZoneManager::sDefaultTransitionIn, &CZoneManager::sDefaultTransitionOut, &screen);
    double longest = 0;
    while (zones.IsBusy() || HUD::Manager::GetInst()->InLoadingSequence()) {
        longest = std::max(longest, BestNanoseconds(1, RWS::StartUp::Frame));
    }
    return longest;
}

void MeasureHandler() {
    RWS::CEventId cutscene;
    RWS::CEventHandler::RegisterMsg(cutscene, "IGCActive");
    const double queries = BestNanoseconds(kRuns, [&] {
        for (int call = 0; call < kCalls; ++call) {
            InputDevices::GetPadButtons remote{0};
            RWS::SendMsg(cutscene);
            RWS::SendMsg(InputDevices::GetRawPadButtonMask, &remote);
        }
    });
    RWS::CMsg picture(RWS::iMsgRenderPrepared, RWS::MainLoop::GetUpdateData());
    const auto allocations = MemAllocationCount();
    const double handler = BestNanoseconds(kRuns, [&] {
        for (int call = 0; call < kCalls; ++call) HUD::Manager::GetInst()->HandleEvents(picture);
    });
    std::printf("handler %.0f ns: ratio %.2f (at most 2), %llu allocations (none)\n", handler / kCalls,
                handler / queries, static_cast<unsigned long long>(MemAllocationCount() - allocations));
}

void MeasureDisplay() {
    constexpr int kVirtualCalls = 300;
    struct Idle : RWS::CEventHandler {
        void HandleEvents(RWS::CMsg&) override {}
    } idle;
    RWS::CMsg tick(RWS::iMsgRunningTick, RWS::MainLoop::GetUpdateData());
    const auto measure = [&](RWS::CEventHandler* known) {
        RWS::CEventHandler* volatile handler = known;
        return BestNanoseconds(kRuns, [&] {
            for (int call = 0; call < kCalls; ++call) handler->HandleEvents(tick);
        });
    };
    const double calls = kVirtualCalls * measure(&idle);
    const auto allocations = MemAllocationCount();
    const double display = measure(UIComponents::CUIHud::GetInstance());
    std::printf("display's tick %.0f ns: ratio %.2f (at most 3), %llu allocations (none)\n", display / kCalls,
                display / calls, static_cast<unsigned long long>(MemAllocationCount() - allocations));
}

}  // namespace

int main() {
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_hud";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone(kZone);
    RWS::StartUp::Frame();

    double bare = 1e300, covered = 1e300;
    for (int load = 0; load < kLoads; ++load) {
        bare = std::min(bare, LongestFrameOfLoad(nullptr));
        covered = std::min(covered, LongestFrameOfLoad("LoadingForest"));
    }
    std::printf("load behind the screen %.1f ms: ratio %.2f (at most 1.3), %.2f of the dots' step (below 1)\n",
                covered / 1e6, covered / bare, covered / (1e9 / 6));
    MeasureHandler();
    MeasureDisplay();
    RWS::StartUp::Close();
    host::stop();
}
