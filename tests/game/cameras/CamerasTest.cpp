/*
 * Drives the game's camera code through small made-up zones and checks where the view ends up. A
 * test builds a zone from packets with Begin, or with Open, PutFile and Enter, then sends messages
 * by name to select, blend, shake or zoom cameras. Frames lets time pass at 30 frames a second,
 * and View() then gives the picture's position and axes to compare. A walking hero, where one is
 * needed, is created after the zone, since the zone has to be there first. The helper types listen
 * to messages or draw into the frame, so that a test can also check what cameras tell others and
 * what reaches the screen.
 */
#include <SDL.h>

#include "game/Controllers/PointerRay.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Halvi/CHalviCamera.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/QuorveFrameWork/Messages/CRegisteredMsgs.h"
#include "game/System/DebugMenu/CDebugMenuManager.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/gx/gx.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/cameras/CameraGame.h"
#include "tests/game/cameras/StickWalker.h"

namespace {

using namespace Camera;
namespace Logic = RWS::MainLoop::Logic;

class Cameras : public CameraGame {};

// Three cameras 10 m apart in a row, and a fourth. A step is a message, "-NAME" to remove one, "pause" or "run".
TEST_F(Cameras, HandOverWithoutAJump) {
    struct Step {
        std::string what;
        int frames;
    };
    // A blend lasts 30 frames and runs fastest at 4/3 of its mean speed, so 10 m gives at most 10
    // * 4/3 / 30 = 0.444 m in a frame. The added millimetre absorbs rounding.
    constexpr float kBlend = 10 * 4 / 3.0f / 30 + 0.001f;  // the most that a frame has of 10 m
    // A plain name cuts to a camera and "~" blends to it over a second. Fifteen frames of "~b"
    // therefore end at x = 5, half of the 10 m. A pause adds nothing, so 10 + 5 frames around one
    // end there too. A repeated "~b" must not start the blend afresh: 10 + 10 + 11 frames finish
    // it.
    const struct {
        std::vector<Step> steps;
        // end is the x where the view must stand after the last step. longestStep limits the move
        // of each single frame, which is what exposes a jump. It is 10 for a cut and 5.01 where
        // the blend loses its source halfway and lands on b at once.
        float end, longestStep;
        const char* selected;
    } kCases[] = {
        {{{"b", 1}}, 10, 10, "b"},
        {{{"~b", 15}}, 5, kBlend, "b"},
        {{{"~b", 32}}, 10, kBlend, "b"},
        {{{"~b", 10}, {"pause", 50}, {"run", 5}}, 5, kBlend, "b"},
        {{{"~b", 15}, {"~c", 17}}, 20, 3 * kBlend, "c"},
        {{{"~b", 15}, {"~a", 17}}, 0, kBlend, "a"},
        {{{"~b", 10}, {"~b", 10}, {"~b", 11}}, 10, kBlend, "b"},
        {{{"d", 1}, {"~b", 5}, {"-a", 10}}, 5, kBlend, "b"},  // the last takes the slot of the first
        {{{"~b", 15}, {"-a", 1}}, 10, 5.01f, "b"},
        {{{"~b", 15}, {"-b", 5}}, 5, kBlend, "none"},
    };
    for (const auto& [steps, end, longestStep, selected] : kCases) {
        Begin(
            {Zone(), Still("a", {0, 1, 0}), Still("b", {10, 1, 0}, 90), Still("c", {20, 1, 0}), Still("d", {0, 1, 0})});
        // Collects the steps so far, so that a failure names the case it belongs to.
        std::string story;
        float longest = 0;
        for (const auto& [what, frames] : steps) {
            story += what + " ";
            RWS::SendMsg(what.c_str());
            // The message goes out for removals as well, but it is this call that takes the camera
            // away. The deletion is followed by frames, so the blend has to cope with a vanished
            // source or target.
            if (what[0] == '-') Find(what.substr(1))->RegisterForDelete();
            if (what == "pause") Logic::Paused();
            if (what == "run") Logic::Running();
            for (int frame = 0; frame < frames; ++frame) {
                // A copy, taken before the frame runs, because the view has moved on by the time
                // the two are compared.
                const NVec3 before = View().pos;
                Frames();
                longest = std::fmax(longest, Apart(before, View().pos));
            }
        }
        EXPECT_NEAR(View().pos.x, end, 0.01) << story;
        EXPECT_LE(longest, longestStep) << story;
        // No camera in the zone is called "none", so this case expects that nothing is selected
        // after the target of the blend is gone.
        EXPECT_EQ(Director().GetSelectedCamera(), Find(selected)) << story;
    }
}

TEST_F(Cameras, AStackingOneLiesOverTheSelectedUntilItIsGone) {
    // Puts itself at (7, 7, 7) in each update, a place where camera a never is, so one coordinate
    // tells which of the two gives the picture.
    struct Overlay : CBaseCamera {
        Overlay() : CBaseCamera({}, false) { mPlayerSettings.EnablePlayerControl = false; }
        bool IsStackingCamera() const override { return true; }
        void UpdatePosAndOri(float, const TrackingList&) override { SetPosition(7, 7, 7); }
    };
    Begin({Zone(), Still("a", {0, 1, 0})});
    {
        // Lives on the stack inside its own block. Leaving the block destroys it without any call
        // to the director, and the checks after the block rely on that alone to bring camera a and
        // the player's control back.
        Overlay overlay;
        Director().SelectStackingCamera(&overlay);
        Frames();
        // The asker sends an empty message and reads the answer from pData: the frame of the
        // camera on top, here the overlay and not the selected a.
        RWS::CMsg frame(CamMsgGetFrame);
        RWS::SendMsg(frame);
        EXPECT_TRUE(View().pos.x == 7 && frame.pData == overlay.GetFrame() && !Director().IsPlayerControlEnabled());
    }
    Frames();
    EXPECT_TRUE(View().pos.x == 0 && Director().GetSelectedCamera() == Find("a") &&
                Director().IsPlayerControlEnabled());
}

TEST_F(Cameras, OneWithAModelCarriesItThroughTheZoneAndTakesItAlong) {
    const auto model = assets::NameGUID("model");
    Open();
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, RwFrameCreate());
    assets::StreamWriter zone;
    // The clump is written out as bytes here and the original destroyed right after. The clump
    // found in the world later is thus one that the zone loaded itself.
    zone.Embed(model, "model", "rwID_CLUMP",
               assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); }));
    RpClumpDestroy(clump);
    zone.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(Floor()));
    // The camera refers to the model by its GUID, so both have to use the same one, and the model
    // comes before the camera in the stream.
    zone.Create(Zone()).Create(Still("a", {1, 2, 3}).Attach(model));
    PutFile("TestZone", zone.Write());
    const auto& clumps = Enter("TestZone")->GetWorld()->clumps;
    Frames();
    ASSERT_EQ(clumps.size(), 1u);
    // Clump and camera share one frame, not two equal ones. Moving the camera moves the model with
    // no copying.
    EXPECT_TRUE(RpClumpGetFrame(clumps.front()) == Find("a")->GetFrame() && NVec3(View().pos) == NVec3(1, 2, 3));
    Find("a")->RegisterForDelete();
    // RegisterForDelete only notes the wish. The frame that follows carries it out, and the clump
    // has to leave the world with its camera.
    Frames();
    EXPECT_TRUE(clumps.empty());
}

// Writes down what cameras tell it.
struct Player : Characters::CPlayerController {
    explicit Player(int pad) {
        SetPadNumber(pad);
        hero.SetPlayerController(this);
    }
    // The hero is a member and outlives this body, so it has to let go of the controller before
    // the controller is gone.
    ~Player() override { hero.SetPlayerController(nullptr); }
    void HandleEvents(RWS::CMsg& msg) override {
        heard += msg.Id->name;
        // The payload is read for this one message, where it is a bool. Other messages may carry
        // something else or nothing, so pData must not be touched for them.
        if (msg.Id->name == "EnablePlayerRender") heard += *static_cast<bool*>(msg.pData) ? ":yes" : ":no";
        heard += " ";
    }
    BareCharacter hero{BareCharacter::kEarth};
    std::string heard;
};

TEST_F(Cameras, PlayersGetBackWhatACameraTookFromThem) {
    Begin({Zone(), Still("a", {}), Still("b", {}).Section("CBaseCamera").Flag(8, false).Flag(9, false)});
    Player first(0), second(1);
    first.heard = second.heard = "";  // that they have joined
    // No frames pass between the messages. Selecting a again says nothing to the players, "~b"
    // takes control and rendering from them at the start of the blend, and the last "a" gives both
    // back exactly once.
    for (const char* msg : {"a", "~b", "a"}) RWS::SendMsg(msg);
    EXPECT_EQ(first.heard, "DisablePlayerControl EnablePlayerRender:no EnablePlayerControl EnablePlayerRender:yes ");
    EXPECT_EQ(second.heard, first.heard);
}

TEST_F(Cameras, TheViewStaysWithTheFirstPlayerWhenASecondJoins) {
    Begin({Zone(), Still("a", {}).I32(3, 0)});
    Player first(0), second(1);
    first.heard = second.heard = "";  // that they have joined
    // The two heroes stand on opposite sides of a camera at the origin. The first turns the view
    // to x = 1. If the second were followed it would swing to x = -1, so the same expectation
    // holds for both rounds.
    for (const auto& [player, x] : {std::pair{&first, 5.0f}, {&second, -5.0f}}) {
        StTrackingDetails details(&player->hero);
        details.pos = {x, 0, 0};
        details.flags = eTracking_Position;
        RWS::SendMsg(CamMsgAddToTrackingDetails, &details);
        Frames();
        EXPECT_NEAR(View().at.x, 1, 0.001);
    }
}

TEST_F(Cameras, AShakenOneEndsWhereItStood) {
    const NVec3 place(1, 2, 3);
    Begin({Zone(), Still("a", place), Still("b", {})});
    // The bound of 0.71 m below is just above 0.5 * sqrt(2) = 0.707.
    CameraShakeParameters shake{0.5f, 0.3f, 0, 0};
    // Each shake starts while the one before is still going. The distance is measured from the
    // resting place each time, so offsets that added up would break the bound or leave the camera
    // displaced at the end.
    for (int shakes = 0; shakes < 3; ++shakes) {
        RWS::SendMsg(CamMsgShakeCamera, &shake);
        Frames(2);
        EXPECT_TRUE(Apart(View().pos, place) > 0 && Apart(View().pos, place) < 0.71f && Director().GetShakeBlur() > 0);
    }
    Frames(9);
    EXPECT_TRUE(NVec3(View().pos) == place && Director().GetShakeBlur() == 0);
    RWS::SendMsg(CamMsgShakeCamera, &shake);
    Frames(2);
    RWS::SendMsg("b");
    // Switching away in mid-shake must put the camera back at once, without waiting for another
    // frame. Otherwise it would be found displaced when next selected.
    EXPECT_TRUE(Find("a")->GetNVecPos() == place) << "left in the midst of it";
}

TEST_F(Cameras, AZoomStaysUntilItIsEnded) {
    Begin({Zone(), Ground(), Still("a", {0, 0, -10}).Flag(6, false), Still("b", {})});
    StickWalker hero({0, 0, 0});
    Frames();
    Logic::Paused();
    TargetZoomParameters zoom{1, 0};
    RWS::SendMsg(CamMsgStartTargetZoom, &zoom);
    // Zooming follows game time, so these three frames leave the field of view at its 60 degrees.
    Frames(3);
    EXPECT_EQ(Find("a")->GetFOV(), 60) << "no time passes";
    Logic::Running();
    Frames(40);
    EXPECT_NEAR(Find("a")->GetFOV(), 18.43, 0.01);
    RWS::SendMsg(CamMsgEndTargetZoom);
    Frames(15);
    // Ending the zoom leads back over a second. After 15 of 30 frames the angle is halfway, (18.43
    // + 60) / 2 = 39.2 degrees.
    EXPECT_NEAR(Find("a")->GetFOV(), (18.43 + 60) / 2, 0.01);
    RWS::SendMsg("b");
    // The way back is only half done here, but a cut to another camera resets the angle at once.
    EXPECT_EQ(Find("a")->GetFOV(), 60);
}

TEST_F(Cameras, AStaticOneTurnsAsItsModeAllows) {
    const struct {
        int mode;
        float mostTilt;
        NVec3 hero, look;
    } kCases[] = {
        {0, 89, {3, 0, 4}, {3, -5, 4}},       {1, 89, {3, 0, 4}, {0, 0, 1}}, {2, 89, {3, 0, 4}, {0, -5, 4}},
        {3, 89, {3, 0, 4}, {3, 0, 4}},        {9, 89, {3, 0, 4}, {0, 0, 1}}, {0, 30, {3, 0, 4}, {3, -2.88675f, 4}},
        {0, 89, {0.1f, 0, 0}, {1.5f, -5, 0}},  // pushed away
        {0, 89, {0, 0, 0}, {0, 0, 1}},         // straight below: it keeps its axes
    };
    // Taken by value and not by reference, because look is normalized in place and the table is
    // const.
    for (auto [mode, mostTilt, place, look] : kCases) {
        Begin({Zone(), Still("a", {0, 5, 0}).I32(3, mode).Real(4, mostTilt).Flag(6, false)});
        StickWalker hero(place);
        Frames();
        look.Normalize();
        EXPECT_LT(Apart(View().at, look), 0.001f) << "mode " << mode << ", tilt " << mostTilt << ", at " << place.x;
    }
}

TEST_F(Cameras, TheFlyCamTakesTheStick) {
    Begin({Zone(), Still("a", {0, 1, 0})});
    RWS::DebugMenu::CDebugMenuManager::GetInst().GetRoot().Find("Fly Cam")->Find("Enable")->SetValue("1");
    host::remote(0).stickY = 96;
    host::remote(0).buttons = WPAD_BUTTON_UP;
    Frames(30);
    // In 30 frames, which is one second, the stick carries the view 24 m ahead and the button
    // lifts it by 3.8 m from its height of 1.
    EXPECT_LT(Apart(View().pos, {0, 1 + 3.8f, 24}), 0.01f);
    // Assigning the whole remote also clears the stick's forward push and the button from before,
    // so that what follows is a pure turn.
    host::remote(0) = {.connected = true, .nunchuk = true, .buttons = WPAD_BUTTON_Z, .stickX = 96};
    Frames(9);
    EXPECT_LT(Apart(View().at, {-1, 0, 0}), 0.02f) << "a quarter turn to the picture's right";
    // Entering a zone, even the same one, has to switch the fly camera off, or the new zone would
    // start under debug control.
    Enter("TestZone");
    EXPECT_FALSE(Director().IsFlyCamEnabled());
}

// Draws a small white disc that faces the camera, and finds it in the picture.
struct Ball : RWS::CEventHandler {
    Ball() { LinkMsg(RWS::iMsgRenderPrepared); }
    void HandleEvents(RWS::CMsg&) override {
        RwIm3DVertex rim[32];
        for (size_t corner = 0; corner < std::size(rim); ++corner) {
            // 32 corners at even angles on a circle of radius 0.3 m, spanned by the view's own
            // right and up axes. That keeps the disc facing the camera, so it should look round on
            // screen.
            const float angle = RWS::Utils::DegToRad(360.0f * static_cast<float>(corner) / std::size(rim));
            const NVec3 point =
                centre + (NVec3(View().right) * std::cos(angle) + NVec3(View().up) * std::sin(angle)) * 0.3f;
            RwIm3DVertex& vertex = rim[corner];
            vertex.x = point.x, vertex.y = point.y, vertex.z = point.z;
            vertex.r = vertex.g = vertex.b = vertex.a = 255;
        }
        // The defaults go first, since they would undo the two settings after them. Culling is off
        // so that the winding of the fan does not matter, and no texture is bound so that the
        // white of the vertices shows.
        RWS::MainLoop::Render::DefaultState();
        RwRenderStateSet(rwRENDERSTATECULLMODE, rwCULLMODECULLNONE);
        RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
        RwIm3DTransform(rim, std::size(rim), nullptr, rwIM3D_VERTEXXYZ | rwIM3D_VERTEXRGBA);
        RwIm3DRenderPrimitive(rwPRIMTYPETRIFAN);
        RwIm3DEnd();
    }
    // Its middle and size in parts of the picture.
    static std::pair<RwV2d, RwV2d> Measure() {
        const int width = gREVCurrentEFBWidth, height = gREVCurrentEFBHeight;
        std::vector<uint8_t> rgb(static_cast<size_t>(width * height * 3));
        gx::readPixels({0, 0, width, height}, rgb.data());
        // The bounds start inside out, so the first bright pixel sets all four. right and bottom
        // are one past the last such pixel, which makes right - left a width: pixels 10 to 19 give
        // 10 and 20, a width of 10 and a middle of 15.
        int left = width, right = 0, top = height, bottom = 0;
        for (int pixel = 0; pixel < width * height; ++pixel) {
            // Looks at the red byte alone, which is enough for a white disc on a darker picture.
            if (rgb[static_cast<size_t>(pixel) * 3] < 128) continue;
            left = std::min(left, pixel % width), right = std::max(right, pixel % width + 1);
            top = std::min(top, pixel / width), bottom = std::max(bottom, pixel / width + 1);
        }
        const auto part = [](int pixels, int all) { return static_cast<float>(pixels) / static_cast<float>(all); };
        return {{part(left + right, 2 * width), part(top + bottom, 2 * height)},
                {part(right - left, width), part(bottom - top, height)}};
    }
    NVec3 centre;
};

TEST_F(Cameras, PointerRayAndPictureAgreeToThePixel) {
    for (const auto& [wide, lines] : {std::pair{true, 480}, {true, 528}, {false, 480}, {false, 528}}) {
        SCOPED_TRACE(testing::Message() << (wide ? "16:9, " : "4:3, ") << lines << " lines");
        Close();
        // Starts from a copy of the present options, so that those not set here stay as they are.
        // The host takes them when it starts, which is why it is closed first and started anew for
        // each picture format.
        host::Options options = host::options();
        options.wide = wide, options.lines = lines, options.draw = true, options.scale = 1;
        host::start(options);
        Begin({Zone(), Placed("CStaticCamera", "a", At({1, 2, 3}, {1, 2, -3})).Section("CBaseCamera").Real(3, 0.4f)});
        Ball ball;
        const host::Rect picture = host::window().picture;
        const RwV2d size{static_cast<float>(picture.width), static_cast<float>(picture.height)};
        for (const auto& [across, down] : {std::pair{10, 15}, {85, 90}, {50, 50}}) {
            SDL_Event mouse{};
            mouse.type = SDL_MOUSEMOTION;
            mouse.motion.x = picture.x + picture.width * across / 100;
            mouse.motion.y = picture.y + picture.height * down / 100;
            SDL_PushEvent(&mouse);
            // Delivers the pushed mouse event. The frame after it lets the game read the new
            // pointer position before the ray is asked for.
            host::RunCallbacks();
            Frames();
            NVec3 screen, start;
            // Writes the world point at depth 8 under the pointer straight into the ball's centre.
            // The next frame draws the disc there, so its place in the picture tests the ray.
            ASSERT_TRUE(Cursor::GetPointerRay(screen, start, ball.centre, 8, 0));
            Frames();
            const auto [middle, extent] = Ball::Measure();
            // The pointer in the game's own screen units, 640 across and lines down, whatever the
            // window's size. At 10 percent across it is near 64.
            const NVec3 hand(static_cast<float>(mouse.motion.x - picture.x) / size.x * 640,
                             static_cast<float>(mouse.motion.y - picture.y) / size.y * static_cast<float>(lines), 8);
            const RwV3d centre = ball.centre, projected = Find("a")->WorldToScreenSpace(&centre);
            // The drawn disc is measured in whole pixels and gets three quarters of a unit of
            // tolerance. The projection and its way back are pure arithmetic and have to agree far
            // more closely.
            EXPECT_LT(Apart({middle.x * 640, middle.y * static_cast<float>(lines), 8}, hand), 0.75f) << "the picture";
            EXPECT_LT(Apart(projected, hand) + Apart(Find("a")->ScreenToWorldSpace(&projected), centre), 0.01f);
            EXPECT_NEAR(extent.x * size.x / (extent.y * size.y), 1, 0.05) << "it is round";
        }
    }
    // The loop leaves the host running 4:3 with 528 lines and drawing on, so it is closed and
    // started again before the next test.
    Close();
    start(true);
    SetVideoMode();
}

class ThirdPerson : public Cameras {
protected:
    static Packet Follower(const RwMatrix& place = At({3, 9, 2})) {
        return Placed("CHalviCamera", "follow", place).Real(7, 1);
    }
    // "+NAME" switches it on, "-NAME" off. The camera is level with the hero's chest.
    static Packet Settings(const std::string& name, uint32_t priority, float distance, float slack = 1) {
        Packet set("CHalviCamSettings", assets::NameGUID(name));
        set.Section("CHalviCamSettings").Text(0, name).U32(1, priority).Flag(2, name == "first");
        set.Text(3, "+" + name).Text(4, "-" + name).Real(5, slack).Real(6, distance);
        // Fills the remaining numbers with zero, except 10 and 11, which get the 1.3 m of the
        // chest's height.
        for (uint32_t id = 7; id <= 34; ++id) set.Real(id, id == 10 || id == 11 ? 1.3f : 0);
        return set;
    }
    static float Distance(const StickWalker& hero) { return Apart(View().pos, hero.GetChest()); }
};

TEST_F(ThirdPerson, BeginsBehindTheHeroFromWhereverItWasPlaced) {
    RwMatrix downwards = At({0, 9, 0});
    downwards.at = {0, -1, 0}, downwards.up = {0, 0, 1};
    // Besides an ordinary place, the camera starts looking straight down, where its at axis has no
    // heading, and at the very point of the hero's chest, where there is no direction between the
    // two. None of these may influence where it begins.
    for (const auto& [place, slack] : {std::pair{At({3, 9, 2}), 1.0f}, {downwards, 1.0f}, {At({0, 1.3f, 0}), 0.0f}}) {
        Begin({Zone(), Ground(), Follower(place), Settings("first", 0, 5, slack)});
        EXPECT_TRUE(NVec3(View().pos) == place.pos) << "without a hero it stands";
        StickWalker hero({0, 0, 0});
        hero.m_heading = std::numbers::pi_v<float> / 2;
        Frames(1);
        // The hero faces +x, so the camera stands at the far end of its band behind him: 5 + 1 = 6
        // m gives x = -6.
        EXPECT_LT(Apart(View().pos, {-5 - slack, 1.3f, 0}) + Apart(View().at, {1, 0, 0}), 0.01f);
    }
}

TEST_F(ThirdPerson, MovesOnlyAtTheEndsOfItsBandAndBlendsBetweenSettings) {
    Begin({Zone(), Ground(), Follower(), Settings("first", 1, 5), Settings("equal", 1, 9), Settings("near", 2, 2, 0)});
    StickWalker hero({0, 0, 0});
    Frames();
    // The band is 4 to 6 m and the camera begins at z = -6. A hero at -1.5 is 4.5 m away and moves
    // nothing. At -3 he would be too near, so the camera backs off to -7, and at 2 too far, so it
    // follows to -4.
    for (const auto& [z, cameraZ] : {std::pair{-1.5f, -6.0f}, {-3, -7}, {2, -4}}) {
        hero.SetPosition(0, 0, z);
        Frames();
        EXPECT_NEAR(View().pos.z, cameraZ, 0.001);
    }
    const struct {
        const char* msg;
        int frames;
        float distance;
    } kSteps[] = {{"+equal", 40, 6}, {"+near", 15, 4},  {"", 16, 2},
                  {"-near", 31, 4},  {"-first", 31, 8}, {"-equal", 31, 8}};
    for (const auto& [msg, frames, distance] : kSteps) {
        RWS::SendMsg(msg);
        Frames(frames);
        EXPECT_NEAR(Distance(hero), distance, 0.01) << msg;
    }
}

// Remembers the latest alpha that the camera sends out for the hero. It stays at -1 until a first
// message comes.
struct Fading : RWS::CEventHandler {
    Fading() { ReplaceLinkedMsg(update, CameraAlphaUpdateStr); }
    void HandleEvents(RWS::CMsg& msg) override { alpha = *static_cast<float*>(msg.pData); }
    RWS::CEventId update;
    float alpha = -1;
};

TEST_F(ThirdPerson, ComesInAtOnceAtAWallAndGoesOutSlowly) {
    RpMesh mesh = Floor();
    Scene::AddSquare(mesh, {0, 2, -1.5f}, {2, 0, 0}, {0, 2, 0});
    Begin({Zone(), Ground(), Follower(), Settings("first", 0, 6, 0)}, mesh);
    StickWalker hero({0, 0, 0});
    Fading fading;
    Frames();
    // The wall cuts the 6 m down to 9/7 = 1.286 m in a single frame, as the camera must not stay
    // behind it. The alpha grows from 0 at 1 m to 1 at 1.7 m, which makes 0.286 / 0.7 = 0.41 here.
    EXPECT_NEAR(Distance(hero), 6 * 1.5 / 7, 0.01);
    EXPECT_NEAR(fading.alpha, (6 * 1.5 / 7 - 1) / 0.7, 0.02);
    hero.SetPosition(0, 0, 7);
    Frames(15);
    // With the wall now far behind him there is room for the full 6 m, but the camera goes out at
    // 4 m a second: 15 frames add 2 m, to 3.286.
    EXPECT_NEAR(Distance(hero), 6 * 1.5 / 7 + 2, 0.01);
    Logic::Paused();
    Frames(30);
    // Thirty more frames would take it well beyond 3.3 m if the pause did not hold it.
    EXPECT_TRUE(Distance(hero) < 3.3f && fading.alpha == 1);
}

TEST_F(ThirdPerson, LeavesNoFadedHeroBehind) {
    RpMesh mesh = Floor();
    Scene::AddSquare(mesh, {0, 2, -1.5f}, {2, 0, 0}, {0, 2, 0});
    // Three ways to leave: a cut, a blend and the removal of the camera. Each has to send a last
    // alpha of 1, and for the blend that is due within 3 frames, long before its 30 are over.
    for (const std::string leaving : {"a", "~a", "removed"}) {
        Begin({Zone(), Ground(), Follower(), Settings("first", 0, 6, 0), Still("a", {})}, mesh);
        StickWalker hero({0, 0, 0});
        Fading fading;
        Frames();
        const float atTheWall = fading.alpha;
        RWS::SendMsg(leaving.c_str());
        if (leaving == "removed") Find("follow")->RegisterForDelete();
        Frames(3);
        EXPECT_TRUE(atTheWall < 0.5f && fading.alpha == 1) << leaving;
    }
}

TEST_F(ThirdPerson, GoesOutSlowlyWhileItSwingsToo) {
    RpMesh mesh = Floor();
    Scene::AddSquare(mesh, {0, 2, -3}, {1, 0, 0}, {0, 2, 0});
    Begin({Zone(), Ground(), Follower(), Settings("first", 0, 6, 0)}, mesh);
    StickWalker hero({0, 0, 0});
    Frames();
    float mostOutwards = 0;
    // Walking aside takes the wall out of the camera's line. The distance grows again while the
    // camera turns, and the largest growth in a frame is still 4 m a second, 0.133 m.
    while (hero.SteerTowards(5, 5)) {
        const float before = Distance(hero);
        Frames();
        mostOutwards = std::fmax(mostOutwards, Distance(hero) - before);
    }
    EXPECT_NEAR(mostOutwards, 4 / 30.0, 0.001);
}

TEST_F(ThirdPerson, SwingsRoundACornerBehindAHeroWhoRuns) {
    // Runs the same course twice, differing in one value of the camera. The run with 100 is the
    // yardstick: with 2 the camera has to stay more than a metre farther from the hero at its
    // closest and end up turned more towards +x.
    const auto runPast = [&](float swingsFrom) {
        RpMesh mesh = Floor();
        Scene::AddSquare(mesh, {2.5f, 2, -3}, {1.5f, 0, 0}, {0, 2, 0});
        Begin({Zone(), Ground(), Follower().Real(6, swingsFrom), Settings("first", 0, 6, 0)}, mesh);
        StickWalker hero({0, 0, 0});
        Frames();
        float nearest = Distance(hero);
        while (hero.SteerTowards(8, 2)) {
            Frames();
            nearest = std::fmin(nearest, Distance(hero));
        }
        return std::pair{nearest, View().at.x};
    };
    const auto [nearest, look] = runPast(2);
    const auto [nearestWithout, lookWithout] = runPast(100);
    EXPECT_GT(nearest, nearestWithout + 1);
    EXPECT_GT(look, lookWithout);
}

TEST_F(ThirdPerson, TheShootButtonBringsItBehindTheHero) {
    Begin({Zone(), Ground(), Follower(), Settings("first", 0, 5)});
    StickWalker hero({0, 0, 0});
    Frames();
    hero.m_heading = std::numbers::pi_v<float> / 2;
    Frames(5);
    EXPECT_LT(Apart(View().at, {0, 0, 1}), 0.001f) << "not by itself";
    host::remote(0).buttons = WPAD_BUTTON_Z;
    Frames(8);
    // The turn follows the square root of time, quick at first. After 8 of 30 frames it has done
    // sqrt(8/30) = 0.516 of the quarter circle, and the sine of that angle is 0.725.
    EXPECT_NEAR(View().at.x, std::sin(std::numbers::pi / 2 * std::sqrt(8 / 30.0)), 0.01);
    Frames(25);
    // The cast holds because "follow" is created as a CHalviCamera by Follower.
    const auto* camera = static_cast<CHalviCamera*>(Find("follow"));
    EXPECT_TRUE(Apart(View().pos, {-6, 1.3f, 0}) < 0.01f && camera->IsFreeCamActive());
    // Letting go of the button ends the free camera, though the camera is already in place behind
    // the hero.
    Press(0);
    EXPECT_FALSE(camera->IsFreeCamActive());
}

TEST_F(ThirdPerson, LooksUpASlopeAndDownIt) {
    // Ground rising 3 m in 10 m slopes by atan(0.3) = 0.29 radians. The expected tilt is not the
    // same both ways: about 0.2 upwards but 0.335 downwards.
    for (const auto& [rise, tilt] : {std::pair{3.0f, 0.2f}, {-3.0f, -0.335f}}) {
        RpMesh slope;
        Scene::AddSquare(slope, {0, 0, 0}, {0, rise, 10}, {10, 0, 0});
        Begin({Zone(), Ground(), Follower(), Settings("first", 0, 3)}, slope);
        StickWalker hero({0, 0, 0});
        Frames(30);
        // at has length one, so the arc sine of its height is the tilt in radians.
        EXPECT_NEAR(std::asin(View().at.y), tilt, 0.051);
    }
}

}  // namespace
