#include "game/Objects/Physics/CArcMover.h"

#include <gtest/gtest.h>

using Physics::CArcMover;

static void ExpectAt(const CArcMover& mover, const NVec3& place) {
    const RwV3d& pos = mover.GetTransform().pos;
    EXPECT_NEAR(pos.x, place.x, 1e-4f);
    EXPECT_NEAR(pos.y, place.y, 1e-4f);
    EXPECT_NEAR(pos.z, place.z, 1e-4f);
}

TEST(ArcMover, FliesAlongAParabola) {
    CArcMover mover;
    mover.Setup({0, 0, 0}, {10, 4, -2}, 2, 10, {0, 1, 0}, 1);
    ExpectAt(mover, {0, 0, 0});
    for (int i = 0; i < 4; ++i) mover.Update(0.125f);
    ExpectAt(mover, {2.5f, 4.75f, -0.5f});                // y = 12 t - 5 t^2
    EXPECT_NEAR(mover.GetTransform().right.x, 0, 1e-5f);  // a quarter turn
    EXPECT_NEAR(mover.GetTransform().right.z, -1, 1e-5f);
    mover.Update(1);
    ExpectAt(mover, {7.5f, 6.75f, -1.5f});
    mover.Update(1);
    ExpectAt(mover, {10, 4, -2});
    EXPECT_EQ(mover.GetTransform().right.x, 1);
    mover.Update(1);
    ExpectAt(mover, {10, 4, -2});
}

TEST(ArcMover, MayStay) {
    CArcMover mover;
    mover.Setup({0, 0, 0}, {1, 2, 3}, 0, 10);
    ExpectAt(mover, {1, 2, 3});
    mover.SetupNoMove({4, 5, 6}, 2);
    for (int i = 0; i < 3; ++i) {
        ExpectAt(mover, {4, 5, 6});
        mover.Update(1);
    }
}
