// What it costs to keep the capsules of 40 combat skeletons on their bones, next to two matrix products for each.
#include <cstdio>
#include <deque>

#include "bench/Timing.h"
#include "game/Objects/Combat/CCombatSkeleton.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Physics/CBulletPhysics.h"

int main() {
    // 40 skeletons with 8 capsules and two bones for each capsule make the 640 products that the
    // report names.
    constexpr int kSkeletons = 40, kCapsules = 8, kRuns = 2000;
    MemHandlerOpen();
    Physics::CBulletPhysics::Create();
    {
        // Has length 1, as 0.36 and 0.64 add up to 1.
        const RwV3d axis{0.6f, 0.8f, 0};
        RwMatrix worlds[kSkeletons], bones[kSkeletons][2 * kCapsules], products[kSkeletons][2 * kCapsules];
        std::deque<Combat::CCombatSkeleton> skeletons(kSkeletons);
        for (int i = 0; i < kSkeletons; ++i) {
            RwMatrixRotate(&worlds[i], &axis, 9.0f * i + 5, rwCOMBINEREPLACE);
            for (int bone = 0; bone < 2 * kCapsules; ++bone) {
                RwMatrixRotate(&bones[i][bone], &axis, 20.0f * bone + 5, rwCOMBINEREPLACE);
                // Puts the bone one unit from the origin, along its own turned axis. Neighbouring
                // bones differ by 20 degrees, so the ends of a capsule lie about 0.35 apart and
                // none shrinks to a point.
                bones[i][bone].pos = bones[i][bone].at;
            }
            skeletons[i].StartCombatSkeleton(1, &worlds[i], nullptr);
            skeletons[i].StartWeaponCapsuleSet(kCapsules, 1);
            for (int capsule = 0; capsule < kCapsules; ++capsule) {
                // The skeletons are given the addresses of the bones and worlds. These arrays are
                // declared before the deque and so outlive it.
                skeletons[i].AddCapsule(&bones[i][2 * capsule], &bones[i][2 * capsule + 1], 0.2f, 0.1f, {}, 0);
            }
            skeletons[i].EndWeaponCapsuleSet();
            skeletons[i].EndCombatSkeleton();
            skeletons[i].SetActiveWeapon(1);
        }
        // The least to be done: each of the 16 bones of a skeleton taken into the world by one
        // product.
        const double least = BestNanoseconds(kRuns, [&] {
            for (int i = 0; i < kSkeletons; ++i) {
                for (int bone = 0; bone < 2 * kCapsules; ++bone) {
                    RwMatrixMultiply(&products[i][bone], &bones[i][bone], &worlds[i]);
                }
            }
        });
        // The same skeletons are measured twice, first at rest and then striking. Switching them
        // happens before the count and the timing, so only the updates are charged, 2000 for each
        // state.
        for (const bool striking : {false, true}) {
            for (Combat::CCombatSkeleton& skeleton : skeletons) skeleton.EnableCombatSkeleton(striking);
            const auto allocations = MemAllocationCount();
            const double updated = BestNanoseconds(kRuns, [&] {
                for (Combat::CCombatSkeleton& skeleton : skeletons) skeleton.UpdateCombatSkeleton();
            });
            std::printf("%-12s %6.1f us, %5.2f times 640 matrix products (at most 3), %llu allocations (none)\n",
                        striking ? "all strike" : "all rest", updated / 1000, updated / least,
                        MemAllocationCount() - allocations);
        }
    }
    // The skeletons have been destroyed at the end of the block above, so the physics goes only
    // after everything that was made with it.
    Physics::CBulletPhysics::Release();
}
