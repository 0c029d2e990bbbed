// The picture of a creature, and what moves in it.
#include <algorithm>
#include <array>
#include <cmath>

#include "game/System/Graphics/RenderState.h"
#include "game/UI/Plova/Render.h"
#include "game/UI/Screens/Creatures/CUI3DLayer.h"
#include "game/UI/Screens/Creatures/CUI3DObj.h"
#include "platform/gx/gx.h"
#include "platform/rw/anim/RpHAnim.h"
#include "tests/game/CharacterGame.h"
#include "tests/game/RealDiscGame.h"

namespace {

// Checks CUI3DLayer in two ways: by its state, with streams written here, and by its pixels, with
// a creature from a real disc. Layer gives the tests the camera distance and the clip that the
// model's hierarchy is playing. CreaturePictureTest draws its layer whenever the game says that
// rendering is prepared, so a test changes the layer or the opacity, lets frames pass and then
// reads the picture. The tests call Cleanup on the layers that they load a creature into.
struct Layer : CUI3DLayer {
    using CUI3DLayer::CUI3DLayer;
    using CUI3DLayer::mCameraZ;
    const RtAnimInterpolator& Playing() const { return *mpHierarchy->currentAnim; }
    // Gives the clip's place in the layer's list, or one past the last place if the hierarchy
    // plays something that isn't in it.
    int FindPlaying() const {
        return static_cast<int>(std::ranges::find(mpAnimations, Playing().currentAnim) - mpAnimations.begin());
    }
};

class CreatureLayerTest : public CharacterGame {
protected:
    // Clip 0 lasts one second, clip 1 two and so on, so a duration tells which clip it belongs to.
    // With numClips 0 the stream holds the model alone.
    void PutCreatureOnDisc(const char* name, int numClips) {
        assets::StreamWriter stream;
        stream.Embed(assets::NameGUID("creature.dff"), "creature.dff", "rwID_CLUMP", Model());
        for (int clip = 0; clip < numClips; ++clip) {
            const std::string file = std::to_string(clip) + ".anm";
            stream.Embed(assets::NameGUID(file), file, "rwID_HANIMANIMATION", Moving(static_cast<float>(clip + 1), {}));
        }
        const std::vector<uint8_t> bytes = stream.Write();
        putOnDisc(name, {bytes.begin(), bytes.end()});
    }
};

// Draws it over a plain ground, behind all else.
class CreaturePictureTest : public RealDiscGame, public RWS::CEventHandler {
protected:
    using Pixel = std::array<uint8_t, 3>;
    static constexpr Pixel kGround{0, 200, 0};
    static constexpr int kWidth = 640, kHeight = 480;

    CreaturePictureTest() : RealDiscGame(false) {
        host::Options options = host::options();
        // The options are changed before host::start, which is handed them. At scale 1 the tests
        // read pixels in the same 640 by 480 that the ground is drawn in.
        options.draw = true;
        options.scale = 1;
        host::start(options);
        DVDInit();
        Open();
        LinkMsg(RWS::iMsgRenderPrepared, nullptr, 0);
    }
    void HandleEvents(RWS::CMsg&) override {
        // The ground has to be drawn before the layer, or it would cover the creature. Without a
        // layer the ground is all there is.
        Plova::Render::SetStates();
        Plova::Render::DrawRect(0, 0, kWidth, kHeight, {kGround[0], kGround[1], kGround[2], 255});
        if (m_layer) m_layer->RenderCallBack(nullptr, m_opacity, {}, nullptr);
    }
    static Pixel At(int x, int y) {
        Pixel pixel;
        gx::readPixels({x, y, 1, 1}, pixel.data());
        return pixel;
    }

    OwnedPtr<CUI3DLayer> m_layer;
    float m_opacity = 1;
};

}  // namespace

TEST_F(CreatureLayerTest, ANewAnimationIsBlendedInAndGoesOnFromThere) {
    PutCreatureOnDisc("Dancer", 3);
    Layer layer("Dancer");
    EXPECT_EQ(layer.GetNumAnims(), 3u);
    EXPECT_EQ(layer.GetAnimDuration(1), 2);
    EXPECT_EQ(layer.GetAnimDuration(2), 0) << "only two can be played";
    // Neither request may take hold: number 2 is past the two clips that can be played, and number
    // 1 comes with a blend of 0. So clip 0 still plays 30 frames later.
    layer.SetAnimNumber(2, 0.5f, true);
    layer.SetAnimNumber(1, 0, true);
    Frames(30);
    EXPECT_EQ(layer.FindPlaying(), 0);

    for (const int next : {1, 0}) {
        layer.SetAnimNumber(static_cast<unsigned>(next), 0.5f, next == 1);
        // After 13 frames the old clip is still the current one, and after 30 it is the new one.
        // Its time is then about 29 ticks, so it has been running since the request and doesn't
        // start over when the blend ends.
        Frames(13);
        EXPECT_EQ(layer.FindPlaying(), 1 - next);
        Frames(17);
        EXPECT_EQ(layer.FindPlaying(), next);
        EXPECT_NEAR(layer.Playing().currentTime, 29 * kTick, 2 * kTick) << "to " << next;
    }
    layer.Cleanup();
}

TEST_F(CreatureLayerTest, WithoutAModelOrAnAnimationItOnlyStaysStill) {
    PutCreatureOnDisc("Statue", 0);
    // Statue has a model without clips, and Nobody isn't on the disc at all. Both get the same
    // calls as a whole creature would.
    for (const char* stream : {"Statue", "Nobody"}) {
        Layer layer(stream);
        CUI3DObj portrait;
        portrait.Initialise(stream);
        portrait.SetVisible(true);
        layer.SetAnimNumber(1, 0.5f, true);
        layer.SetOrientationFromPad(1, 0, 0);
        Frames(3);
        EXPECT_EQ(layer.GetNumAnims(), 0u);
        layer.Cleanup();
        portrait.Cleanup();
    }
}

TEST_F(CreatureLayerTest, TheDistanceStaysWithinItsLimits) {
    Layer layer("Nobody");
    // Each row goes on from the distance the last one left. The values fit a factor of 1 - amount,
    // multiplied by when coming nearer and divided by when going away: 1 * 0.75 = 0.75, then 0.75
    // * 0.5 = 0.375 is held at 0.5, 0.5 / 0.5 = 1 and 1 / 0.8 = 1.25. An amount of 1.5 would turn
    // the factor negative, and must still end at the limit on its own side, 2 or 0.5.
    constexpr struct {
        float amount;
        bool away;
        float zoom;
    } kSteps[] = {{0.25f, false, 0.75f}, {0.5f, false, 0.5f}, {0.5f, true, 1},
                  {0.2f, true, 1.25f},   {1.5f, true, 2},     {1.5f, false, 0.5f}};
    for (const auto& [amount, away, zoom] : kSteps) {
        layer.UpdateZoom(amount, away);
        EXPECT_FLOAT_EQ(layer.mCameraZ, zoom);
    }
}

TEST_F(CreaturePictureTest, HasAShadowAndAMirrorImageAndCleanEdges) {
    constexpr int kMiddle = kWidth / 2, kHat = 224, kFeet = 330, kBelowTheFeet = 464;
    // The ground where the shadow falls on it: its green of 200 dimmed to 125.
    constexpr Pixel kInTheShade{0, 125, 0};
    m_layer = OwnedPtr(new CUI3DLayer("UICharacter.Drumvalk"));
    Frames(3);
    const Pixel hat = At(kMiddle, kHat), mirrored = At(kMiddle, kBelowTheFeet);
    EXPECT_GT(hat[0], hat[2] + 40) << "brown";
    EXPECT_GT(mirrored[2], mirrored[0]) << "a bluish body";
    EXPECT_EQ(At(20, 20), kGround);

    int shaded = 0;
    for (int y = 160; y < kBelowTheFeet; y += 3) {
        // Counts pixels whose green is within 3 of the shade and that have no red, which tells
        // them from the creature's brown.
        for (int x = 0; x < kWidth; ++x) shaded += std::abs(At(x, y)[1] - kInTheShade[1]) < 4 && At(x, y)[0] == 0;
        if (y > kFeet) continue;
        // Walks in from the left to the first pixel that isn't ground. A row that is bare up to
        // the middle has no edge to look at.
        int edge = 0;
        while (edge < kMiddle && At(edge, y) == kGround) ++edge;
        if (edge == kMiddle) continue;
        // With a red of 100 three pixels further in, the edge needs at least 51.
        EXPECT_GT(At(edge, y)[0] * 2, At(edge + 3, y)[0]) << "a dark seam at " << edge << ", " << y;
    }
    EXPECT_GT(shaded, 500);

    m_opacity = 0.5f;
    Frames(2);
    // At half opacity the pixel is the mean of the hat and the ground: a hat with a green of 60
    // would give (60 + 200) / 2 = 130.
    EXPECT_NEAR(At(kMiddle, kHat)[1], (hat[1] + kGround[1]) / 2, 3);
    m_layer->Cleanup();
}
