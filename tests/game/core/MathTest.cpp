/*
 * Checks blending, matrix and table functions against results worked out by hand or with the
 * standard library. Vectors are compared by the length of their difference, with a tolerance that
 * fits the method. Many cases sit where a formula would divide by zero or lose its direction:
 * empty ranges, a quarter turn about y, a target on the eye, a transition without duration.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "game/System/toolkits/math/FastMath.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/System/toolkits/math/MatrixInterpolator.h"
#include "game/System/toolkits/math/MatrixUtils.h"
#include "platform/rw/math/RwV3d.h"

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

void ExpectNear(const RwV3d& a, const RwV3d& b, float tolerance = 1e-4f) {
    EXPECT_LT(RwV3dLength(a - b), tolerance) << a.x << " " << a.y << " " << a.z;
}

}  // namespace

TEST(Math, Blends) {
    using namespace RWS::Utils;
    // Lerp doesn't stop at the ends: 15 in the range 0 to 10 is a share of 1.5, which gives 10 +
    // 1.5 * 10 = 25.
    EXPECT_EQ(Lerp(10.0f, 20.0f, 0.0f, 15.0f, 10.0f), 25);
    // A range without width gives the first value instead of dividing by zero.
    EXPECT_EQ(Lerp(10.0f, 20.0f, 1.0f, 5.0f, 1.0f), 10);
    EXPECT_EQ(Clerp(10, 20, 0, 15, 10), 20);
    // The range may run downwards: 15 lies before its start of 10, so the first value is kept.
    EXPECT_EQ(Clerp(20, 10, 10, 15, 0), 20);
    EXPECT_EQ(Bias(4, 0, 8, 0, 1), 2);
    EXPECT_EQ(Converge(1, 2, 0.25f), 1.25f);
    // The step of 5 is larger than the distance of 3, and the value stops at the target.
    EXPECT_EQ(Converge(1, -2, 5), -2);
    // Values outside the range of int are held at its limit, as a plain cast would be undefined;
    // NaN gives 0.
    EXPECT_EQ(TruncToInt(-1e20f), INT32_MIN);
    EXPECT_EQ(TruncToInt(NAN), 0);
}

TEST(Math, EulerAnglesRebuildTheRotation) {
    // With y at a quarter turn, x and z turn about the same axis and can't be told apart. The
    // whole turn is then expected in x, with z at 0.
    for (const RwV3d angles : {RwV3d{0.3f, 0.7f, -2}, {-3, -1.2f, 0.1f}, {0.5f, kPi / 2, 0}, {0.5f, -kPi / 2, 0}}) {
        RwMatrix matrix;
        const RwV3d x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
        constexpr float kDegrees = 180 / kPi;
        RwMatrixRotate(&matrix, &x, angles.x * kDegrees, rwCOMBINEREPLACE);
        // The turns are combined in the order x, y, z; any other order would give different angles
        // back.
        RwMatrixRotate(&matrix, &y, angles.y * kDegrees, rwCOMBINEPOSTCONCAT);
        RwMatrixRotate(&matrix, &z, angles.z * kDegrees, rwCOMBINEPOSTCONCAT);
        RwV3d found;
        RwMatrixGetEulerAngles(&matrix, &found);
        ExpectNear(found, angles, 2e-3f);
    }
}

TEST(Math, LookAt) {
    RwMatrix matrix;
    const RwV3d eye{1, 2, 3};
    for (const float yaw : {0.5f, 2.5f, -2.5f}) {
        const RwV3d target = eye + RwV3d{std::sin(yaw), 0.2f, std::cos(yaw)} * 7;
        RWS::Utils::CreateLookAtMatrix(&matrix, &eye, &target);
        EXPECT_NEAR(RwV3dDotProduct(matrix.at, RwV3dNormalize(target - eye)), 1, 1e-6f);
        ExpectNear(RwV3dCrossProduct(matrix.up, matrix.at), matrix.right);
        // Right stays level, so the view never rolls.
        EXPECT_EQ(matrix.right.y, 0);
        EXPECT_GT(matrix.up.y, 0);
        // The matrix holds the rotation alone; the eye's position, with an x of 1, isn't put in.
        EXPECT_EQ(matrix.pos.x, 0);
        // A view backwards is a half turn about z, which is given as -pi.
        RwV3d angles;
        RwMatrixGetEulerAngles(&matrix, &angles);
        EXPECT_NEAR(angles.z, std::fabs(yaw) > kPi / 2 ? -kPi : 0, 1e-5f);
    }
    const RwV3d above{1, 9, 3};
    RWS::Utils::CreateLookAtMatrix(&matrix, &eye, &above);
    ExpectNear(matrix.at, {0, -1, 0});
    // With the target on the eye there is no direction to normalise, and the view falls back to
    // +z.
    RWS::Utils::CreateLookAtMatrix(&matrix, &eye, &eye);
    ExpectNear(matrix.at, {0, 0, 1});
}

TEST(Math, Reflection) {
    RwMatrix matrix;
    matrix.pos = {1, 5, 2};
    const RwPlane water{{0, 1, 0}, 3};
    // Source and result are the same matrix, so nothing may be overwritten before it has been
    // used. The height 5 mirrored at 3 becomes 2 * 3 - 5 = 1.
    RwMatrixReflect(&matrix, &matrix, &water);
    ExpectNear(matrix.pos, {1, 1, 2});
    ExpectNear(matrix.up, {0, -1, 0});
    ExpectNear(matrix.right, {1, 0, 0});
}

TEST(Math, MatrixInterpolator) {
    RwMatrix from, to;
    const RwV3d y{0, 1, 0};
    RwMatrixRotate(&to, &y, 90, rwCOMBINEREPLACE);
    from.pos = {1, 0, 0};
    to.pos = {3, 0, 0};
    RWS::Utils::MatrixInterpolator interpolator;
    interpolator.SetupTransition(2, &from, &to);
    ExpectNear(interpolator.GetCurrentMatrix()->pos, {1, 0, 0});
    interpolator.Update(1);
    EXPECT_EQ(interpolator.GetCompletion(), 0.5f);
    ExpectNear(interpolator.GetCurrentMatrix()->pos, {2, 0, 0});
    // Half of the quarter turn is 45 degrees, at full length. Blending the two axes directly would
    // give 0.5 and 0.5, which is too short.
    ExpectNear(interpolator.GetCurrentMatrix()->at, {std::sqrt(0.5f), 0, std::sqrt(0.5f)});
    // Six seconds of two have passed now, and completion is held at 1.
    interpolator.Update(5);
    EXPECT_EQ(interpolator.GetCompletion(), 1);
    ExpectNear(interpolator.GetCurrentMatrix()->at, to.at);
    // Without a duration the transition is complete at once.
    interpolator.SetupTransition(0, &from, &to);
    EXPECT_EQ(interpolator.GetCompletion(), 1);
}

TEST(Math, Tables) {
    for (float angle = -10; angle < 10; angle += 0.37f) {
        float sine, cosine;
        FastMath::TableSinCos(angle, &sine, &cosine);
        EXPECT_NEAR(FastMath::TableSin(angle), std::sin(angle), 0.025f);
        EXPECT_NEAR(cosine, std::cos(angle), 0.025f);
        // TableSinCos gives the sine of the angle's absolute value, unlike TableSin: for -1 it is
        // about 0.84, not -0.84.
        EXPECT_NEAR(sine, std::sin(std::fabs(angle)), 0.025f);
    }
    float sum = 0;
    for (int i = 0; i < 256; ++i) sum += FastMath::TableFRand();
    EXPECT_NEAR(sum / 256, 0.49f, 0.03f);

    // The samples repeat every 64 in both directions, so -64 and +128 lead to the same place.
    EXPECT_FLOAT_EQ(FastMath::SampleGausian(3.25f, 7.5f), FastMath::SampleGausian(3.25f - 64, 7.5f + 128));
    // Just below a whole number the sample must be close to that of the next one, also across the
    // edge from 63 to 0.
    EXPECT_NEAR(FastMath::SampleGausian(4.9999f, 63.9999f), FastMath::SampleGausian(5, 0), 1e-3f);
}
