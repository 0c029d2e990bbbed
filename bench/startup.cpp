// How long it takes from the start to the first picture of the boot menu (at most a second, also with the software
// driver), what the logic of an empty frame costs (at most a millisecond), and how long the start to the title takes
// without its straps and logos (at most 1.2 times the start into the first zone).
#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIScreenManager.h"
#include "platform/host/host.h"

// The whole program, until the first picture of what was asked for.
template <class Ask, class Arrived>
static double MeasureStart(const host::Options& options, Ask ask, Arrived isThere) {
    double best = 1e300;
    for (int run = 0; run < 3; ++run) {
        best = std::min(best, BestNanoseconds(1, [&] {
                            host::start(options);
                            RWS::StartUp::Open();
                            ask();
                            while (!isThere()) RWS::StartUp::Frame();
                            RWS::StartUp::Frame();
                        }));
        RWS::StartUp::Close();
        host::stop();
    }
    return best;
}

static void MeasureTitle(const host::Options& options) {
    const double title = MeasureStart(
        options, [] { UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Start); },
        [] { return Plova::UIManager::GetInstance()->IsWindowVisible("titlestart"); });
    const double zone = MeasureStart(
        options, [] { RWS::StartUp::BootZone("EnForest11"); },
        [] { return CZoneManager::GetInstance()->GetActiveZone() && !CZoneManager::GetInstance()->IsBusy(); });
    std::printf("title after %.0f ms: ratio %.2f to the first zone (at most 1.2)\n", title / 1e6, title / zone);
}

int main() {
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_startup";
    options.virtualTime = true;
    const double start = BestNanoseconds(1, [&] {
        host::start(options);
        RWS::StartUp::Open();
        RWS::StartUp::BootZone("");
        RWS::StartUp::Frame();
        RWS::StartUp::Frame();  // shows the picture of the first
    });
    const double logic = BestNanoseconds(1000, RWS::MainLoop::Logic::Poll);
    RWS::StartUp::Close();
    host::stop();
    MeasureTitle(options);
    std::printf("first picture of the boot menu after %.0f ms: ratio %.2f (at most 1)\n", start / 1e6, start / 1e9);
    std::printf("logic of an empty frame %.3f ms: ratio %.3f (at most 1)\n", logic / 1e6, logic / 1e6);
}
