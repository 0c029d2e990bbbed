// One picture of a creature with its shadow and its mirror image may take at most 1.2 times as long as three bare
// renders of the same model, each copied into a texture. It allocates nothing.
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "game/UI/Screens/Creatures/CUI3DLayer.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpClump.h"

namespace {

// Until it is really there.
void Finish() {
    uint8_t pixel[3];
    gx::readPixels({0, 0, 1, 1}, pixel);
}

struct Layer : CUI3DLayer {
    using CUI3DLayer::CUI3DLayer;

    void RenderBare() {
        for (const int times : {1, 2, 2}) {
            Clear(mpCamera);
            RwCameraBeginUpdate(mpCamera);
            for (int i = 0; i < times; ++i) RpClumpRender(mpCharacterClump);
            RwCameraEndUpdate(mpCamera);
            RwGameCubeCameraTextureFlushWithCopyFormat(RwTextureGetRaster(mpTexture), GX_CTF_RGBA8);
        }
        Finish();
    }
};

}  // namespace

int main() {
    constexpr int kRuns = 300;
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_creatures";
    options.virtualTime = true;
    options.scale = 1;
    host::start(options);
    RWS::StartUp::Open();
    for (const char* stream : {"UICharacter.Drumvalk", "UICharacter.TOF"}) {
        Layer layer(stream);
        RWS::CMsg picture(RWS::iMsgRenderScene, RWS::MainLoop::GetUpdateData());
        const auto render = [&] {
            layer.HandleEvents(picture);
            Finish();
        };
        render();
        const double bare = BestNanoseconds(kRuns, [&] { layer.RenderBare(); });
        const auto allocations = MemAllocationCount();
        const double whole = BestNanoseconds(kRuns, render);
        std::printf("%s %.0f us, bare %.0f us: ratio %.2f (at most 1.2), %llu allocations (none)\n", stream,
                    whole / 1000, bare / 1000, whole / bare,
                    static_cast<unsigned long long>(MemAllocationCount() - allocations));
        layer.Cleanup();
    }
    RWS::StartUp::Close();
    host::stop();
}
