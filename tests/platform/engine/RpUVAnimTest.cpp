/*
 * Draws a wall whose texture has a red and a green half, and reads one pixel to see how far an
 * animation has moved it. Time is set or added on the material, but the picture changes only when
 * the update is applied and the material has the UV transform effect. The second half writes
 * dictionaries of such animations and reads them back, whole and cut short.
 */
#include "platform/rw/anim/RpUVAnim.h"

#include "platform/rw/materials/RpMatFX.h"
#include "tests/platform/ChunkBytes.h"
#include "tests/platform/SceneFixture.h"

namespace {

// The texture moves by its whole width in two seconds.
RtAnimAnimation* Moving(const char* name) {
    RtAnimAnimation* animation = RpUVAnimCreate(name, 2, 1, 2);
    for (int i = 0; i < 2; ++i) {
        auto& key = *static_cast<RpUVAnimKeyFrame*>(RtAnimAnimationGetKeyFrame(animation, i));
        key = {0, RwReal(i * 2), {}};
        // Key i lies at 2 * i seconds with an offset of i, so the offset is half the time.
        key.matrix.pos.x = RwReal(i);
    }
    RtAnimAnimationSetPreviousFrame(animation, 1, 0);
    return animation;
}

struct RpUVAnimTest : SceneFixture {
    RpUVAnimTest() { EXPECT_TRUE(RpMatFXPluginAttach() && RpUVAnimPluginAttach()); }

    // A wall with this material, red on its left half as long as the texture stands still.
    void ExpectWall(RpMaterial* material, const Pixel& left) {
        // The wall gets a reference of its own, so the material outlives it and can be drawn
        // again.
        RpAtomic* wall =
            Place(MakeGeometry(WallMesh(100), RpMaterialAddRef(material), rpGEOMETRYTEXTURED), FrameAt({0, 0, 20}));
        Draw();
        expect(300, 240, left);
        Destroy(wall, RpAtomicDestroy);
    }
};

TEST_F(RpUVAnimTest, MaterialsMoveTheirTextures) {
    const Pixel red{200, 0, 0}, green{0, 200, 0};
    RwTexture* halves = MakeTexture(2, [](int x, int) { return x ? RwRGBA{0, 200, 0, 255} : RwRGBA{200, 0, 0, 255}; });
    RpMaterial* material = MakeMaterial({255, 255, 255, 255}, RwTextureAddRef(halves));
    RpMaterialUVAnimSetAnimation(material, 0, Moving("Water"));
    // One second gives an offset of 0.5, which swaps the two halves.
    RpMaterialUVAnimAddAnimTime(material, 1);
    RpMaterialUVAnimApplyUpdate(material);
    ExpectWall(material, red);  // there is no effect yet that could move it
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTUVTRANSFORM);
    RpMaterialUVAnimApplyUpdate(material);
    ExpectWall(material, green);

    // A copy goes on from there by itself, also when the first one is gone.
    RpMaterial* copy = RpMaterialClone(material);
    const std::string bytes = WrittenMaterial(material);
    RpMaterialDestroy(material);
    ExpectWall(copy, red);
    RpMaterialUVAnimApplyUpdate(copy);
    ExpectWall(copy, green);
    RpMaterialDestroy(copy);

    RpMaterial* read = ReadMaterial(bytes);
    RpMaterialSetTexture(read, halves);
    // The offset is now 0.4, still enough to bring green to the pixel.
    RpMaterialUVAnimSetCurrentTime(read, 0.8f);
    RpMaterialUVAnimApplyUpdate(read);
    ExpectWall(read, green);
    EXPECT_STREQ(RpUVAnimGetName(RpMaterialUVAnimGetInterpolator(read, 0)->currentAnim), "Water");
    EXPECT_EQ(RpMaterialUVAnimGetInterpolator(read, 1), nullptr);
    RpMaterialDestroy(read);
    RwTextureDestroy(halves);
}

TEST_F(RpUVAnimTest, DictionariesNameTheirAnimations) {
    RtDict* dictionary = RpUVAnimDictCreate();
    for (const char* name : {"Water", "Lava"}) RtDictAddEntry(dictionary, Moving(name));
    const std::string bytes = Written([&](RwStream* stream) { return RtDictStreamWrite(dictionary, stream); });
    RtDictDestroy(dictionary);
    // The first 12 bytes are the chunk header, so each cut falls into the content.
    for (size_t length = 12; length < bytes.size(); ++length) {
        ASSERT_EQ(ReadContent(bytes.substr(0, length), RpUVAnimDictStreamRead), nullptr) << length;
    }
    dictionary = ReadContent(bytes, RpUVAnimDictStreamRead);
    ASSERT_TRUE(dictionary);
    // Stored as "Lava": names are found whatever their case.
    const auto* lava = static_cast<RtAnimAnimation*>(RtDictFindNamedEntry(dictionary, "lava"));
    ASSERT_TRUE(lava);
    EXPECT_EQ(lava->duration, 2);
    RtDictDestroy(dictionary);
}

}  // namespace
