// How fast a zone is played: in virtual time at least twice as fast as it happens with the software driver, at 640 x
// 480, and at least 50 times as fast when nothing is drawn.
#include <malloc.h>

#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"

namespace {

// Seconds of the game in a second.
double Play(bool draw) {
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_play";
    options.virtualTime = true;
    options.draw = draw;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("EnForest11");
    const auto playSecond = [] {
        for (int frame = 0; frame < 30; ++frame) RWS::StartUp::Frame();
    };
    playSecond();  // the zone comes, and the driver prepares what it needs
    const double nanoseconds = BestNanoseconds(draw ? 20 : 200, playSecond);
    RWS::StartUp::Close();
    host::stop();
    return 1e9 / nanoseconds;
}

}  // namespace

int main() {
    mallopt(M_TRIM_THRESHOLD, 512 << 20);  // as the game does
    const double logic = Play(false), all = Play(true);
    std::printf("EnForest11 without drawing: %.0f times as fast as it happens (at least 50)\n", logic);
    std::printf("EnForest11 with drawing: %.1f times as fast as it happens (at least 2)\n", all);
}
