// What entities and fades make of their messages; and, with a picture, what the passes make of pixels.
#include <algorithm>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Effects/Screen/CFade.h"
#include "game/Objects/Effects/Screen/CMotionBlurCfg.h"
#include "game/Objects/Effects/Screen/cFlexFilter.h"
#include "game/Objects/Effects/Water/Refraction.h"
#include "game/Objects/Effects/Water/cDistortObject.h"
#include "game/Objects/Effects/Water/cPlaneWater.h"
#include "game/System/Graphics/Distortion/cDistortion.h"
#include "game/System/Graphics/FadeFX/SyncFX.h"
#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/System/Graphics/FullScreenEffects/NightVision.h"
#include "game/System/Graphics/FullScreenEffects/ScreenPass.h"
#include "game/System/Graphics/FullScreenEffects/cRVLMotionBlur.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/draw/RwPipe.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/triggers/TriggerStage.h"
#include "tests/platform/GraphicsFixture.h"

namespace {

CFadeManager& Fades() { return *CFadeManager::GetInstance(); }

// Hands the fade manager one picture that lasts `step` seconds. The message goes straight to that
// handler, so a fade can be moved on without playing frames on the stage.
void DrawFade(float step) {
    RWS::MainLoop::sUpdateData frame{.ActualFrameTick = step};
    RWS::SendMsgToEventHandler(RWS::iMsgRenderPrepared, &frame, &Fades());
}

using ScreenEntities = TriggerStage;

TEST_F(ScreenEntities, FollowTheirAttributesAndMessages) {
    // Answers are compared as text, so values are told as whole hundredths: a threshold of 0.9
    // reads "90" and no float formatting gets into the rows.
    const auto hundredths = [](float value) { Tell(std::to_string(std::lround(100 * value))); };
    m_steps["threshold?"] = [&] { hundredths(CBloom::s_Live.Threshold); };
    m_steps["core?"] = [&] { hundredths(CBloom::s_Live.CoreIntensity); };
    m_steps["green?"] = [&] { hundredths(CBloom::s_Live.Tint_G); };
    m_steps["samples?"] = [&] { hundredths(CBloom::s_Live.Accumulate_Samples); };
    m_steps["blur?"] = [&] { hundredths(CMotionBlurCfg::GetTotalBlur(0.1f)); };
    m_steps["ripples?"] = [] { Tell(std::to_string(cDistortObject::GetRippleCount())); };
    // Sends more rings in one go than the 16 ripples that are expected to be kept at the end of
    // this test.
    m_steps["flood"] = [] {
        for (int i = 0; i < 20; ++i) RWS::SendMsg("ring");
    };
    // Entry 51 is a fifth of full brightness. A plain filter leaves its red at 51, while an offset
    // of -0.5 would take it below zero, so that row also shows the clamp at 0.
    m_steps["filter?"] = [] {
        Tell(std::to_string(cFlexFilter::sFilterData[51].red) + "/" +
             std::to_string(cFlexFilter::sFilterData[51].alpha));
    };
    // A point at the origin mirrors to twice the height of the water. A box 2 high around y = 0
    // has its top at 1, which gives 200; risen by 0.5, the top is at 1.5 and the answer 300.
    m_steps["mirror?"] = [&] {
        RwMatrix origin;
        cPlaneWater::Reflect(&origin);
        hundredths(origin.pos.y);
    };
    // Without a camera of its own a zone is seen from the origin, along z.
    const Case cases[] = {
        {"the highest priority wins", "CBloomCfg 0=60 1#1 2=0.9; CBloomCfg 0=10 1#1 2=0.1", "+1 threshold?", "90"},
        {"also the default one", "CBloomCfg 0=10 1#1 2=0.1; CBloomCfg 1#1 2=0.9", "+1 threshold?", "90"},
        {"only its groups", "CBloomCfg 2=0.9 9#1 10#13056", "+1 threshold? green?", "30 20"},
        {"half way out", "CBloomCfg 1#1 2=0.5 12#1 at:0,0,1.5", "+1 threshold?", "40"},
        {"outside", "CBloomCfg 1#1 2=0.5 12#1 at:0,0,2", "+1 threshold?", "30"},
        {"inside it overshoots", "CBloomCfg 1#1 2=0.5 12#1 at:0,0,0.5", "+1 threshold?", "60"},
        {"equal radii", "CBloomCfg 1#1 2=0.5 12#1 13=1 at:0,0,0.5", "+1 threshold?", "50"},
        {"behind", "CBloomCfg 1#1 2=0.5 15#1 at:0,0,-3", "+1 threshold?", "30"},
        {"60 degrees aside", "CBloomCfg 1#1 2=0.7 15#1 16=2 at:1.732,0,1", "+1 threshold?", "40"},
        {"limits", "CBloomCfg 1#1 3=9 4#1 5=1000", "+1 core? samples?", "200 2500"},
        {"fades in", "CBloomCfg 1#1 2=0.5 17#0 18:on", "+1 threshold? on +10 threshold? +30 threshold?", "30 40 50"},
        {"blurs add up", "CMotionBlurCfg; CMotionBlurCfg 0=0.5", "blur?", "150"},
        {"a pulse", "CMotionBlurCfg 1#0 2:on 6#1", "blur? on blur? blur? blur? blur? blur? blur?",
         "0 100 100 92 71 38 0"},
        {"off on the way in", "CMotionBlurCfg 1#0 2:on 3=5 4:off", "on blur? off on blur?", "71 38"},
        {"ripples age", "cDistortObject 1=2 4:ring", "ring +9 ring ripples? +8 ripples? +9 ripples?", "2 1 0"},
        {"and go with their owner", "cDistortObject 4:ring", "ring +9 ripples? reload +5 ripples?", "1 0"},
        {"the top of the box mirrors", "cPlaneWater 19=0.5 20:rise size:9,2,9", "mirror? rise mirror?", "200 300"},
        {"the camera goes under", "cPlaneWater 11:under 12:over 19=1 20:rise at:0,-0.5,0", "+2 | rise +2", "| under"},
        {"not while it is off", "cPlaneWater 11:under 16#0 17:on 8#0", "+2 | on +2", "| under"},
        {"a plain filter", "cFlexFilter 11#1", "+2 filter?", "51/255"},
        {"a dark one", "cFlexFilter 3=-0.5 11#1", "+2 filter?", "0/255"},
        {"a flash", "cFlexFilter 6=1 7#2 8=7.49 12:on", "+1 on +1 filter? +2 filter? +3 filter?",
         "255/127 179/255 51/255"},
    };
    // The zone rows follow from mixing with the default threshold of 0.3. With 12#1 the weight is
    // 2 minus the distance: at 1.5 it is 0.5, giving 0.3 + 0.5 x 0.2 = 0.4, and at 0.5 it is 1.5,
    // giving 0.6, beyond the 0.5 that was asked for. In the row with 60 degrees the weight is the
    // squared cosine, 0.25, so 0.3 + 0.25 x 0.4 = 0.4.
    PlayAll(cases);

    Begin("cDistortObject 4:ring");
    Play("flood");
    // Twenty rings arrived within one step, so this is the upper limit on live ripples and not a
    // matter of their age.
    EXPECT_EQ(cDistortObject::GetRippleCount(), 16);
    cDistortion mesh;
    // The highest index is 24, so the triangles use no vertex beyond the 25th.
    EXPECT_EQ(*std::ranges::max_element(cDistortion::cDistortion_IndexTable), 24);
    // Time adds up inside the mesh: after 0.6 it is still alive, after 1.2 it is over. The second
    // call has to come after the first returned true, which && guarantees.
    EXPECT_TRUE(mesh.Update(0.6f) && !mesh.Update(0.6f));
}

TEST_F(ScreenEntities, FadesTakeTheirTimeAtAnyRate) {
    Begin("CStaticCamera");
    for (const int rate : {20, 30, 60}) {
        // The round before ended in black, so the picture has to be made clear again before a new
        // fade out can be timed.
        Fades().SetFadedIn();
        // The 0.5 is a speed per second and not a length: the whole way takes 1 / 0.5 = 2 seconds,
        // which is 60 pictures at 30 per second.
        Fades().StartFadeOut(CFadeManager::eFadeMode_Normal, 0.5f, false, false, false);
        DrawFade(0);
        int pictures = 0;
        // The limit of 999 is far above the 120 pictures of the slowest case. A fade that never
        // ends then fails the count below instead of hanging the run.
        for (; CFadeManager::IsFading() && pictures < 999; ++pictures) DrawFade(1.0f / static_cast<float>(rate));
        EXPECT_NEAR(pictures, 2 * rate, 1);
        EXPECT_TRUE(Fades().IsFadedOut());
    }
}

// All fades here have speed 1, so the 31 pictures played after a fade starts are just enough to
// finish it, and 15 leave it half way.
TEST_F(ScreenEntities, FadesPauseTheGameAndTellOfTransitions) {
    using enum CFadeManager::eFadeMode;
    Watch("ZoneTransitionBegin");
    Watch("ZoneTransitionEnd");
    m_steps["out"] = [] { Fades().StartFadeOut(eFadeMode_Normal, 1, true, true, false); };
    // Differs from "out" in the mode alone. The rows show that this is what makes the transition
    // messages come: the same "in" step tells of an end after "sync", but of nothing after "out".
    m_steps["sync"] = [] { Fades().StartFadeOut(eFadeMode_SyncFade, 1, true, true, false); };
    // Changes the third and the last argument against "out". Sixty pictures later this fade is
    // still under way, where "out" would long be black.
    m_steps["held"] = [] { Fades().StartFadeOut(eFadeMode_Normal, 1, false, true, true); };
    m_steps["in"] = [] { Fades().StartFadeIn(eFadeMode_Normal, 1, true, false); };
    m_steps["jump"] = [] { Fades().SetFaded(); };
    // A second start while the first is still active returns false, hence "started refused" for
    // two loads in a row. The fade begun before them stands still meanwhile and goes on after
    // "loaded".
    m_steps["load"] = [] { Tell(SyncFX::Start(eFadeMode_SyncFade) ? "started" : "refused"); };
    m_steps["loaded"] = [] { Fades().StopSyncFX(); };
    // Asks for movement first, since the other two answers describe a fade at rest. "dim" is what
    // remains: nothing moves, yet the picture is neither black nor clear, as when no camera exists
    // or loading holds the fade.
    m_steps["fade?"] = [] {
        Tell(CFadeManager::IsFading() ? "fading"
             : Fades().IsFadedOut()   ? "black"
             : Fades().IsFadedIn()    ? "clear"
                                      : "dim");
    };
    const Case cases[] = {
        {"plain", "CStaticCamera", "+31 out +15 fade? paused? +16 fade? in +31 fade? paused?",
         "fading paused black clear running"},
        {"between zones", "CStaticCamera", "sync | in | +31", "ZoneTransitionBegin | ZoneTransitionEnd |"},
        {"only while running", "CStaticCamera", "+31 held +60 fade? jump fade?", "fading black"},
        {"no camera", "", "+31 out +5 fade?", "dim"},
        {"while loading", "CStaticCamera", "+31 out +5 load load +60 fade? loaded +5 fade?",
         "started refused dim fading"},
    };
    PlayAll(cases);
}

TEST_F(ScreenEntities, TheLoadingIconSpinsInItsCorner) {
    Begin("");
    SyncFX::Start(CFadeManager::eFadeMode_SyncFade);
    const auto& frames = SyncFX::GetCurrent()->m_Frames;
    // Takes the outermost places that one corner reaches over all frames. Positions count
    // sixteenths of a pixel. The left one must lie within 527 to 557 and the right one within 563
    // to 593, so an icon that stands still cannot meet both.
    const auto [left, right] = std::ranges::minmax(frames, {}, [](const SyncFXFrame& frame) { return frame.x[1]; });
    EXPECT_NEAR(left.x[1], 16 * (560 - 18), 16 * 15);
    EXPECT_NEAR(right.x[1], 16 * (560 + 18), 16 * 15);
    EXPECT_NEAR(frames[0].y[1], 16 * 420, 16 * 33);
    EXPECT_NEAR(frames[31].alpha, 128, 1);
}

// A white square on grey, with every number of lines and every fineness.
struct Format {
    // `lines` is the height of the picture and `scale` goes to the graphics fixture. Positions in
    // the tests are the same at either scale.
    int lines, scale;
};

class ScreenPasses : public GraphicsFixture, public testing::WithParamInterface<Format> {
protected:
    // Paints before the test body runs, so the first pass has a known picture to work on. Later
    // passes change that picture in place, so tests paint again between them.
    ScreenPasses() : GraphicsFixture(GetParam().scale) { Paint(); }
    // The defaults are static and one test raises the threshold. Without this reset the tests
    // after it would start from 0.8.
    ~ScreenPasses() override { CBloom::s_Default = {}; }

    static void Paint() {
        clear({100, 100, 100, 255});
        // Covers x 256 to 383 and y 160 to 287. Its middle is (320, 224), and the pixels read
        // below lie at known distances from its edges.
        quad({256, 160, 128, 128}, {255, 255, 255, 255});
    }
    static void ExpectGrey(int x, int y, int level, int by = 2) { expect(x, y, {level, level, level}, by); }
    // Reads nine places on the outer rows and columns and at a quarter of the way, all clear of
    // the white square. A pass that stops short of the last column or line, or leaves a seam at a
    // quarter, shows up here.
    void ExpectCorners(int level) const {
        for (const int x : {0, 159, 639}) {
            for (const int y : {0, m_lines / 4, m_lines - 1}) ExpectGrey(x, y, level);
        }
    }

    const int m_lines = GetParam().lines;
    // Has to stay below m_lines: members are initialised in the order they are declared, and this
    // one takes its height from there.
    CBloom m_bloom{640, m_lines};
};
INSTANTIATE_TEST_SUITE_P(, ScreenPasses, testing::Values(Format{480, 1}, Format{528, 1}, Format{528, 2}));

TEST_P(ScreenPasses, BloomAddsWhatIsAboveTheThreshold) {
    RwFrame* frame = RwFrameCreate();
    RwCamera camera;
    RwCameraSetFrame(&camera, frame);
    m_bloom.Render(&camera, 0);
    ExpectCorners(100 + 7 * 5);  // (100 - 76) x 0.2, and six copies of it
    // Counted after one full render. The second render uses another threshold and must still build
    // nothing new, so the threshold may not become part of a shader.
    const int shaders = gx::shadersBuilt();

    Paint();
    // 0.8 x 255 = 204, which is above the grey of 100 but below white. Now the square alone can
    // glow and the corners stay exactly as painted.
    CBloom::s_Default.Threshold = 0.8f;
    m_bloom.Render(&camera, 0);
    ExpectCorners(100);
    // Both places are 6 pixels outside the square, one to the left and one above, so the glow has
    // to spread in both directions.
    for (const Pixel beside : {pixel(250, 224), pixel(320, 154)}) EXPECT_NEAR(beside.r, 125, 12);
    // 36 pixels from the edge the glow must have ended completely, hence no tolerance.
    ExpectGrey(220, 224, 100, 0);
    EXPECT_EQ(gx::shadersBuilt(), shaders);
    // The frame is taken off the camera before it is destroyed, so the camera does not end its
    // life with a pointer to freed memory.
    RwCameraSetFrame(&camera, nullptr);
    RwFrameDestroy(frame);
}

TEST_P(ScreenPasses, BlurSoftensEdgesAndKeepsEvenAreas) {
    m_bloom.RenderBlur(nullptr, 1);
    ExpectCorners(101);
    ExpectGrey(320, 224, 255);
    // The two pixels on either side of the edge add up to 100 + 255 = 355 before the blur. An even
    // blur takes from one what it gives to the other, so the sum stays while a shifted one would
    // change it.
    EXPECT_NEAR(pixel(255, 224).r + pixel(256, 224).r, 355, 8);
    // Two pixels outside the square there must already be a clear share of white, otherwise a pass
    // that does nothing would meet the sum above as well.
    EXPECT_GT(pixel(254, 224).r, 130);
}

TEST_P(ScreenPasses, MotionBlurKeepsTheLastPictureAlikeAtAnyRate) {
    cRVLMotionBlur blur(640, m_lines);
    for (const int pictures : {1, 2}) {
        blur.Render(0.003f, 1);  // forgets
        Paint();
        blur.Render(1, 1);
        ExpectGrey(320, 224, 255);
        for (int i = 0; i < pictures; ++i) {
            // The square is gone from the new picture, so whatever white is read afterwards comes
            // from what the blur has kept.
            clear({100, 100, 100, 255});
            // The same thirtieth of a second is spent in one picture or in two. Half the
            // difference remains after it: 100 + 155 / 2 = 177. In two pictures each keeps about
            // 0.71 of it, by way of 210.
            blur.Render(1, 1.0f / 30 / static_cast<float>(pictures));
        }
        ExpectGrey(320, 224, 177);
        ExpectCorners(100);
    }
}

TEST_P(ScreenPasses, EachPixelGoesThroughItsTable) {
    m_bloom.RenderGamma(2);
    ExpectCorners(160);  // 255 x sqrt(100 / 255)
    ExpectGrey(256, 160, 255);
    // One pixel left of the square: the table works on single pixels, so nothing of the white may
    // leak across the edge.
    ExpectGrey(255, 160, 160);

    clear({9, 255, 9, 255});
    FullScreenEffects::BuildNightVision();
    FullScreenEffects::IncNightVision(0);
    m_bloom.RenderFilter(nullptr, FullScreenEffects::sNightVisionPalete);
    // Checks the far corner, so the pass must reach the end of the picture, and without tolerance,
    // as the value comes out of a table.
    expect(639, m_lines - 1, {78, 251, 78}, 0);
}

TEST_P(ScreenPasses, PlainPassesScaleThePicture) {
    // Adds half of what is there: 100 x 1.5 = 150.
    m_bloom.RenderBright(0.5f);
    ExpectCorners(150);
    Paint();
    m_bloom.RenderHDRBasic();
    ExpectCorners(200);
    Paint();
    m_bloom.RenderSoft(nullptr, 0);
    // In whole numbers this is 75 + 210 / 4 = 75 + 52 = 127.
    ExpectCorners(75 + 7 * 30 / 4);
}

// The game with a picture, seen from the origin along z. The test paints the scene itself.
class ScreenPictures : public TriggerStage {
protected:
    ScreenPictures() {
        // Works on a copy of the current options, so all settings except drawing stay as they
        // were.
        host::Options options = host::options();
        options.draw = true;
        host::start(options);
        gx::show();
        // Drops the state that earlier drawing has left, so checks such as the number of indirect
        // stages start from zero.
        gx::state() = {};
    }
    ~ScreenPictures() override {
        // The order matters. Walls go first, as glass holds the bending texture; then the stage
        // ends, then the texture is destroyed, and the device is taken away last.
        for (RpAtomic* thing : m_things) Scene::Destroy(thing, RpAtomicDestroy);
        End();
        RwTextureDestroy(s_bend);
        RwSetDevice(nullptr);
    }

    // The script may name one texture, which is clear and bends everything by 64 levels each way.
    void BeginPicture(const char* script) {
        Begin(script);
        s_bend = Scene::MakeTexture(4, [](int, int) { return RwRGBA{255, 128 + 64, 128 + 64, 0}; });
        // Answers any name with the same texture. The hook is set before the "reload" below, so
        // that entities which read their attributes then can find it.
        RWS::CAttributeHandler::SetSharedTextureHook([](const char*) { return s_bend; });
        Play("reload +31");
        // This update stays open for the whole test, and TearDown closes it. Only depth is cleared
        // because Paint fills in the colours.
        RwCameraBeginUpdate(Record().Camera);
        RwCameraClear(Record().Camera, &kBlack, rwCAMERACLEARZ);
    }
    // Runs before the destructor, so the update is closed while the camera still exists.
    void TearDown() override { RwCameraEndUpdate(Record().Camera); }

    static void Paint(GXColor left, GXColor right) {
        // Writes both halves without blending. A colour given as one number, such as {200}, sets
        // red and leaves the rest at 0, which is why the tests read red alone.
        const ScreenPass pass(640, 480);
        pass.Draw({0, 0, 320, 480}, nullptr, left, ScreenPass::kReplace);
        pass.Draw({320, 0, 320, 480}, nullptr, right, ScreenPass::kReplace);
        // The scene has changed, so the copy that water and glass look through has to be taken
        // anew.
        CBloom::SetRefractionDirty();
    }
    static int Red(int x, int y) {
        uint8_t rgb[3];
        gx::readPixels({x, y, 1, 1}, rgb);
        return rgb[0];
    }
    static int RedAt(const RwV3d& place) {
        RwV3d seen;
        // The view matrix is made so that x / z and y / z run from 0 to 1 across the picture. The
        // point must lie in front of the camera and inside the picture, as nothing is clipped
        // here.
        RwV3dTransformPoint(&seen, &place, RwCameraGetViewMatrix(Record().Camera));
        return Red(static_cast<int>(640 * seen.x / seen.z), static_cast<int>(480 * seen.y / seen.z));
    }

    // An unlit square that faces the origin.
    static RpAtomic* MakeWall(const RwV3d& place, float half, RpMaterial* material) {
        RpMesh mesh;
        Scene::AddSquare(mesh, place, {-half, 0, 0}, {0, half, 0});
        RpGeometry* geometry =
            Scene::MakeGeometry(mesh, material, rpGEOMETRYTEXTURED | rpGEOMETRYMODULATEMATERIALCOLOR);
        RpAtomic* wall = RpAtomicCreate();
        // The new frame stays at the origin. The place is already in the vertices, so it counts as
        // a world position.
        RpAtomicSetFrame(wall, RwFrameCreate());
        RpAtomicSetGeometry(wall, geometry);
        // The atomic holds its own reference to the geometry, so this gives back just the one from
        // making it.
        RpGeometryDestroy(geometry);
        return wall;
    }
    RpAtomic* AddWall(const RwV3d& place, float half, RpMaterial* material) {
        // The zone draws the wall, but m_things owns it, and the destructor destroys it from
        // there.
        Zones().Add(m_things.emplace_back(MakeWall(place, half, material)));
        return m_things.back();
    }
    static RpMaterial* MakeGlass() {
        RpMaterial* glass = Scene::MakeMaterial({255, 255, 255, 255});
        // BeginPicture must have run before this, as it makes the texture.
        RpMaterialSetTexture(glass, s_bend);
        RpMaterialSetMultiTexture(glass, "refraction.mte");
        // The callback sits on the multitexture, so it can be set only after the line above has
        // given the material one.
        RpMaterialGetMultiTexture(glass)->preCallBack = Refraction_MTPreCallBack;
        return glass;
    }

    // The zone's whole picture, without glow.
    static void DrawZoneFrom(const RwV3d& place, float yaw, float pitch) {
        RwCamera* camera = Record().Camera;
        // Closes the update that BeginPicture opened before the camera is moved and the zone
        // drawn. It is opened again at the end, so the pixels can be read and TearDown has one to
        // close.
        RwCameraEndUpdate(camera);
        RwFrame* eye = Scene::FrameAt(place, yaw, pitch);
        RwFrameTransform(RwCameraGetFrame(camera), RwFrameGetMatrix(eye), rwCOMBINEREPLACE);
        // Its matrix has been copied into the camera's frame, so the helper frame is no longer
        // needed.
        RwFrameDestroy(eye);
        RwCameraClear(camera, &kBlack, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        FullScreenEffects::SetBloomEnable(false);
        Zones().Render(Record());
        RwCameraBeginUpdate(camera);
    }

    std::vector<RpAtomic*> m_things;
    static constexpr RwRGBA kBlack{0, 0, 0, 0};
    // Static because the texture hook is a lambda without captures and could not reach a member of
    // the fixture.
    static inline RwTexture* s_bend = nullptr;
};

TEST_F(ScreenPictures, WaterMixesTheSkyWithWhatLiesBehind) {
    BeginPicture("cPlaneWater 1:bend 4=0.5 5=0.5 at:0,-1.5,5 size:20,1,10");
    Paint({200}, {200});
    // Keeps the 200 as the sky before the scene is painted over it, so reflection and background
    // can be told apart by their numbers.
    CBloom::PrepareReflection();
    Paint({40}, {240});
    cPlaneWater::Render(Zones().GetActiveZone(), false, 0, 0, 0, 0);
    EXPECT_EQ(Red(100, 200), 40);
    // The sky gives 200 x 0.5 x 0.5 = 50 and the background 40 x 0.5 = 20. The pixel at height 200
    // lies above the water and keeps its 40.
    EXPECT_NEAR(Red(100, 400), 50 + 20, 2);
    EXPECT_NEAR(Red(500, 400), 50 + 120, 2);
    EXPECT_NEAR(Red(308, 400), 50 + 120, 2) << "the waves move the edge by 16 pixels";

    // Ripples and others who come later see the water.
    CBloom::SetupRefraction(0, false);
    // Spreads the copy bound to the first map over the whole picture, so that it can be read like
    // any other. It has to contain the finished water and not the bare 40.
    ScreenPass(640, 480).Draw({0, 0, 640, 480}, gx::state().map[0].texture, ScreenPass::kWhite, ScreenPass::kReplace);
    EXPECT_NEAR(Red(100, 400), 50 + 20, 2);
}

TEST_F(ScreenPictures, TheSkyLiesUpsideDownInTheWaterFromEverywhere) {
    constexpr RwV3d kCloud{0, 6, 40};  // from the viewer
    // The box is 1 high around y = 0.5, so the water lies at its top, at 1.
    constexpr float kLevel = 1, kHalf = 3;
    BeginPicture("cPlaneWater 5=1 at:0,0.5,0 size:200,1,200");
    RpClump* dome = RpClumpCreate();
    RpAtomic* cloud = MakeWall(kCloud, kHalf, Scene::MakeMaterial({200, 0, 0, 255}));
    RpClumpSetFrame(dome, RpAtomicGetFrame(cloud));
    RpClumpAddAtomic(dome, cloud);
    // The dome is written out before it is destroyed and comes back through the stream, as a
    // CSkyDome with the clump attached.
    const Data bytes = assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(dome, stream); });
    RpClumpDestroy(dome);
    const RWSGUID id = assets::NameGUID("sky");
    const Data bundle = assets::StreamWriter().Embed(id, "sky.dff", "rwID_CLUMP", bytes).WriteBundle();
    LoadStream("Sky", assets::StreamWriter()
                          .Embed(id, "sky.rws", "rwID_RWS", bundle)
                          .Create(Packet("CSkyDome", assets::NameGUID("dome")).Attach(id))
                          .Write());

    const struct {
        RwV3d eye;
        float yaw, pitch;
    } views[] = {{{0, 2, 0}, 0, 0}, {{7, 4, -5}, 15, 6}};
    for (const auto& [eye, yaw, pitch] : views) {
        DrawZoneFrom(eye, yaw, pitch);
        // Two heights lie just inside the edges of the cloud and two just outside, 2.4 and 3.6
        // from its middle. A reflection that is shifted or of the wrong size misses at least one
        // of them.
        for (const float above : {-1.2f * kHalf, -0.8f * kHalf, 0.8f * kHalf, 1.2f * kHalf}) {
            const RwV3d sky = eye + kCloud + RwV3d{0, above, 0};
            const int red = std::abs(above) < kHalf ? 200 : 0;
            EXPECT_EQ(RedAt(sky), red) << above;
            // Seen from y = 2, the point 2.4 above the middle of the cloud is at 10.4, and its
            // mirror image in water at 1 is at 2 - 10.4 = -8.4.
            EXPECT_NEAR(RedAt({sky.x, 2 * kLevel - sky.y, sky.z}), red, 2) << above << ", mirrored";
        }
    }
}

// Also where a hook has an indirect stage of its own. What is drawn next bends nothing.
TEST_F(ScreenPictures, GlassBendsWhatLiesBehindIt) {
    BeginPicture("");
    RpAtomic* glass = AddWall({0, 0, 5}, 0.5f, MakeGlass());
    RpAtomic* wall = AddWall({0, 9, 5}, 0.5f, Scene::MakeMaterial({255, 255, 255, 255}));
    for (const int hooks : {0, 1}) {
        // This hook claims one indirect stage for itself, so the glass has to add its own behind
        // it and not overwrite the first.
        if (hooks) _Current_RwBravelRvlPreTevCB = [](StTevSetupData* data) { return ++data->Count_IndTevs; };
        Paint({40}, {240});
        RpAtomicRender(glass);
        // Pixels take their colour from 16 further right: 308 reads 324, in the right half, while
        // 298 reads 314, still in the left one. At height 20 there is no glass and nothing moves.
        EXPECT_EQ(Red(308, 240), 240);
        EXPECT_EQ(Red(298, 240), 40);
        EXPECT_EQ(Red(308, 20), 40);
        EXPECT_EQ(gx::state().indirects, hooks + 1);
        RpAtomicRender(wall);
        // An ordinary wall drawn after the glass must bring the count back to what the hook alone
        // needs.
        EXPECT_EQ(gx::state().indirects, hooks);
    }
    // The hook is global, so it would otherwise act on whatever is drawn next.
    _Current_RwBravelRvlPreTevCB = nullptr;
}

// Glass asks for the copy of the scene while that is still unfinished.
TEST_F(ScreenPictures, WaterShowsAllThatIsUnderItWithGlassInViewOrNot) {
    constexpr RwV3d kEye{0, 2, 0}, kSunken{0, 0.5f, 6};
    constexpr int kFog = 10;
    BeginPicture("cPlaneWater 4=1 at:0,0.5,0 size:20,1,20");
    AddWall(kSunken, 0.4f, Scene::MakeMaterial({120, 0, 0, 255}));
    DrawZoneFrom(kEye, 0, 10);
    EXPECT_NEAR(RedAt(kSunken), 120, kFog);
    // Glass stands nearer and farther than the wall added next, and is added both before and after
    // it, so some of it can ask for the copy before that wall is drawn.
    for (const float z : {3.0f, 9.0f}) AddWall({0.5f, 2, z}, 0.2f, MakeGlass());
    AddWall({0, 0.5f, 5}, 0.4f, Scene::MakeMaterial({60, 0, 0, 255}));
    AddWall({-0.5f, 2, 4}, 0.2f, MakeGlass());
    DrawZoneFrom(kEye, 0, 10);
    // The new wall stands in front of the first one and is under water too. Reading 120 here would
    // mean that the water used a copy from before it was drawn.
    EXPECT_NEAR(RedAt({0, 0.5f, 5}), 60, kFog);
}

// A wide screen stretches each pixel by a third.
TEST_F(ScreenPictures, GlowAndBlurReachAsFarOnAWideScreen) {
    BeginPicture("CBloomCfg 4#1 7=5");
    CBloom blur(640, 480);
    const auto reach = [&](bool wide, bool glow) {
        Camera::CCameraDirector::Instance()->SetWideScreenMode(wide);
        Paint({255}, {0});
        if (glow) FullScreenEffects::Render_AfterScene(Record());
        if (!glow) blur.RenderBlur(nullptr, 4);
        float sum = 0;
        // The right half is painted black, so all red in these 80 columns has spread across the
        // edge.
        for (int x = 320; x < 400; ++x) sum += static_cast<float>(Red(x, 240));
        return sum;
    };
    // Wide pixels are 4/3 as broad, so the same distance on the screen takes 3/4 as many of them,
    // and the sum shrinks to 0.75.
    for (const bool glow : {true, false}) EXPECT_NEAR(reach(true, glow) / reach(false, glow), 0.75f, 0.08f) << glow;
    FullScreenEffects::SetBloomEnable(false);
    // With glow switched off the pass must add nothing at all, which also shows that the sums
    // above came from it.
    EXPECT_EQ(reach(true, true), 0);
}

TEST_F(ScreenPictures, ARippleShiftsWhatLiesBehindIt) {
    BeginPicture("cDistortObject 0=1 1=1 2=2 3:bend 4:ring 5#1 at:0,0,5");
    // Counted before the first ripple, so drawing one may not build a shader in the middle of the
    // game.
    const int shaders = gx::shadersBuilt();
    Play("ring");
    cDistortObject::UpdateTable(true, 0.5f);
    Paint({40}, {240});
    cDistortObject::RenderEffects();
    // A strength of about 1 makes 8 texels of 64 levels, which are 16 pixels.
    EXPECT_EQ(Red(308, 240), 240);
    EXPECT_EQ(Red(298, 240), 40);
    EXPECT_EQ(Red(308, 100), 40);
    EXPECT_EQ(gx::shadersBuilt(), shaders);
}

TEST_F(ScreenPictures, ARippleLiesFlatUnlessItFacesTheCamera) {
    BeginPicture("cDistortObject 0=2 1=1 2=2 3:bend 4:ring at:0,-1,5");
    Play("ring");
    cDistortObject::UpdateTable(true, 0.5f);
    Paint({40}, {240});
    cDistortObject::RenderEffects();
    // These points lie on the ground at y = -1, within 0.8 of the centre in depth. They fall just
    // left of the middle of the picture, where 40 is painted, so reading 240 means the ripple has
    // bent them across the edge.
    for (const float z : {4.2f, 5.8f}) EXPECT_EQ(RedAt({0.05f, -1, z}), 240) << z;
    for (const float z : {3.8f, 6.4f}) EXPECT_EQ(RedAt({0.05f, -1, z}), 40) << z;
}

TEST_F(ScreenPictures, FadesAndGammaCoverEverything) {
    using namespace FullScreenEffects;
    BeginPicture("");
    Paint({200}, {100});
    // Blending is off when the fades begin, so they have to switch it on themselves to mix with
    // the picture.
    RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, 0);
    Fades().StartFadeOut(CFadeManager::eFadeMode_Normal, 1, false, false, false);
    DrawFade(0.5f);
    EXPECT_NEAR(Red(0, 0), 100, 1);
    CFade::Instance()->FadeOut(250, 0, 0, 255, 1);
    CFade::Instance()->Update(0.5f);
    CFade::Instance()->Render();
    // The first fade has halved the right side from 100 to 50. The second is half way in colour
    // and in strength: red is at 125 and covers half, which gives (50 + 125) / 2 = 87.
    EXPECT_NEAR(Red(639, 479), (50 + 125) / 2, 2);

    const auto afterGamma = [](int level) {
        Paint({100, 100, 100}, {});
        SetGammaValue(level);
        Render_PostUI(Record());
        return Red(0, 479);
    };
    ClrGammaDisableFlags(kGammaOffForBootMenu);
    EXPECT_EQ(afterGamma(11), 100);
    // Level 11 left the 100 as it was. Level 1 darkens it to about 255 x (100 / 255) squared = 39.
    EXPECT_NEAR(afterGamma(1), 39, 2);
    SetGammaDisableFlags(kGammaOffForBootMenu | kGammaOffForBootSequence);
    ClrGammaDisableFlags(kGammaOffForBootMenu);
    // Two flags were set and one cleared, and the one that remains is enough to keep gamma off.
    EXPECT_EQ(afterGamma(1), 100);
}

}  // namespace
