/*
 * Checks the curve that a spline draws for a parameter running from 0 to 1: it must meet its
 * points at equal steps, stay straight where they lie in a line and come back to the first when
 * closed. Each test creates a spline from an array, samples positions or directions and destroys
 * it again.
 */
#include "platform/rw/math/RpSpline.h"

#include <gtest/gtest.h>

static RwV3d At(const RpSpline* spline, RwReal t) {
    RwV3d position;
    RpSplineFindPosition(spline, rpSPLINEPATHSMOOTH, t, &position, nullptr);
    return position;
}

TEST(RpSpline, GoesThroughItsPointsAtEqualSteps) {
    const RwV3d arc[] = {{0, 0, 0}, {1, 4, 0}, {2, 8, 0}, {3, 4, 0}, {4, 0, 0}};
    RpSpline* spline = RpSplineCreate(5, rpSPLINETYPEOPENLOOPBSPLINE, arc);
    // Five points make four stretches, so point i lies at i / 4: the third, (2, 8, 0), at 0.5.
    for (int i = 0; i < 5; ++i) {
        EXPECT_NEAR(At(spline, i * 0.25f).x, arc[i].x, 1e-5f);
        EXPECT_NEAR(At(spline, i * 0.25f).y, arc[i].y, 1e-5f);
    }
    // Outside 0 to 1 the ends hold.
    EXPECT_EQ(At(spline, -1).x, 0);
    EXPECT_EQ(At(spline, 2).x, 4);
    // No corner at a point: the curve arrives as it leaves.
    RwV3d before, behind;
    RpSplineFindPosition(spline, rpSPLINEPATHSMOOTH, 0.49999f, nullptr, &before);
    RpSplineFindPosition(spline, rpSPLINEPATHSMOOTH, 0.50001f, nullptr, &behind);
    EXPECT_NEAR(before.x, 1, 1e-3f);
    EXPECT_NEAR(before.y, behind.y, 1e-2f);
    RpSplineDestroy(spline);
}

TEST(RpSpline, IsAStraightLineBetweenPointsOnALine) {
    const RwV3d line[] = {{0, 0, 0}, {0, 0, 2}, {0, 0, 4}};
    RpSpline* spline = RpSplineCreate(3, rpSPLINETYPEOPENLOOPBSPLINE, line);
    for (const RwReal t : {0.1f, 0.3f, 0.7f}) {
        EXPECT_NEAR(At(spline, t).z, 4 * t, 1e-5f);
    }
    RpSplineDestroy(spline);
    EXPECT_EQ(RpSplineCreate(1, rpSPLINETYPEOPENLOOPBSPLINE, line), nullptr);
}

TEST(RpSpline, ClosedOnesComeBack) {
    const RwV3d square[] = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    RpSpline* spline = RpSplineCreate(4, rpSPLINETYPECLOSEDLOOPBSPLINE, square);
    EXPECT_NEAR(At(spline, 0.75f).y, 1, 1e-5f);
    // Halfway through the last of four stretches, from y = 1 back to 0.
    EXPECT_NEAR(At(spline, 0.875f).y, 0.5f, 1e-5f);
    EXPECT_NEAR(At(spline, 1).y, 0, 1e-5f);
    RpSplineDestroy(spline);
}
