#include "game/System/Graphics/RenderState.h"
#include "platform/rw/draw/RwIm2D.h"
#include "tests/platform/SceneFixture.h"

using namespace RenderState;

namespace {

struct BlendModesTest : SceneFixture {
    static void Square(RwReal x, RwUInt8 alpha) {
        const auto corner = [&](RwReal right, RwReal down) {
            return RwIm2DVertex{x + right, down, RwIm2DGetNearScreenZ(), 60, 40, 20, alpha, 0, 0};
        };
        const RwIm2DVertex square[] = {corner(0, 0), corner(0, 20), corner(20, 20), corner(20, 0)};
        RwIm2DRenderPrimitive(rwPRIMTYPETRIFAN, square, 4);
    }
};

// 60, 40, 20 over a picture of 100, 150, 200 whose own alpha is a quarter; once nearly transparent, once by half.
TEST_F(BlendModesTest, MixAsTheyAreCalled) {
    const struct {
        E_Blend mode;
        Pixel quarter, half;
    } cases[] = {
        {NoBlend, {60, 40, 20}, {60, 40, 20}},
        {Blend, {90, 123, 155}, {80, 95, 110}},
        {OneBit, {100, 150, 200}, {60, 40, 20}},
        {HalfBlend, {135, 153, 170}, {110, 115, 120}},
        {Add, {160, 190, 220}, {160, 190, 220}},
        {AddModSrcAlpha, {115, 160, 205}, {130, 170, 210}},
        {AddModDestAlpha, {115, 160, 205}, {115, 160, 205}},
        {Sub, {40, 110, 180}, {40, 110, 180}},
        {SubModSrcAlpha, {85, 140, 195}, {70, 130, 190}},
        {Multiply, {24, 24, 16}, {24, 24, 16}},
        {MultiplyX2, {47, 47, 31}, {47, 47, 31}},
    };
    RwCameraBeginUpdate(camera);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.mode);
        clear({100, 150, 200, 64});
        // Modes that leave vertex alpha alone are used after one that needs it.
        SetBlend(Blend);
        SetBlend(c.mode);
        Square(0, 64);
        Square(30, 129);
        expect(10, 10, c.quarter);
        expect(40, 10, c.half);
    }
    SetBlend(Blend);
    RwCameraEndUpdate(camera);
}

}  // namespace
