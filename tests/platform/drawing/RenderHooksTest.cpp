/*
 * Checks how lights, materials, textures and global switches make up the colour of a wall, and how
 * hooked functions change the drawing. The fixture sets up one wall under three lights; a test
 * changes flags or sets a hook, draws, and compares the middle pixel. Hooks and switches are
 * globals, so the destructor puts them back for the next test. The texture's alpha of 128 mixes
 * the wall about evenly with the sky of 40, 60, 90, which the wanted colours take in.
 */
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/draw/RwPipe.h"
#include "tests/platform/SceneFixture.h"

namespace {

// One wall fills the picture; the pixel in the middle tells how it was drawn.
struct RenderHooksTest : SceneFixture {
    RenderHooksTest() {
        texture = MakeTexture(1, [](int, int) { return RwRGBA{200, 100, 50, 128}; });
        // The material gets a reference of its own; the fixture gives back the first one in its
        // destructor.
        wall = Place(MakeGeometry(WallMesh(100), MakeMaterial({128, 255, 255, 255}, RwTextureAddRef(texture))),
                     FrameAt({0, 0, 20}));
        Shine(rpLIGHTAMBIENT, {0.2f, 0.2f, 0.2f, 1});
        Shine(rpLIGHTDIRECTIONAL, {0.4f, 0.4f, 0.4f, 1});
        Shine(rpLIGHTDIRECTIONAL, {0, 0, 0.4f, 1});
    }
    ~RenderHooksTest() override {
        _Current_RwBravelRvlTransformCB = nullptr;
        _Current_RwBravelRvlPreTevCB = _Current_RwBravelRvlPostTevCB = nullptr;
        RwBravelWorldRenderFlags = 0;
        RwBravelMaterialMask = 1;
        RwBravelPseudoHDR = 0;
        RwTextureDestroy(texture);
    }

    void ExpectWall(const Pixel& wanted) {
        Draw();
        expect(320, 240, wanted);
    }

    RwTexture* texture;
    RpAtomic* wall;
    // Light of 0.6, 0.6, 1 times the material times the texel, half of it over a sky of 40, 60, 90.
    const Pixel plain{50, 60, 70};
};

TEST_F(RenderHooksTest, LightTimesMaterialTimesTexture) {
    ExpectWall(plain);
    // Without its parts the picture is another.
    wall->geometry->flags &= ~rpGEOMETRYMODULATEMATERIALCOLOR;
    // Red is no longer halved by the material: 0.6 * 200 = 120, and (120 + 40) / 2 = 80.
    ExpectWall({80, 60, 70});
    wall->geometry->flags &= ~rpGEOMETRYLIGHT;
    ExpectWall({120, 80, 70});
    wall->geometry->flags &= ~rpGEOMETRYTEXTURED;
    // The alpha came from the texture, so without it the white wall hides the sky.
    ExpectWall({255, 255, 255});
}

TEST_F(RenderHooksTest, LightsShineOnTheChannelsThatTheyShare) {
    // The grey light moves to a channel that the wall does not have. Red is then 0.2 * 0.5 * 200 =
    // 20, mixed with 40 to 30.
    RpLightSetFlags(world->lights[1], 0x08);
    ExpectWall({30, 40, 60});
    wall->BrFlags = 0x0109;
    ExpectWall(plain);
    // With 0x08 alone the wall loses the two lights that kept their flags, the ambient one
    // included. Green is 0.4 * 100 = 40, mixed with 60 to 50.
    wall->BrFlags = 0x0108;
    ExpectWall({40, 50, 55});
}

TEST_F(RenderHooksTest, TheNinthLightIsMissingAndToldOfOnce) {
    // Together with the fixture's two these are nine directional lights, and the chip has room for
    // eight. Red is (0.6 + 6 * 0.05) * 0.5 * 200 = 90, mixed with 40 to 65.
    for (int i = 0; i < 7; ++i) Shine(rpLIGHTDIRECTIONAL, {0.05f, 0, 0, 1});
    static int told;
    told = 0;
    RwSetMessageFunction([](const char*) { ++told; });
    for (int i = 0; i < 3; ++i) ExpectWall({65, 60, 70});  // six of the seven
    RwSetMessageFunction(nullptr);
    EXPECT_EQ(told, 1);
}

TEST_F(RenderHooksTest, ShadowCastersShowAmbientLightOnly) {
    RwBravelWorldRenderFlags = rwBRAVELSHADOWCASTER;
    // Neither the texture nor its alpha takes part: 0.2 * 255 = 51, and for red 0.2 * 128 = 25.6,
    // rounded to 26.
    ExpectWall({26, 51, 51});
}

TEST_F(RenderHooksTest, GeometryOnlyLeavesMaterialsAlone) {
    // This draw loads the material that the geometry-only draw then finds still in place; the new
    // colour waits until the flag is gone.
    Draw();
    const RwRGBA other{255, 0, 0, 255};
    RpMaterialSetColor(wall->geometry->materials[0], &other);
    RwBravelWorldRenderFlags = rwBRAVELGEOMETRYONLY;
    ExpectWall(plain);
    RwBravelWorldRenderFlags = 0;
    ExpectWall({80, 30, 45});
}

TEST_F(RenderHooksTest, MaterialsOutsideTheMaskAreSkipped) {
    RwBravelMaterialMask = 2;
    ExpectWall({40, 60, 90});
    // One common bit is enough: 3 shares bit 2 with the mask, while the flags that the material
    // began with share none.
    wall->geometry->materials[0]->brMatFlags = 3;
    ExpectWall(plain);
}

// The second light goes through stages of the game's own, which halve it; the material takes the sum from a register.
TEST_F(RenderHooksTest, HooksAddStagesAroundTheEngines) {
    static StTevSetupData seen;
    // Runs before the engine has set any stage. The two stages counted here stay free for the
    // second hook; the engine's own follows as number 2 and takes its light from C2 instead of the
    // rasteriser.
    _Current_RwBravelRvlPreTevCB = [](StTevSetupData* data) {
        seen = *data;
        data->Count_Tevs += 2;
        data->LightingSrc = GX_CC_C2;
        return RwUInt32{0};
    };
    _Current_RwBravelRvlPostTevCB = [](StTevSetupData* data) {
        EXPECT_EQ(data->Count_Tevs, 3u);
        EXPECT_EQ(data->Count_TexGens, 1u);
        GXSetTevKColorSel(0, GX_TEV_K_1_2);
        for (int stage : {0, 1}) {
            GXSetTevOrder(stage, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, stage ? GX_COLOR0A0 : GX_COLOR1A1);
            GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_APREV);
            GXSetTevAlphaOp(stage, GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
            GXSetTevColorOp(stage, GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVREG2);
        }
        // A stage yields d + (1 - c) * a + c * b. Stage 0 halves the second raster colour, stage 1
        // adds the first, and both write to C2. Alpha only passes through.
        GXSetTevColorIn(0, GX_CC_ZERO, GX_CC_RASC, GX_CC_KONST, GX_CC_ZERO);
        GXSetTevColorIn(1, GX_CC_C2, GX_CC_ZERO, GX_CC_ZERO, GX_CC_RASC);
        return RwUInt32{0};
    };
    // Moves the blue light to the second colour. Blue is (0.6 + 0.4 / 2) * 50 = 40, mixed with 90
    // to 65.
    world->lights[2]->brFlags = 0x100;
    // The first colour is the material times light of 0.6; the second, white times 0.4 of blue, arrives halved.
    ExpectWall({50, 60, 65});
    EXPECT_EQ(seen.Source, 1u);
    EXPECT_EQ(seen.SourceParm, kPlain);
    EXPECT_EQ(seen.LightingSrc, GX_CC_RASC);
    EXPECT_EQ(seen.Count_Tevs, 0u);
    world->lights[2]->brFlags = 0;
    ExpectWall({50, 60, 70});
}

TEST_F(RenderHooksTest, AStageBehindFadesTheObject) {
    _Current_RwBravelRvlPostTevCB = [](StTevSetupData* data) {
        // The number is taken before the count rises, so the new stage lies right behind the
        // engine's last one.
        const int stage = int(data->Count_Tevs++);
        GXSetTevOrder(stage, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR_NULL);
        GXSetTevOp(stage, GX_PASSCLR);
        // Must follow GXSetTevOp, which sets the alpha inputs as well. Alpha is multiplied by
        // 128/255 once more, leaving about a quarter: red 40 + 20 / 4 = 45, blue 90 - 40 / 4 = 80.
        GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_KONST, GX_CA_APREV, GX_CA_ZERO);
        GXSetTevKColor(3, {255, 255, 255, 128});
        GXSetTevKAlphaSel(stage, GX_TEV_K3_A);
        return RwUInt32{0};
    };
    ExpectWall({45, 60, 80});
}

TEST_F(RenderHooksTest, TheTransformHookSeesAndMovesTheObject) {
    static const RwMatrix* object;
    _Current_RwBravelRvlTransformCB = [](const RwMatrix* matrix, bool loadNormals, Mtx* modelView) {
        EXPECT_TRUE(loadNormals);
        EXPECT_FLOAT_EQ(modelView->m[2][3], -20);  // the chip looks along -z
        object = matrix;
        // The hook changes the matrix in place, before it is used: the wall slides sideways off
        // the middle and the sky shows.
        modelView->m[0][3] += 110;
        return RwUInt32{0};
    };
    ExpectWall({40, 60, 90});
    EXPECT_EQ(object, RwFrameGetLTM(wall->frame));
}

TEST_F(RenderHooksTest, PseudoHDRHalvesLightsAndPrelitColoursOnce) {
    RpGeometry* geometry = wall->geometry;
    geometry->flags |= rpGEOMETRYPRELIT;
    geometry->flags &= ~rpGEOMETRYTEXTURED;
    geometry->mesh.prelights.assign(4, {40, 20, 0, 255});
    // The colours were written without a lock, so the change is marked by hand.
    geometry->changed = rpGEOMETRYLOCKPRELIGHT;
    // The prelit colour is added after the material is multiplied in: red 0.6 * 128 + 40 = 117.
    // Halved that is 59, also at the third draw in a row.
    ExpectWall({117, 173, 255});
    RwBravelPseudoHDR = 1;
    for (int i = 0; i < 3; ++i) ExpectWall({59, 87, 128});
    RwBravelPseudoHDR = 0;
    ExpectWall({117, 173, 255});
}

}  // namespace
