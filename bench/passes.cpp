// Collecting 800 atomics that lie in 4 sectors each may take at most 6 times as long as 800 bare tests of a sphere
// against the frustum. Drawing a scene again, figures with bones in it, builds no shader and allocates nothing.
#include <cstdio>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Memory.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/draw/RwDevice.h"
#include "tests/Scene.h"

namespace {

struct Crowd : Scene {
    // They stand around the corner where four floors meet.
    explicit Crowd(int count) {
        RwTexture* checks = MakeTexture(8, [](int x, int y) {
            return RwRGBA{200, RwUInt8((x + y) % 2 * 90), 60, 255};
        });
        // The squares reach 10 to each side, so centres at x = -10 and 10 and at depths 10 and 30
        // make them meet at x = 0, depth 20.
        const RwV3d x{10, 0, 0}, z{0, 0, -10};
        for (const auto& [side, depth] : {std::pair{-10, 10}, {10, 10}, {-10, 30}, {10, 30}}) {
            RpMesh floor;
            AddSquare(floor, {RwReal(side), -3, RwReal(depth)}, x, z);
            // Each floor's material takes a reference of its own; the box's material below gets
            // the first one, so none is left over.
            AddSector(floor, MakeMaterial({255, 255, 255, 255}, RwTextureAddRef(checks)));
        }
        RpGeometry* box = MakeGeometry(BoxMesh(2), MakeMaterial({255, 255, 255, 255}, checks));
        for (int i = 0; i < count; ++i) {
            // 20 in a row, 40 rows: the last, 799, stands at x = 19 * 0.05 = 0.95 and depth 20 +
            // 39 * 0.02 = 20.78. Even there a box of size 2 still reaches over the corner.
            Place(RpGeometryAddRef(box), FrameAt({RwReal(i % 20) * 0.05f, -2, 20 + RwReal(i / 20) * 0.02f}, RwReal(i)));
        }
        RpGeometryDestroy(box);
        Shine(rpLIGHTAMBIENT, {0.3f, 0.3f, 0.3f, 1});
        Shine(rpLIGHTDIRECTIONAL, {0.7f, 0.7f, 0.7f, 1}, FrameAt({0, 0, 0}, 30, 40));
    }

    void Frame(RwUInt32 flags, RwUInt32 passes) {
        RwCameraBeginUpdate(camera);
        // The world's render collects the atomics that the passes then draw, so it must come
        // first. With passes 0 the frame is left with collecting.
        RwBravelWorldRender(world, flags);
        RwBravelAtomicRenderPass(passes, 0);
        RwCameraEndUpdate(camera);
    }
};

void MeasureCollecting() {
    Crowd crowd(800);
    // One frame in advance, so that the sector lists are filled when they are counted.
    crowd.Frame(rwBRAVELCOLLECT, 0);
    size_t sectors = 0;
    for (const RpAtomic* atomic : crowd.world->atomics) sectors += atomic->sectors.size();

    int inside = 0;
    const double tests = BestNanoseconds(500, [&] {
        for (const RpAtomic* atomic : crowd.world->atomics) {
            // Spheres that are cut by the frustum count too. The sum goes over 500 runs, hence
            // inside / 500 below: 400,000 hits are 800 atomics. Printing it also keeps the tests
            // from being optimised away.
            inside += RwCameraFrustumTestSphere(crowd.camera, &atomic->worldBoundingSphere) != rwSPHEREOUTSIDE;
        }
    });
    const double collecting = BestNanoseconds(500, [&] { crowd.Frame(rwBRAVELCOLLECT, 0); });
    std::printf("%u atomics in %.1f sectors each: %.1f us, bare tests of %d: %.1f us, ratio %.1f (at most 6)\n",
                RwBravelAtomics_UsedCurrent, double(sectors) / 800, collecting / 1000, inside / 500, tests / 1000,
                collecting / tests);
}

// Every tenth box hangs on a bone.
void AddBones(const Crowd& crowd, RpHAnimHierarchy* bone) {
    RpGeometry* box = crowd.world->atomics[0]->geometry;
    RpSkin skin;
    skin.skinToBone.resize(1);
    skin.boneIndices.resize(box->mesh.vertices.size());
    // The indices are zeros from resize, so each vertex hangs on bone 0 with its full weight. The
    // boxes share one geometry and hence this skin.
    skin.boneWeights.assign(box->mesh.vertices.size(), {1, 0, 0, 0});
    RpSkinGeometrySetSkin(box, std::move(skin));
    for (size_t i = 0; i < crowd.world->atomics.size(); i += 10) {
        RpSkinAtomicSetHAnimHierarchy(crowd.world->atomics[i], bone);
    }
}

void MeasureDrawing() {
    Crowd crowd(200);
    const RwInt32 flags = 0, id = 0;
    RpHAnimHierarchy* bone = RpHAnimHierarchyCreate(1, &flags, &id, 0);
    bone->matrixArray->pos = {0, 0, 20};
    AddBones(crowd, bone);
    const auto draw = [&] { crowd.Frame(rwBRAVELCOLLECT, 0xFF); };
    // The first picture builds the shaders; the second lets buffers that grow on first use reach
    // their size before allocations are counted. A shader built in the second would still show up.
    draw();
    const int shaders = gx::shadersBuilt();
    draw();
    const auto allocations = MemAllocationCount();
    const double frame = BestNanoseconds(60, draw);
    std::printf(
        "200 boxes: %.0f us a picture to prepare; %d shaders, %d more afterwards (none), allocations %llu (none)\n",
        frame / 1000, shaders, gx::shadersBuilt() - shaders, MemAllocationCount() - allocations);
    RpHAnimHierarchyDestroy(bone);
}

}  // namespace

int main() {
    RpSkinPluginAttach();
    // Runs without graphics, as it asks for no pass; drawing has to wait for RwStartGraphics.
    MeasureCollecting();
    host::Options options;
    options.virtualTime = true;
    options.nand = "/tmp";
    host::start(options);
    RwStartGraphics();
    MeasureDrawing();
}
