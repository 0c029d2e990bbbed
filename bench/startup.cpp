// How long it takes from the start to the first picture of the boot menu (at most a second, also with the software
// driver), and what the logic of an empty frame costs (at most a millisecond).
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"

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
    std::printf("first picture of the boot menu after %.0f ms: ratio %.2f (at most 1)\n", start / 1e6, start / 1e9);
    std::printf("logic of an empty frame %.3f ms: ratio %.3f (at most 1)\n", logic / 1e6, logic / 1e6);
}
