// What shadows and grass cost in "EnForest11", each against the least that the same work could cost.
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/Objects/Effects/Grass/CGrassClumpManager.h"
#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/Graphics/cTevCBHandle.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwCamera.h"

namespace {

// Asked for anew at each use, so nothing here keeps a pointer to the record across frames.
const RWS::MainLoop::sUpdateData& Record() { return *RWS::MainLoop::GetUpdateData(); }

// Until the driver has finished it.
double TimeDrawing(const auto& draw) {
    // Drawing commands may return before the work is done. Reading one pixel back makes the driver
    // finish, so its share falls within the measured time.
    return BestNanoseconds(60, [&] {
        draw();
        uint8_t pixel[3];
        gx::readPixels({0, 0, 1, 1}, pixel);
    });
}

// Times a drawing step between the zone's own start and end of rendering, which count in both
// sides of a comparison.
double TimeInZone(const auto& draw) {
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    return TimeDrawing([&] {
        const RwRGBA black{0, 0, 0, 0};
        // Without clearing depth, the second run would meet the surfaces of the first and could
        // skip work that the first had to do.
        RwCameraClear(Record().Camera, &black, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        zone->RenderStart(Record());
        draw(*zone);
        zone->RenderEnd(Record());
    });
}

// Both times come in nanoseconds: 2,600,000 against 2,000,000 prints 2.60 ms against 2.00 ms,
// ratio 1.30. A goal that is missed is only printed; nothing stops.
void Report(const char* what, double measured, double against, double goal) {
    std::printf("%s: %.2f ms against %.2f ms, ratio %.2f (at most %.1f)\n", what, measured / 1e6, against / 1e6,
                measured / against, goal);
}

// The full cost of making the maps and of receiving shadows is taken first, before anything is
// switched off for the cheaper counterparts.
void MeasureShadows() {
    const auto maps = [] { CDirectionalLight::Poll(Record()); };
    const auto opaques = [](CZone& zone) { zone.RenderOpaques(Record()); };
    const double ramped = TimeDrawing(maps), receiving = TimeInZone(opaques);
    {
        // Takes the ramp's stage off again.
        RenderState::cTevCBHandle plain(2);
        // The decrement comes before the return, so the callback hands back the lowered count: 3
        // stages become 2. It holds only while the handle lives, which is why the comparison is
        // measured inside this block.
        plain.SetCallBacks(nullptr, nullptr, [](StTevSetupData* data) { return --data->Count_Tevs; });
        Report("both shadow maps", ramped, TimeDrawing(maps), 1.3);
    }
    // A static switch that the whole program shares. It has to be set back afterwards, because the
    // grass is measured in the same zone later.
    CDirectionalLight::s_Config_ShadowEnable = false;
    Report("receiving shadows", receiving, TimeInZone(opaques), 1.5);
    CDirectionalLight::s_Config_ShadowEnable = true;
}

void MeasureGrass(CGrassClumpManager& grass) {
    // Walks from z = -16 to 3 in steps of 0.05, about 380 updates, so that the grass follows the
    // player as in the game instead of meeting one great leap.
    NVec3 player{0, 0, -16};
    while (player.z < 3) grass.Update(player += {0, 0, 0.05f}, 0);
    std::vector<RwIm3DVertex> all;
    std::vector<NVec3> places;
    // Copies the vertices of all clumps into one list and notes where each clump stands. The list
    // serves the drawing comparison, the places serve the one of the ticks.
    grass.GetPatch().ForEachClump(0, [&](const S_GrassClump& clump, GrassPatch::Vertices vertices, int) {
        all.insert(all.end(), vertices.begin(), vertices.end());
        places.push_back(clump.pos);
    });
    std::printf("%zu tufts\n", places.size());
    RwRaster* picture = RwTextureGetRaster(grass.FindTexture("Tuft", false));
    // The least that the tufts could cost: the same triangles with one texture and one blending,
    // handed over in a single call.
    const double atOnce = TimeInZone([&](CZone&) {
        const Immediate3D::BlendingScope blending(rwBLENDSRCALPHA, rwBLENDINVSRCALPHA, picture);
        Immediate3D::Draw(rwPRIMTYPETRILIST, all);
    });
    Report("drawing them", TimeInZone([&](CZone&) { grass.Render(); }), atOnce, 1.3);

    // Ten ticks forth and ten back.
    const auto walk = [&](const auto& tick) {
        // Ten steps of 0.17 lead 1.7 forward and ten lead back, so but for rounding each run
        // starts where the last one did and covers the same ground.
        return BestNanoseconds(100, [&] {
            for (int i = 0; i < 20; ++i) tick(player += {0, 0, i < 10 ? 0.17f : -0.17f});
        });
    };
    // Volatile, so that the compiler can't drop the distances, whose values nobody reads.
    volatile float sum = 0;
    // Stands for the least work of a tick: one distance to each tuft, and 32 points put on the
    // ground, from x = -8 to 7.5 in steps of 0.5.
    const double bare = walk([&](const NVec3& place) {
        for (const NVec3& tuft : places) sum = tuft.SquareDistance(place);
        for (float x = -8; x < 8; x += 0.5f) SnapToGround(place + NVec3(x, 0, 8.5f), 10, 5);
    });
    Report("twenty ticks of grass", walk([&](const NVec3& place) { grass.Update(place, 0); }), bare, 2);
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_scenery";
    options.virtualTime = true;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("EnForest11");
    for (int frame = 0; frame < 60; ++frame) RWS::StartUp::Frame();
    MeasureShadows();
    MeasureGrass(*CGrassClumpManager::Instance());
    RWS::StartUp::Close();
    host::stop();
}
