// What the gallery of 42 puzzles costs: the longest frame of the change to it at most 1.5 times its bare window and
// textures, and below 33 ms.
#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/startup/StartUp.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIScreenManager.h"
#include "platform/host/host.h"

namespace {

// The best of 20 runs is kept for both figures, so a run that something else slowed down doesn't
// decide the ratio.
constexpr int kRuns = 20;

// The trigger itself isn't timed, only the frames that carry out the change, one by one. A screen
// whose transition already counts as finished gives 0, so the caller has to go elsewhere between
// two measurements.
double LongestFrameTo(EScreen screen) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    screens.TriggerNewScreen(screen);
    double longest = 0;
    while (!screens.IsTransitionFinishedFor(screen)) {
        // One run for each measurement, since every frame moves the transition on and can't be
        // repeated.
        longest = std::max(longest, BestNanoseconds(1, RWS::StartUp::Frame));
    }
    return longest;
}

// Only the stream and the window are timed. The window goes and a frame passes before the assets
// are dumped, so that the next run loads from the start again.
double LoadBare() {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    RWS::AssetTracker::CAssetList* assets = nullptr;
    const double time = BestNanoseconds(1, [&] {
        assets = RWS::FileSystem::StreamFile("UI_TilePuzzleGallery");
        windows.LoadWindow("UI_ThumbCollector.xaml", "bare");
    });
    windows.RemoveWindow("bare");
    RWS::StartUp::Frame();
    UI::DumpAssets(assets);
    return time;
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_puzzles";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    for (int frame = 0; frame < 10; ++frame) RWS::StartUp::Frame();

    double bare = 1e300, change = 1e300;
    for (int run = 0; run < kRuns; ++run) {
        bare = std::min(bare, LoadBare());
        change = std::min(change, LongestFrameTo(EScreen_TilePuzzleSelect));
        // Back to another screen, so that the next run has a change to measure; the time of the
        // way back is dropped.
        LongestFrameTo(EScreen_CrystalConsole);
    }
    std::printf("change to the gallery %.1f ms (below 33): ratio %.2f (at most 1.5)\n", change / 1e6, change / bare);
    RWS::StartUp::Close();
    host::stop();
}
