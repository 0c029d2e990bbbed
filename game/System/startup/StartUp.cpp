#include "game/System/startup/StartUp.h"

#include "platform/host/host.h"

namespace RWS::StartUp {

int Main(int argc, char** argv) {
    static bool ended = false;
    host::start(argc, argv);
    host::onRequest([](host::Request) { ended = true; });
    while (true) {
        host::RunCallbacks();
        if (ended) break;
        host::window().show();
        host::nextFrame(true);
    }
    host::stop();
    return 0;
}

}  // namespace RWS::StartUp
