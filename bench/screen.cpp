// What the passes over the picture cost, each against one blended quad that covers the screen.
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/Objects/Effects/Water/cDistortObject.h"
#include "game/Objects/Effects/Water/cPlaneWater.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "game/System/Graphics/FullScreenEffects/ScreenPass.h"
#include "game/System/Graphics/FullScreenEffects/cRVLMotionBlur.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwCamera.h"

namespace {

// Size of the covered picture; the quad and the effects are all given the same one, so their times
// can be compared.
constexpr int kWidth = 640, kHeight = 480;

// Reading a pixel waits until all is drawn.
template <class Draw>
double Milliseconds(const Draw& draw) {
    return 1e-6 * BestNanoseconds(100, [&] {
               uint8_t pixel[3];
               draw();
               gx::readPixels({0, 0, 1, 1}, pixel);
           });
}

// Leaves the camera's update open, since the passes are drawn within it. Each call needs an End
// with the returned camera, before the next zone is begun.
RwCamera* BeginIn(const char* zone) {
    RWS::StartUp::Open();
    RWS::StartUp::BootZone(zone);
    for (int frame = 0; frame < 40; ++frame) RWS::StartUp::Frame();
    std::printf("a frame of %s: %.1f ms (at most 33)\n", zone, Milliseconds(RWS::StartUp::Frame));
    // Begun only after the frames above, which do their own drawing.
    return RwCameraBeginUpdate(RWS::MainLoop::GetUpdateData()->Camera);
}

void End(RwCamera* camera) {
    RwCameraEndUpdate(camera);
    RWS::StartUp::Close();
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_screen";
    options.virtualTime = true;
    host::start(options);

    RwCamera* camera = BeginIn("EnForest12");
    gx::Texture picture(GX_TF_RGBA8, kWidth / 2, kHeight / 2);
    // Takes the picture once, outside the measurement, so that the quad's time holds only its
    // drawing.
    gx::copy({0, 0, kWidth, kHeight}, picture, true);
    // The unit of all the ratios below: one textured quad over the whole screen, with alpha 128 of
    // 255, so that the blending has to read what lies beneath.
    const double quad = Milliseconds([&] {
        const ScreenPass pass(kWidth, kHeight);
        pass.Draw(pass.Whole(), &picture, {255, 255, 255, 128}, ScreenPass::kBlend);
    });
    // With a quad of 0.5 ms, a pass of 2 ms counts as 4.0 quads. The goals are in quads so that
    // they hold for fast and slow drivers alike.
    const auto report = [&](const char* what, int goal, const auto& draw) {
        const double time = Milliseconds(draw);
        std::printf("%s: %.2f ms, %.1f quads (at most %d)\n", what, time, time / quad, goal);
    };
    // The reflection is prepared within the timed part, so each run pays for it and not just the
    // first.
    report("water with its copies", 6, [] {
        CBloom::PrepareReflection();
        cPlaneWater::Render(CZoneManager::GetInstance()->GetActiveZone(), false, 0, 0, 0, 0);
    });
    {
        // The block ends the life of both effects before the camera's update ends and the game
        // closes.
        CBloom bloom(kWidth, kHeight);
        cRVLMotionBlur motionBlur(kWidth, kHeight);
        report("bloom", 5, [&] { bloom.Render(camera, 0); });
        report("motion blur", 3, [&] { motionBlur.Render(1, 1 / 30.0f); });
        report("screen blur", 4, [&] { bloom.RenderBlur(camera, 1); });
    }
    End(camera);

    // The host keeps running; only the game was closed by End and is opened again with another
    // zone.
    camera = BeginIn("TestEffects");
    cDistortObject::UpdateTable(true, 1);
    RWS::SendMsg("effects.cue");
    cDistortObject::UpdateTable(true, 0.5f);
    RWS::MainLoop::GetUpdateData()->Running = 0;
    report("a ripple", 3, [] {
        // Marked before each drawing, so that no run gets by with what an earlier one left.
        CBloom::SetRefractionDirty();
        cDistortObject::RenderEffects();
    });
    End(camera);
    host::stop();
}
