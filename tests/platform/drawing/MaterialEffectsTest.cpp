/*
 * Checks what material effects do to one textured wall: a mirrored environment, a second texture,
 * a texture matrix, multitexture effects with a callback, and skinning. The fixture builds the
 * wall anew for each test and keeps its material at hand; a test then changes a setting, draws the
 * scene again and compares single pixels. Settings stay in force within a test, so later colours
 * build on earlier ones. The stream test draws nothing: it writes the material to bytes and
 * compares what is read back.
 */
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMultiTexture.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/pipe/RxTexture.h"
#include "tests/platform/ChunkBytes.h"
#include "tests/platform/SceneFixture.h"

namespace {

// An unlit wall with a texture of one colour, seen straight on.
struct MaterialEffectsTest : SceneFixture {
    MaterialEffectsTest() {
        // The plugins come before the wall, since the tests hang their data on its material, its
        // geometry and the atomic.
        RpMatFXPluginAttach();
        RpHAnimPluginAttach();
        RpSkinPluginAttach();
        // Without a light flag the texel times the white material reaches the picture unchanged.
        // The normals are for the environment map, which chooses its texel by them.
        wall = Place(MakeGeometry(WallMesh(10), MakeMaterial({255, 255, 255, 255}, Plain({100, 80, 60, 128})),
                                  rpGEOMETRYTEXTURED | rpGEOMETRYNORMALS | rpGEOMETRYMODULATEMATERIALCOLOR),
                     FrameAt({0, 0, 20}));
        material = wall->geometry->materials[0];
        // The texel's alpha of 128 must not mix the wall with the sky, but it remains as a factor
        // for the effects.
        RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, 0);
    }

    static RwTexture* Plain(const RwRGBA& color) {
        return MakeTexture(1, [color](int, int) { return color; });
    }

    void ExpectWall(const Pixel& wanted) {
        Draw();
        expect(320, 240, wanted);
    }

    RpAtomic* wall;
    RpMaterial* material;
};

TEST_F(MaterialEffectsTest, SurroundingsAreAdded) {
    // Of the nine texels only the middle one has a colour, and a wall seen straight on mirrors
    // just that one.
    RwTexture* sky = MakeTexture(3, [](int x, int y) { return x == 1 && y == 1 ? RwRGBA{0, 40, 120, 255} : RwRGBA{}; });
    // The effect alone, without a texture, changes nothing.
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTENVMAP);
    ExpectWall({100, 80, 60});
    RpMatFXMaterialSetEnvMapTexture(material, sky);
    ExpectWall({100, 120, 180});
    // Half of 0, 40, 120 is added: green 80 + 20 = 100, blue 60 + 60 = 120.
    RpMatFXMaterialSetEnvMapCoefficient(material, 0.5f);
    ExpectWall({100, 100, 120});
    // Now the wall's alpha counts too. 0.5 times 128/255 is about a quarter: green 80 + 10 = 90,
    // blue 60 + 30 = 90.
    RpMatFXMaterialSetEnvMapFrameBufferAlpha(material, true);
    ExpectWall({100, 90, 90});
    // Seen aslant, something else is mirrored.
    const RwV3d y{0, 1, 0};
    RwFrameRotate(wall->frame, &y, 40, rwCOMBINEPRECONCAT);
    ExpectWall({100, 80, 60});
    RwTextureDestroy(sky);
}

TEST_F(MaterialEffectsTest, SecondTexturesLieOverTheFirst) {
    // Alpha 64 is about a quarter, so green becomes 80 * 0.75 + 200 * 0.25 = 110, and red 100 *
    // 0.75 = 75.
    RwTexture* second = Plain({0, 200, 0, 64});
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTDUAL);
    RpMatFXMaterialSetDualTexture(material, second);
    EXPECT_EQ(RpMatFXMaterialGetDualTexture(material), second);
    // The getter of the other effect must not hand out the second texture.
    EXPECT_EQ(RpMatFXMaterialGetEnvMapTexture(material), nullptr);
    ExpectWall({75, 110, 45});
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTNULL);
    ExpectWall({100, 80, 60});
    RwTextureDestroy(second);
}

TEST_F(MaterialEffectsTest, CoordinatesGoThroughAMatrix) {
    RwTexture* halves = MakeTexture(2, [](int x, int) { return x ? RwRGBA{0, 200, 0, 255} : RwRGBA{200, 0, 0, 255}; });
    RpMaterialSetTexture(material, halves);
    RwMatrix moved;
    moved.pos = {0.25f, 0, 0};
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTUVTRANSFORM);
    // The material keeps the pointer and not the values: the position changed below shows at the
    // next draw without another call. The matrix must therefore live as long as the material is
    // drawn with it.
    RpMatFXMaterialSetUVTransformMatrices(material, &moved, nullptr);
    Draw();
    // A little left of the middle u is just under a half, on the red texel; 0.25 more takes it to
    // the green one.
    expect(300, 240, {0, 200, 0});
    moved.pos.x = 0;
    Draw();
    expect(300, 240, {200, 0, 0});
    RwTextureDestroy(halves);
}

TEST_F(MaterialEffectsTest, RefractionShowsWhatItsCallbackProvides) {
    // Static, because the callback is a lambda without captures and could not reach a local
    // variable.
    static RwTexture* behind;
    behind = Plain({0, 0, 200, 255});
    RpMaterialSetMultiTexture(material, "refraction.mte");
    RpMultiTexture* multiTexture = RpMaterialGetMultiTexture(material);
    multiTexture->preCallBack = [](RpMaterial* material, RpMultiTexture*, const RwMatrix* object,
                                   const RxGameCubePipeData*, void*) {
        EXPECT_FLOAT_EQ(object->pos.z, 20);
        GXTexObj map;
        GXInitTexObj(&map, RxRasterGetTexture(behind->raster), GX_CLAMP, GX_CLAMP);
        // The effect takes its picture from map 3 and mixes it evenly with the wall: red 100 / 2 =
        // 50, blue (60 + 200) / 2 = 130.
        GXLoadTexObj(map, 3);
        return material;
    };
    ExpectWall({50, 40, 130});
    RpMaterialSetMultiTexture(material, "Effect_T_Foliage.mte");
    ExpectWall({100, 80, 60});
    RwTextureDestroy(behind);
}

TEST_F(MaterialEffectsTest, EffectsAreKeptInStreams) {
    RwTexDictionary* dictionary = RwTexDictionaryCreate();
    RwTexture* sky = Plain({});
    // The name and the dictionary let the reader come back to this very texture, which the
    // comparison of pointers below asks for.
    RwTextureSetName(sky, "sky");
    RwTexDictionaryAddTexture(dictionary, sky);
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTENVMAP);
    RpMatFXMaterialSetEnvMapTexture(material, sky);
    RpMatFXMaterialSetEnvMapCoefficient(material, 0.25f);
    RpMaterialSetMultiTexture(material, "refraction.mte");
    *RpGameCubeMTEffectGetConfig(RpMaterialGetMultiTexture(material)) = rpMTEFFECTNOSHADOWS;

    RpMaterial* read = ReadMaterial(WrittenMaterial(material));
    EXPECT_EQ(RpMatFXMaterialGetEnvMapTexture(read), sky);
    EXPECT_EQ(RpMatFXMaterialGet(read)->coefficient, 0.25f);
    EXPECT_EQ(RpMaterialGetMultiTexture(read)->effect, "refraction.mte");
    EXPECT_EQ(RpMaterialGetMultiTexture(read)->config, rpMTEFFECTNOSHADOWS);
    RpMaterialDestroy(read);
    RwTexDictionaryDestroy(dictionary);
}

// The bone has moved the wall out of the middle, in the world's space.
TEST_F(MaterialEffectsTest, SkinnedAtomicsFollowTheirBones) {
    const RwInt32 flags = 0, id = 0;
    RpHAnimHierarchy* hierarchy = RpHAnimHierarchyCreate(1, &flags, &id, 0);
    RwMatrixSetIdentity(hierarchy->matrixArray);
    hierarchy->matrixArray->pos = {15, 0, 20};
    RpSkin skin;
    skin.skinToBone.resize(1);
    skin.boneIndices.resize(4);
    // Each of the four corners hangs wholly on bone 0: the resize left its index at 0, and the
    // first weight is 1.
    skin.boneWeights.assign(4, {1, 0, 0, 0});
    ASSERT_TRUE(RpSkinGeometrySetSkin(wall->geometry, skin));
    RpSkinAtomicSetHAnimHierarchy(wall, hierarchy);
    Draw();
    // +x lies on the left of the picture, so the wall has gone towards pixel 100 and the middle
    // shows the sky.
    expect(320, 240, {40, 60, 90});
    expect(100, 240, {100, 80, 60});

    // Without a hierarchy the wall stands at its own frame again. It is taken off before it is
    // destroyed, so the atomic keeps no pointer to it.
    RpSkinAtomicSetHAnimHierarchy(wall, nullptr);
    ExpectWall({100, 80, 60});
    RpHAnimHierarchyDestroy(hierarchy);
}

}  // namespace
