// Sorting 2000 transparent atomics that wait in the right order already may take at most 1.5 times as long as sorting
// them shuffled, and allocates nothing.
#include <algorithm>
#include <cstdio>
#include <random>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/startup/StartUp.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "tests/Scene.h"

// Places all atomics along one line and then times the same pass twice, first with the list as it
// was built and then with it shuffled. The scene, the camera and the pass are the same both times,
// so the ratio shows what the order of submission alone changes.
int main() {
    RWS::StartUp::AttachPlugins();
    Scene scene;
    std::vector<RpAtomic*> atomics;
    RpGeometry* box = Scene::MakeGeometry(Scene::BoxMesh(1), Scene::MakeMaterial({255, 255, 255, 128}));
    for (int i = 0; i < 2000; ++i) {
        // z falls from 2000 for the first atomic to 1 for the last. A reference to the box is
        // added for each, and the one that came from making it is given back after the loop.
        atomics.push_back(scene.Place(RpGeometryAddRef(box), Scene::FrameAt({0, 0, 2000.f - RwReal(i)})));
        BravelT1SetCRenderCB(atomics.back(), nullptr);  // waits, and draws nothing
    }
    RpGeometryDestroy(box);
    RwCameraBeginUpdate(scene.camera);
    const auto pass = [&] {
        for (RpAtomic* atomic : atomics) RpAtomicRender(atomic);
        BravelT1RenderAlphaPass(true);
    };
    // One pass ahead of the count, so that what is set up the first time is neither timed nor
    // counted.
    pass();
    const auto allocations = MemAllocationCount();
    const double ordered = BestNanoseconds(300, pass);
    // The fixed seed gives the same shuffle each time the program runs. Shuffling swaps in place,
    // so it adds nothing to the allocation count around it.
    std::shuffle(atomics.begin(), atomics.end(), std::mt19937(1));
    const double shuffled = BestNanoseconds(300, pass);
    std::printf("2000 in order: %.0f us, shuffled: %.0f us, ratio %.2f (at most 1.5); %u allocations (0)\n",
                ordered / 1000, shuffled / 1000, ordered / shuffled, unsigned(MemAllocationCount() - allocations));
    RwCameraEndUpdate(scene.camera);
}
