#include "game/System/startup/StartUp.h"

#include <optional>

#include "game/System/startup/CTrace.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"

namespace RWS::StartUp {
namespace {

void DrawSquare(float x, float y, float size, GXColor color) {
    GXBegin(GX_QUADS);
    for (const auto& [right, down] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        GXPosition3f32(x + size * (float(right) - 0.5f), y + size * (float(down) - 0.5f), 0);
        GXColor4u8(color.r, color.g, color.b, color.a);
    }
    GXEnd();
}

// A board to judge the picture by, and what the first player's remote does.
void DrawTestPicture() {
    const host::Remote& remote = host::remote(0);
    const float lines = float(host::options().lines);
    GXSetProjection(C_MTXOrtho(0, lines, 0, 640, 0, 1));
    GXSetViewport({0, 0, 640, int(lines)});
    GXSetZMode(false, GX_ALWAYS, false);
    for (int i = 0; i < 8 * 6; ++i) {
        const uint8_t shade = (i / 8 + i) % 2 ? 160 : 60;
        DrawSquare(float(i % 8 * 80 + 40), float(i / 8 * 80 + 40), 80, {shade, shade, uint8_t(i * 5), 255});
    }
    DrawSquare(320 + float(remote.stickX), 240 - float(remote.stickY), 40, {uint8_t(remote.buttons >> 4), 200, 0, 255});
    if (remote.pointing) {
        DrawSquare(320 + remote.x * 1.4f * 320, (1 + remote.y * 1.4f) * lines / 2, 16, {255, 0, 0, 255});
    }
}

}  // namespace

int Main(int argc, char** argv) {
    static bool ended = false;
    host::start(argc, argv);
    host::reportExceptions();
    std::optional<CTrace> trace;
    if (!host::options().trace.empty()) trace.emplace(host::options().trace);
    host::onRequest([](host::Request) { ended = true; });
    while (true) {
        host::RunCallbacks();
        if (ended) break;
        DrawTestPicture();
        gx::show();
        host::nextFrame(true);
    }
    host::stop();
    return 0;
}

}  // namespace RWS::StartUp
