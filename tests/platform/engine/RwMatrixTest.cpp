/*
 * Checks matrices, quaternions and the interpolation between two matrices by sending points
 * through them or comparing their axes. Points are row vectors in effect: in a product the left
 * factor acts first, which also decides what the combine modes mean. The quaternion and slerp
 * tests use matrices made by RwMatrixRotate as their reference, so the tests of turning about an
 * axis carry the later ones.
 */
#include "platform/rw/math/RwMatrix.h"

#include <gtest/gtest.h>

#include "platform/rw/math/RtSlerp.h"
#include "platform/rw/math/RwV3d.h"

// Compares by the length of the difference, so the three coordinates share one tolerance; the
// values are printed because a bare length would not tell which one is off.
static void ExpectNear(const RwV3d& value, const RwV3d& expected) {
    EXPECT_LT(RwV3dLength(value - expected), 1e-5f)
        << "(" << value.x << ", " << value.y << ", " << value.z << ") instead of (" << expected.x << ", " << expected.y
        << ", " << expected.z << ")";
}

// point is a copy, so it can serve as both source and target without touching the caller's.
static RwV3d Through(const RwMatrix& matrix, RwV3d point) {
    RwV3dTransformPoint(&point, &point, &matrix);
    return point;
}

static RwMatrix Turned(const RwV3d& axis, RwReal degrees) {
    RwMatrix matrix;
    RwMatrixRotate(&matrix, &axis, degrees, rwCOMBINEREPLACE);
    return matrix;
}

TEST(RwMatrix, PointsGoThroughTheFirstFactorFirst) {
    RwMatrix doubled, moved, both;
    const RwV3d two{2, 2, 2}, step{1, 0, 0}, point{1, 2, 3};
    RwMatrixScale(&doubled, &two, rwCOMBINEREPLACE);
    RwMatrixTranslate(&moved, &step, rwCOMBINEREPLACE);
    // The scale comes first: (1, 2, 3) becomes (2, 4, 6), and the step then makes it (3, 4, 6).
    RwMatrixMultiply(&both, &doubled, &moved);
    ExpectNear(Through(both, point), {3, 4, 6});
    // Now the step comes first: (2, 2, 3), doubled to (4, 4, 6). The target is also the left
    // factor, so its old values must be read before they are overwritten.
    RwMatrixMultiply(&moved, &moved, &doubled);  // into one of its factors
    ExpectNear(Through(moved, point), {4, 4, 6});
}

TEST(RwMatrix, NewTransformationsJoinBeforeOrBehindTheOldOne) {
    const RwV3d step{1, 0, 0}, y{0, 1, 0};
    // A quarter turn about y takes x to -z.
    RwMatrix before = Turned(y, 90), behind = before;
    // The step is taken before the turn and so is turned with everything else, from (1, 0, 0) to
    // (0, 0, -1). Behind the turn, as below, it stays as given.
    RwMatrixTranslate(&before, &step, rwCOMBINEPRECONCAT);
    RwMatrixTranslate(&behind, &step, rwCOMBINEPOSTCONCAT);
    ExpectNear(before.pos, {0, 0, -1});
    ExpectNear(behind.pos, {1, 0, 0});
}

TEST(RwMatrix, TurnsRightHandedAboutEachAxis) {
    ExpectNear(Through(Turned({1, 0, 0}, 90), {0, 1, 0}), {0, 0, 1});
    ExpectNear(Through(Turned({0, 1, 0}, 90), {0, 0, 1}), {1, 0, 0});
    // The axis need not have length 1; a length of 5 must not change the angle or scale the
    // result.
    ExpectNear(Through(Turned({0, 0, 5}, 90), {1, 0, 0}), {0, 1, 0});
    // A third of a turn about the diagonal moves x to y, y to z and z to x.
    ExpectNear(Through(Turned({1, 1, 1}, 120), {1, 0, 0}), {0, 1, 0});
}

TEST(RwMatrix, TheInverseLeadsBackAndOfAFlatMatrixIsTheIdentity) {
    RwMatrix matrix = Turned({1, 2, 3}, 40), inverse;
    const RwV3d scale{2, 3, 0.5f}, step{4, 5, 6}, point{7, 8, 9};
    RwMatrixScale(&matrix, &scale, rwCOMBINEPOSTCONCAT);
    RwMatrixTranslate(&matrix, &step, rwCOMBINEPOSTCONCAT);
    RwMatrixInvert(&inverse, &matrix);
    ExpectNear(Through(inverse, Through(matrix, point)), point);

    // Scaling y by 0 loses that coordinate, so nothing can lead back. The inverse then becomes the
    // identity, which returns the point unchanged, even when source and target are one matrix.
    const RwV3d flat{1, 0, 1};
    RwMatrixScale(&matrix, &flat, rwCOMBINEPOSTCONCAT);
    RwMatrixInvert(&matrix, &matrix);
    ExpectNear(Through(matrix, point), point);
}

TEST(RwMatrix, OptimizingOnlyDerivesTheFlags) {
    const RwV3d scale{2, 1, 1};
    RwMatrix matrix;
    // A new matrix already is the identity, and the flags are worked out from its values.
    RwMatrixOptimize(&matrix);
    EXPECT_EQ(matrix.flags, rwMATRIXINTERNALIDENTITY | rwMATRIXTYPEORTHONORMAL);
    RwMatrixScale(&matrix, &scale, rwCOMBINEPOSTCONCAT);
    RwMatrixOptimize(&matrix);
    EXPECT_EQ(matrix.flags & rwMATRIXTYPEORTHONORMAL, 2u);  // right angles, but not of length 1
    // Optimizing leaves the stretched axis at length 2; only the call below changes the values.
    ExpectNear(matrix.right, {2, 0, 0});
    RwMatrixOrthoNormalize(&matrix, &matrix);
    ExpectNear(matrix.right, {1, 0, 0});
    EXPECT_EQ(matrix.flags & rwMATRIXTYPEORTHONORMAL, RwUInt32{rwMATRIXTYPEORTHONORMAL});
}

TEST(RwMatrix, OrthonormalMatricesKeepWhereTheyLook) {
    RwMatrix matrix;
    // This at has length 3 times the root of 2. It already is at a right angle to right, so it
    // only has to be shortened.
    matrix.at = {0, 3, 3};
    RwMatrixOrthoNormalize(&matrix, &matrix);
    ExpectNear(matrix.at, {0, std::sqrt(0.5f), std::sqrt(0.5f)});
    ExpectNear(matrix.right, {1, 0, 0});
    ExpectNear(matrix.up, RwV3dCrossProduct(matrix.at, matrix.right));
    // With at and up along one line no third axis follows from them. The rotation falls back to
    // looking along z, but the position must survive.
    matrix.at = matrix.up;  // no space left between them
    matrix.pos = {1, 2, 3};
    RwMatrixOrthoNormalize(&matrix, &matrix);
    ExpectNear(matrix.at, {0, 0, 1});
    ExpectNear(matrix.pos, {1, 2, 3});
}

TEST(RtQuat, SaysTheSameAsTheMatrix) {
    // At 180 degrees w, the cosine of half the angle, is 0, so a conversion from a matrix cannot
    // divide by it; 179 lies just beside that case and 270 beyond half a turn.
    for (const RwReal degrees : {0.0f, 30.0f, 179.0f, 180.0f, 270.0f}) {
        for (const RwV3d& axis : {RwV3d{1, 0, 0}, RwV3d{0, 1, 0}, RwV3d{0, 0, 1}, RwV3d{-0.6f, 0, 0.8f}}) {
            const RwMatrix matrix = Turned(axis, degrees);
            RtQuat quat, fromMatrix;
            RtQuatRotate(&quat, &axis, degrees, rwCOMBINEREPLACE);
            RtQuatConvertFromMatrix(&fromMatrix, &matrix);
            for (const RtQuat& each : {quat, fromMatrix}) {
                RwMatrix back;
                RtQuatUnitConvertToMatrix(&each, &back);
                ExpectNear(back.right, matrix.right);
                ExpectNear(back.up, matrix.up);
                ExpectNear(back.at, matrix.at);
            }
            RwV3d foundAxis;
            RwReal foundDegrees;
            RtQuatQueryRotate(&quat, &foundAxis, &foundDegrees);
            // 270 degrees must come back as such about the same axis, not as 90 about the opposite
            // one.
            EXPECT_NEAR(foundDegrees, degrees, 0.01f);
            // Without a turn there is no particular axis to find.
            if (degrees > 0) {
                ExpectNear(foundAxis, axis);
            }
        }
    }
}

TEST(RtQuat, CombinesLikeMatrices) {
    const RwV3d x{1, 0, 0}, y{0, 1, 0};
    // Turns about x and y give different results in different orders, so a quaternion that mixed
    // up the two modes would be noticed.
    for (const RwOpCombineType combine : {rwCOMBINEPRECONCAT, rwCOMBINEPOSTCONCAT}) {
        RwMatrix matrix = Turned(x, 50), fromQuat;
        RwMatrixRotate(&matrix, &y, 70, combine);
        RtQuat quat;
        RtQuatRotate(&quat, &x, 50, rwCOMBINEREPLACE);
        RtQuatRotate(&quat, &y, 70, combine);
        RtQuatUnitConvertToMatrix(&quat, &fromQuat);
        ExpectNear(fromQuat.right, matrix.right);
        ExpectNear(fromQuat.at, matrix.at);
    }
}

TEST(RtSlerp, TurnsAtConstantSpeedTheShorterWay) {
    const RwV3d y{0, 1, 0};
    // 350 degrees is the same as -10, so the shorter way to 50 is 60 degrees through 0, not 300
    // back. A quarter of the way lies at -10 + 15 = 5 degrees.
    RwMatrix start = Turned(y, 350), end = Turned(y, 50), between;
    end.pos = {0, 4, 0};
    RtSlerp slerp;
    RtSlerpInitialize(&slerp, &start, &end);
    for (const RwReal t : {0.0f, 0.25f, 0.5f, 1.0f}) {
        RtSlerpGetMatrix(&slerp, &between, t);
        ExpectNear(between.at, Turned(y, -10 + 60 * t).at);
        ExpectNear(between.pos, {0, 4 * t, 0});
    }
    // Equal ends leave an angle of 0, whose sine the usual slerp formula would divide by; the
    // start has to come out.
    RtSlerpInitialize(&slerp, &start, &start);
    RtSlerpGetMatrix(&slerp, &between, 0.3f);
    ExpectNear(between.at, start.at);
}

TEST(RwMatrix, AFlatOneHasNoInverseAndNoRotation) {
    RwMatrix matrix, inverse;
    RtQuat quat;
    EXPECT_TRUE(RwMatrixInvert(&inverse, &matrix) && RtQuatConvertFromMatrix(&quat, &matrix));
    // An up of length 0 flattens the identity, and both calls must now report failure by what they
    // return.
    matrix.up = {0, 0, 0};
    EXPECT_FALSE(RwMatrixInvert(&inverse, &matrix));
    EXPECT_FALSE(RtQuatConvertFromMatrix(&quat, &matrix));
}
