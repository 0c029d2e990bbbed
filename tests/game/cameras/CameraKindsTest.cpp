// The cameras that a level lays out, each by itself.
#include <algorithm>
#include <functional>

#include "game/AI/Manager.h"
#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"
#include "game/Objects/Cameras/GRConstraint/PolygonFence.h"
#include "game/Objects/Cameras/Small/CameraPair.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/QuorveFrameWork/Messages/CRegisteredMsgs.h"
#include "game/QuorveFrameWork/Resources/CAssetList.h"
#include "game/System/Audio/Manager.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/Walker.h"
#include "tests/game/audio/Tones.h"
#include "tests/game/cameras/CameraGame.h"

namespace {

using namespace Camera;
using Points = std::vector<RwV3d>;

// Tests level cameras by laying them out in a small zone, feeding them heroes and comparing where
// they stand and look with places worked out by hand. Begin loads the packets and Watch drives the
// camera named "a" directly, while Frames runs the whole game where triggers or sequences matter.
// The derived fixtures add rails, shapes and flights. Splines and polygons go into m_resources as
// a packet is built, so such a packet belongs to the very next Begin.
class CameraKinds : public CameraGame {
protected:
    static constexpr float kStep = 1 / 30.0f;

    RWSGUID AddSpline(const char* name, const Points& points, bool closed = false) {
        const RpSpline spline{closed ? rpSPLINETYPECLOSEDLOOPBSPLINE : rpSPLINETYPEOPENLOOPBSPLINE, points};
        m_resources.Embed(assets::NameGUID(name), name, "rwID_SPLINE",
                          assets::WriteObject([&](RwStream* stream) { return RpSplineStreamWrite(&spline, stream); }));
        return assets::NameGUID(name);
    }
    RWSGUID AddPolygon(const Points& corners) {
        assets::Bytes area;
        area.U32(static_cast<uint32_t>(corners.size()));
        for (const RwV3d& corner : corners) area.Real(corner.x).Real(corner.y).Real(corner.z);
        m_resources.Embed(assets::NameGUID("area"), "area", "rwID_POLYAREA", assets::WrapResource(area));
        return assets::NameGUID("area");
    }

    // Updates the camera "a" so often, with heroes who stand there and look one way.
    static void Watch(const std::vector<NVec3>& heroes, int updates = 1, float dt = kStep, NVec3 look = {0, 0, 1}) {
        TrackingList tracked(heroes.size());
        for (size_t index = 0; index < heroes.size(); ++index) {
            tracked[index].pos = heroes[index];
            tracked[index].dir = look;
            tracked[index].flags = eTracking_Character;
        }
        while (updates-- > 0) Find("a")->UpdatePosAndOri(dt, tracked);
    }
    static NVec3 Eye() { return Find("a")->GetNVecPos(); }
    // Without a direction only the place counts.
    static testing::AssertionResult Stands(const NVec3& place, const NVec3& look = {}, float within = 0.01f) {
        const NVec3 eye = Eye(), at = Find("a")->GetAt();
        if (Apart(eye, place) < within && (look == NVec3() || Apart(at, Direction(look)) < within)) {
            return testing::AssertionSuccess();
        }
        return testing::AssertionFailure() << "it stands at " << eye.x << ' ' << eye.y << ' ' << eye.z
                                           << " and looks along " << at.x << ' ' << at.y << ' ' << at.z;
    }
};

// The hero at x = 12 looks along x, so the follower's goal is 12 - 4 = 8 and it looks 3 ahead of
// him, at 15. With a share of 0.5 two steps take it from 0 to 4 to 6, which leaves a look of {9,
// -2, 0}.
TEST_F(CameraKinds, FollowersGlideAlikeAtAnyRate) {
    const auto follow = [](float share) {
        return Placed("CFollowCamera", "a", At({0, 2, 0})).Real(0, 4).Real(1, 2).Real(2, 3).Real(3, share);
    };
    const auto boss = [](const RwMatrix& place, float degrees) {
        return Placed("CYarloCam", "a", place).Real(0, 6).Real(1, 3).Real(3, degrees).Real(4, 1);
    };
    // Tells the camera's own axes from the world's: 6 back against its at is upwards here, and 3
    // along its up is z.
    RwMatrix downwards;
    downwards.at = {0, -1, 0}, downwards.up = {0, 0, 1};
    const struct {
        Packet camera;
        NVec3 place, look;
    } kCases[] = {
        {follow(1), {8, 2, 0}, {7, -2, 0}},           {follow(0.5f), {6, 2, 0}, {9, -2, 0}},
        {follow(0), {0, 2, 0}, {15, -2, 0}},          {boss(At({}), -45), {12, 3, -6}, {0, -1, 1}},
        {boss(downwards, 0), {12, 6, 3}, {0, -1, 0}},
    };
    for (const auto& [camera, place, look] : kCases) {
        for (const int rate : {1, 2}) {
            Begin({Zone(), camera});
            // Two updates of 1/30 s or four of 1/60 s cover the same time, so a share applied per
            // update without regard to dt would fail the second round.
            Watch({{12, 0, 0}}, 2 * rate, kStep / static_cast<float>(rate), {1, 0, 0});
            EXPECT_TRUE(Stands(place, look)) << rate;
        }
    }
}

// A deflection of 30 has no effect. One of 96 held for 30 frames moves the camera by 10 or turns
// it by 90 degrees, and with A held the forward push tilts it down instead.
TEST_F(CameraKinds, TheStickFliesAControllerCamera) {
    const struct {
        int8_t x, y;
        uint16_t buttons;
        NVec3 place, look;
    } kCases[] = {
        {30, 30, 0, {}, {0, 0, 1}},
        {0, 96, 0, {0, 0, 10}, {0, 0, 1}},
        {96, 0, 0, {}, {-1, 0, 0}},
        {0, 96, WPAD_BUTTON_A, {}, {0, -1, 0}},
    };
    for (const auto& [x, y, buttons, place, look] : kCases) {
        Begin({Zone(), Placed("CControllerCamera", "a", At({}))
                           .Real(0, 90)
                           .Text(3, "MSG_STICK_X")
                           .Text(4, "MSG_STICK_Y")
                           .Text(7, "INQ_ACTN_JUMP")});
        host::remote(0) = {.connected = true, .nunchuk = true, .buttons = buttons, .stickX = x, .stickY = y};
        Frames(30);
        // Lets go of the stick, since the next Begin already runs frames and would fly the new
        // camera off before its own case starts.
        host::remote(0) = {.connected = true, .nunchuk = true};
        EXPECT_TRUE(Stands(place, look));
    }
}

TEST_F(CameraKinds, APairShowsItsLowChildUntilItIsToggled) {
    Begin({Zone(), Still("low", {0, 1, 0}, 40), Placed("CStaticCamera", "high", At({0, 9, 0}, {1, 0, 0}), 80),
           Placed("CameraPair", "a", At({7, 7, 7})).Text(0, "which high").Text(1, "which low")});
    RWS::SendMsg("a");
    Watch({{}}, 20);
    EXPECT_TRUE(Stands({0, 1, 0}, {0, 0, 1}) && Find("a")->ViewWindow() == Find("low")->ViewWindow());
    CameraPair::m_PosToggle = true;
    // A crossing takes 0.5 s, so this is half way: 5 between heights 1 and 9, 60 between angles 40
    // and 80. Another 0.3 s overshoots the end, where it must stop.
    Watch({{}}, 1, 0.25f);
    EXPECT_TRUE(Stands({0, 5, 0}, {1, 0, 1}) && std::fabs(Find("a")->GetFOV() - 60) < 0.01f);
    Watch({{}}, 1, 0.3f);
    EXPECT_TRUE(Stands({0, 9, 0}, {1, 0, 0}));
    // The toggle is static and outlives the zone, so it has to be false again before the test
    // ends.
    CameraPair::m_PosToggle = false;
    Watch({{}}, 1, 1);
    Find("low")->SetPosition(3, 3, 3);
    Find("high")->RegisterForDelete();
    Frames();
    Watch({{}});
    EXPECT_TRUE(Stands({0, 1, 0})) << "with one child it stands still";
}

TEST_F(CameraKinds, TheMapZoomsToOneIconAtATime) {
    const NVec3 overview(0, 60, -30), down(0, -2, 1);
    Begin({Zone(), Placed("CMapCamera", "a", At(overview, down)).Text(0, "in").Text(1, "out")});
    for (RwV3d icon : {RwV3d{-20, 0, 10}, {20, 0, 10}}) {
        // The near view lies on the line from the icon to {0, 40, -30}, 32 away from the icon. For
        // {-20, 0, 10} the look is {-20, -40, 40} / 60, which gives about {-9.3, 21.3, -11.3}.
        const NVec3 look = Direction(NVec3(icon) - NVec3(0, 40, -30)), near = NVec3(icon) - look * 32;
        RwV3d other{0, 0, 99};
        // Starts as the wrong answer, so the check fails unless the camera writes the right one.
        bool left = icon.x > 0;
        RWS::SendMsg("in", &icon);
        RWS::SendMsg("in", &other);
        RWS::SendMsg("CurrentIconLeftOfCamera", &left);
        Watch({}, 1, 0.35f);
        EXPECT_TRUE(Stands((overview + near) / 2) && left == (icon.x < 0));
        Watch({}, 20);
        EXPECT_TRUE(Stands(near));
        EXPECT_NEAR(Find("a")->GetRight().DotProduct(look), icon.x < 0 ? 0.342 : -0.342, 0.001) << "20 degrees aside";
        // A zoom takes 0.7 s. The first icon leaves by one, given 22 updates or 0.73 s; the second
        // leaves by a message that must work at once, without an update.
        RWS::SendMsg(left ? "out" : "SetCamZoomedOut");
        Watch({}, left ? 22 : 0);
        EXPECT_TRUE(Stands(overview, down));
    }
}

class RailCamera : public CameraKinds {
protected:
    // The way goes from z = 0 to 20. The rail is half as long, and lies beside its middle.
    Packet Rail(const Points& rail = {{-10, 0, 5}, {-10, 0, 15}}, const Points& way = {{0, 0, 0}, {0, 0, 20}}) {
        return Placed("CConstraintCamera", "a", At({}), 90)
            .Attach(AddSpline("rail", rail))
            .Attach(AddSpline("way", way))
            .Real(4, 0);
    }
    static void Tell(const char* msg, float value) { RWS::SendMsg(msg, &value); }
};

// The share of the way that the players have covered is carried over to the rail: z = 4 of 20 is
// 0.2, and 5 + 0.2 * 10 is 7. Past the end it stays at 1. Two heroes count by their middle; 12
// apart they leave the camera on the rail, 20 apart they push it 3 back, or 2 under a dolly limit
// of 2.
TEST_F(RailCamera, StandsWhereThePlayersHaveComeTo) {
    const struct {
        std::vector<std::pair<const char*, float>> told;
        std::vector<NVec3> heroes;
        NVec3 place, look;
    } kCases[] = {
        {{}, {{2, 0, 4}}, {-10, 0, 7}, {12, 0, -3}},
        {{}, {{0, 0, 30}}, {-10, 0, 15}, {10, 0, 15}},
        {{{"CamSetYOffset", 5}}, {{0, 0, 10}}, {-10, 0, 10}, {2, 1, 0}},
        {{{"CamSetLookAtInfluence", 1}}, {{3, 7, 10}}, {-10, 0, 10}, {1, 0, 0}},
        {{{"CamSetMaxSplineOffset", 6}, {"CamSetMaxTargetDist", 19}}, {{0, 0, 10}}, {-7, 0, 10}, {1, 0, 0}},
        {{{"CamSetMaxSplineOffset", 6}, {"CamSetMaxTargetDist", 4}}, {{0, 0, 10}}, {-4, 0, 10}, {1, 0, 0}},
        {{{"CamSetMinSplineOffset", 6}, {"CamSetMinTargetDist", 50}}, {{0, 0, 10}}, {-10, 0, 10}, {1, 0, 0}},
        {{}, {{0, 0, 4}, {0, 0, 16}}, {-10, 0, 10}, {1, 0, 0}},
        {{}, {{0, 0, 0}, {0, 0, 20}}, {-13, 0, 10}, {1, 0, 0}},
        {{}, {{0, -9, 10}, {0, 9, 10}}, {-19, 0, 10}, {1, 0, 0}},
        {{{"CamSetCoopDollyMax", 2}}, {{0, 0, 0}, {0, 0, 20}}, {-12, 0, 10}, {1, 0, 0}},
    };
    for (const auto& [told, heroes, place, look] : kCases) {
        Begin({Zone(), Still("first", {}), Rail()});
        for (const auto& [msg, value] : told) Tell(msg, value);
        Watch(heroes, 1, 0);
        EXPECT_TRUE(Stands(place, look) && Find("a")->IsSelected());
    }
}

TEST_F(RailCamera, GlidesBetweenRailsAndOnlyTurnsWithoutOne) {
    Begin(
        {Zone(), Rail(),
         Packet("CConstraintCameraSettings", {}).Section("CConstraintCameraSettings").Text(0, "quick").Real(4, 0.5f)});
    RpSpline other{rpSPLINETYPEOPENLOOPBSPLINE, {{-20, 0, 0}, {-20, 0, 20}}};
    Watch({{0, 0, 10}});
    // The new rail lies 10 further out. Updates without time must not move the camera; two half
    // steps close a tenth of the gap, down to -11. With the 0.5 of "quick" one step closes half of
    // the remaining 9, down to -15.5.
    RWS::SendMsg("CamSwitchSpline", &other);
    Watch({{0, 0, 10}}, 5, 0);
    Watch({{0, 0, 10}}, 2, kStep / 2);
    EXPECT_TRUE(Stands({-11, 0, 10}));
    RWS::SendMsg("quick");
    Watch({{0, 0, 10}});
    EXPECT_TRUE(Stands({-15.5f, 0, 10}));
    Watch({});
    Watch({{0, 0, 4}});
    EXPECT_TRUE(Stands({-20, 0, 4}, {20, 3, 0})) << "it cuts to whoever comes after nobody";
    // A switch without a spline takes the rail away. The camera stays where it is and aims 3 above
    // the hero, who is at y = -3, so the look is level.
    RWS::SendMsg("CamSwitchSpline");
    Watch({{-20, -3, 30}}, 300);
    EXPECT_TRUE(Stands({-20, 0, 4}, {0, 0, 1}));
}

// A hero at z = 4 has come 0.2 of the way. Reversing either spline makes that 0.8 and z = 16;
// reversing both cancels out. A reversal done to the kept spline itself would come undone on the
// second visit, hence three visits.
TEST_F(RailCamera, ABoxReversesItsSplinesAlikeOnEveryVisit) {
    const struct {
        bool path, way;
        float z;
    } kCases[] = {{false, false, 4}, {true, false, 16}, {false, true, 16}, {true, true, 4}};
    for (const auto& [path, way, z] : kCases) {
        Packet box("AreaTriggerBoxCamera", assets::NameGUID("box"));
        box.Attach(AddSpline("box.rail", {{-20, 0, 0}, {-20, 0, 20}}))
            .Attach(AddSpline("box.way", {{0, 0, 0}, {0, 0, 20}}))
            .Place(At({50, 0, 0}));
        box.Section("AreaTriggerBase").Flag(0, true).I32(3, 1).I32(5, 0);
        box.Section("AreaTriggerBoxCamera").Flag(8, path).Flag(9, way);
        Begin({Zone(), Rail(), box});
        for (int visit = 0; visit < 3; ++visit, Enter("TestZone")) {
            Walker hero;
            hero.SetPosition(50, 0, 0);
            Frames(2);
            Watch({{0, 0, 4}});
            EXPECT_TRUE(Stands({-20, 0, z}, {20, 0, 4 - z})) << path << way << visit;
        }
    }
}

class ShapeCamera : public RailCamera {
protected:
    // It keeps 5 m, without any lag, at up to 30 m a second.
    static Packet Bound(const RwV3d& place = {0, 3, -9}) {
        return Placed("CGRConstraintCamera", "a", At(place))
            .Real(0, 5)
            .Real(2, 30)
            .Real(18, 80)
            .Flag(26, false)
            .Real(24, 0);
    }
    Packet InYard(const RwV3d& place = {0, 3, -4}) {
        return Bound(place)
            .Attach(AddPolygon({{-6, 1, -6}, {6, 1, -6}, {6, 1, 20}, {-6, 1, 20}}))
            .Real(13, 3)
            .Real(14, 9)
            .Real(15, 100);
    }
    Packet OnLine() { return Bound().Attach(AddSpline("line", {{0, 3, -20}, {0, 3, 0}, {0, 3, 20}})); }
};

// The shape limits the goal: with the hero at z = -4 the camera would want -8, but the yard ends
// at -6. In "tilts along it" the hero is {2.4, -1.8, 4} away, which has length 5, and the look
// drops only the sideways 2.4.
TEST_F(ShapeCamera, KeepsItsDistanceWithinItsShape) {
    const struct {
        const char* what;
        // A function, not a packet: building it adds its spline or polygon to m_resources, and
        // Begin uses those up, so it must be built just before its own zone.
        std::function<Packet()> camera;
        NVec3 hero, place, look;
    } kCases[] = {
        {"plane", [] { return Bound(); }, {}, {0, 3, -4}, {0, -3, 4}},
        {"lifted", [] { return Bound().Real(13, 9).Real(14, 2); }, {}, {0, 5, -4}, {0, -5, 4}},
        {"ahead, higher", [] { return Bound().Flag(26, true).Real(1, 1).Real(21, 2); }, {}, {0, 3, -4}, {0, 0, 1}},
        {"tilt limit", [] { return Bound().Real(18, 0); }, {}, {0, 3, -4}, {0, 0, 1}},
        {"fixed",
         [] {
             return Bound({9, 3, 0}).I32(17, 1);
         },
         {},
         {4, 3, 0},
         {0, 0, 1}},
        {"tilts only",
         [] {
             return Bound({3, 0, -4}).I32(17, 2);
         },
         {},
         {3, 0, -4},
         {0, 0, 1}},
        {"right above",
         [] {
             return Bound({0, 3, 0});
         },
         {},
         {0, 3, -4},
         {0, -3, 4}},
        {"polygon", [&] { return InYard(); }, {0, 0, 9}, {0, 3, 5}, {0, -3, 4}},
        {"at its edge",
         [&] {
             return InYard({0, 3, -5.9f});
         },
         {0, 0, -4},
         {0, 3, -6},
         {0, -3, 2}},
        {"under its roof", [&] { return InYard().Real(14, -1); }, {0, 0, 9}, {0, 0, 4}, {0, 0, 1}},
        {"spline", [&] { return OnLine(); }, {0, 0, 9}, {0, 3, 5}, {0, -3, 4}},
        {"at its end", [&] { return OnLine(); }, {0, 3, 40}, {0, 3, 20}, {0, 0, 1}},
        {"along it", [&] { return OnLine().I32(17, 3); }, {0, 0, -14}, {0, 3, -10}, {0, 0, -1}},
        {"tilts along it", [&] { return OnLine().I32(17, 4); }, {2.4f, 1.2f, 9}, {0, 3, 5}, {0, -1.8f, 4}},
    };
    for (const auto& [what, camera, hero, place, look] : kCases) {
        Begin({Zone(), camera()});
        Watch({hero}, 1, 0);
        Watch({hero}, 10);
        EXPECT_TRUE(Stands(place, look)) << what;
    }
}

// From z = -4 it follows for one second. Behind a slow hero it makes 3 m; a faster one adds part
// of the catch-up speed, half at 15 (3 + 7.5) and all of it at 25 (3 + 15).
TEST_F(ShapeCamera, HasASpeedLimitCatchesUpAndComesToRest) {
    const struct {
        float heroSpeed, catchUp, metres;
    } kCases[] = {{9, 15, 3}, {15, 15, 10.5f}, {25, 15, 18}, {25, 0, 3}};
    for (const auto& [heroSpeed, catchUp, metres] : kCases) {
        Begin({Zone(), Bound().Real(2, 3).Real(24, catchUp)});
        for (float step = 0; step <= 30; ++step) Watch({{0, 0, heroSpeed * step * kStep}});
        EXPECT_TRUE(Stands({0, 3, metres - 4})) << heroSpeed;
    }
    Watch({{0, 0, 500}});
    EXPECT_TRUE(Stands({0, 3, 496})) << "too far to glide";

    Begin({Zone(), Bound().Real(2, 1000).Real(10, 0.5f)});
    Watch({{}});
    Watch({{0, 0, 8}}, 60, kStep / 2);
    EXPECT_TRUE(Stands({0, 3, 3})) << "an eighth is left after a second";
    // Ten more seconds of the same damping would all but close the gap; it comes to rest 0.037
    // short instead, and the narrow tolerance tells the two apart.
    Watch({{0, 0, 8}}, 300);
    EXPECT_TRUE(Stands({0, 3, 3.963f}, {}, 0.003f));
}

// A hero at z = -5 would draw the camera to -9, but it stays at -7 until he has been at 4. After
// that the same place gives -9, and a new cut to the camera does not renew the lock.
TEST_F(ShapeCamera, StaysAtItsStartUntilTheHeroHasLeftOnce) {
    for (const bool polygon : {false, true}) {
        Begin({Zone(), (polygon ? InYard({0, 3, -7}) : Bound({0, 3, -7})).Flag(5, true).Flag(6, true).Real(9, 80)});
        Watch({{0, 0, -5}}, 30);
        EXPECT_TRUE(Stands({0, 3, -7}, {0, -3, 2})) << polygon;
        Watch({{0, 0, 4}}, 30);
        EXPECT_TRUE(Stands({0, 3, 0})) << polygon;
        RWS::SendMsg("a");
        Watch({{0, 0, -5}}, 30);
        EXPECT_TRUE(Stands({0, 3, -9})) << polygon;
    }
}

TEST_F(ShapeCamera, ALeapIntoItsPolygonEndsTheLock) {
    for (const bool leaps : {false, true}) {
        Begin({Zone(), InYard({0, 3, -7}).Flag(6, true).Flag(32, leaps)});
        Watch({{0, 0, -3.5f}}, 30);
        EXPECT_TRUE(Stands({0, 3, leaps ? -6.0f : -7.0f}));
    }
}

// The reset goes by the direction in the record, along x, so behind is {-4, 3, 0}. The later
// updates say that the hero looks along z, which must not swing the camera back.
TEST_F(ShapeCamera, AResetPutsItBehindTheHeroUnlessTheLevelForbids) {
    StTrackingDetails hero;
    hero.pos = {};
    hero.dir = {1, 0, 0};
    for (const bool polygon : {false, true}) {
        for (const bool resets : {false, true}) {
            Begin({Zone(), (polygon ? InYard() : Bound()).Flag(29, resets)});
            Watch({{}});
            Find("a")->ResetBehindTarget(kStep, &hero);
            Watch({{}}, 10);
            EXPECT_TRUE(Stands(resets ? NVec3(-4, 3, 0) : NVec3(0, 3, -4))) << polygon;
        }
    }
}

// Half a force averages the unit directions: {-0.8, -0.6, 0} to the hero and {0, 0, 1} of its own
// give {-4, -3, 5}. The amount of 0 comes last to show that the forced look leaves nothing behind.
TEST_F(ShapeCamera, AFixedLookGivesWayToARecordThatForcesIt) {
    TrackingList hero(1);
    hero[0].pos = {};
    hero[0].flags = eTracking_Position | eTracking_ForceLookAt;
    for (const Packet& camera : {Bound({4, 3, 0}).I32(17, 1), Still("a", {4, 3, 0})}) {
        Begin({Zone(), camera});
        for (const auto& [force, look] : {std::pair(0.5f, NVec3(-4, -3, 5)), {1, {-4, -3, 0}}, {0, {0, 0, 1}}}) {
            hero[0].force_lookat_amount = force;
            Find("a")->UpdatePosAndOri(kStep, hero);
            EXPECT_TRUE(Stands({4, 3, 0}, look)) << force;
        }
    }
}

TEST_F(ShapeCamera, LeavesACornerAndGoesRoundALoop) {
    Begin({Zone(), InYard({-5, 3, -5}).Real(13, 0).Real(15, 50)});
    for (float way = 0; way < 4.8f; way += 0.1f) Watch({{-way, 0, -way}});
    EXPECT_GT(Apart(Eye(), {-4.8f, 0, -4.8f}), 2.5f) << "it has passed the hero";

    Points ring;
    const auto onRing = [](float degrees) {
        return NVec3(std::sin(RWS::Utils::DegToRad(degrees)), 0, std::cos(RWS::Utils::DegToRad(degrees))) * 10;
    };
    for (float degrees = 0; degrees < 360; degrees += 15) ring.push_back(onRing(degrees));
    Begin({Zone(), Bound(onRing(-40)).Attach(AddSpline("ring", ring, true)).Flag(30, true)});
    // Going on to 400 degrees crosses the point where the ring closes. A chord of 5 on a radius of
    // 10 spans 2 * asin(0.25) = 28.96 degrees, which is how far the camera trails.
    for (float degrees = 0; degrees <= 400; ++degrees) Watch({onRing(degrees)});
    EXPECT_TRUE(Stands(onRing(400 - 28.96f), {}, 0.05f));
    // An update allows 1 m of gliding, so only a jump gets there. At 180 degrees {-1, 0, 0} points
    // along the ring.
    Watch({onRing(180)}, 1, kStep, {-1, 0, 0});
    EXPECT_TRUE(Stands(onRing(180 - 28.96f), {}, 0.05f)) << "it jumps behind a hero who is far away";
}

// With the hero at 9 the camera stands at 5. When he goes back to 0 it is on his far side and
// either stays there, at 4, or crosses over to -4.
TEST_F(ShapeCamera, KeepsItsSideOfAHeroWhoOvertakesIt) {
    for (const bool keepsSide : {false, true}) {
        Begin({Zone(), OnLine().Flag(16, keepsSide)});
        Watch({{0, 0, 9}});
        Watch({{0, 0, 0}}, 20);
        EXPECT_TRUE(Stands({0, 3, keepsSide ? -4.0f : 4.0f}));
    }
}

TEST_F(ShapeCamera, TakesBackOnlyWhatItCouldHaveSaved) {
    Begin({Zone(), OnLine().Real(2, 3)});
    Watch({{0, 0, 9}}, 60);
    float saved[4];
    ASSERT_EQ(Find("a")->GetCameraDataSize(), 16);
    std::memcpy(saved, Find("a")->GetCameraData(), sizeof saved);
    const float damaged[4] = {NAN, 0, 0, 0};
    Watch({{0, 0, 19}}, 200);
    // Both must be refused, the first for its size, the second for its NaN. The glide to 15 is
    // over by then: 10 m at 0.1 m per update.
    Find("a")->SetCameraData(saved, 12);
    Find("a")->SetCameraData(damaged, 16);
    Watch({{0, 0, 19}});
    EXPECT_TRUE(Stands({0, 3, 15}));
    Find("a")->SetCameraData(saved, 16);
    Watch({{0, 0, 9}});
    EXPECT_TRUE(Stands({0, 3, 5}));
}

// Feeds in splines without length or of a million metres, polygons with no corners or two, NaN,
// and a zero view angle. One hero stands on the shape camera's own start place, where no direction
// leads to him.
TEST_F(ShapeCamera, NoDataLeavesTheViewWithoutNumbers) {
    const Points dot = {{1, 1, 1}, {1, 1, 1}}, endless = {{0, 0, 0}, {1e6f, 0, 0}};
    const std::function<Packet()> kCameras[] = {
        [&] { return Rail(dot, dot); },
        [&] { return Rail(endless, endless); },
        [&] { return Rail().Real(0, NAN).Section("CBaseCamera").Real(2, 0); },
        [&] { return Bound().Attach(AddSpline("dot", dot)).Flag(30, true); },
        [&] { return Bound().Attach(AddPolygon({})); },
        [&] {
            return Bound().Attach(AddPolygon({{0, 0, 0}, {1, 0, 0}})).Real(0, 0);
        },
        [&] { return OnLine().Real(0, NAN).Real(2, NAN).Real(11, -1).I32(17, 9); },
    };
    for (const auto& camera : kCameras) {
        Begin({Zone(), camera()});
        sConstraintCamSettings settings{.SplineAccuracy = 0};
        RpSpline rail{rpSPLINETYPEOPENLOOPBSPLINE, dot};
        for (const NVec3& hero : {NVec3(), NVec3(NAN, 0, 0), NVec3(0, 3, -9)}) {
            Watch({hero}, 2, 0);
            Watch({hero, hero}, 10);
            RWS::SendMsg("CamApplySettings", &settings);
            RWS::SendMsg("CamSwitchLookAtSpline", &rail);
        }
        EXPECT_TRUE(std::isfinite(Eye().Length()) && _rwMatrixNormalError(Find("a")->GetMatrix()) < 0.001f)
            << &camera - kCameras;
    }
}

TEST(PolygonFence, NothingGetsOutThroughAnyCorner) {
    Points corners = {{50, 0, 50}, {70, 0, 51}, {55, 0, 53}, {58, 0, 60}, {54, 0, 56}, {50, 0, 62}};
    for (int winding = 0; winding < 2; ++winding, std::ranges::reverse(corners)) {
        PolygonFence fence;
        fence.Proc_Poly(corners);
        EXPECT_TRUE(fence.IsPointInPoly({54, 0, 54}) && !fence.IsPointInPoly({58, 0, 55}));
        NVec3 camera(52, 0, 52);
        float walked = 0;
        int move = 0;
        for (; move < 20000 && fence.IsPointInPoly(camera); ++move) {
            // Integer division keeps one direction for 20 moves, which presses the camera against
            // a wall; the growing square then scatters the directions.
            const auto angle = static_cast<float>(move / 20 * (move / 20));
            const NVec3 before = camera;
            camera = fence.MoveCamera_Poly(camera, camera + NVec3(std::sin(angle), 0, std::cos(angle)), true);
            walked += (camera - before).Length();
        }
        EXPECT_EQ(move, 20000);
        // Staying inside is not enough: a fence that froze the camera would do that too.
        EXPECT_GT(walked, 3000) << "it slides";
    }
}

class PathCamera : public CameraKinds {
protected:
    // Writes down what the game is told of a sequence.
    struct Audience : RWS::CEventHandler {
        Audience() {
            const char* names[] = {"StartFMAEvent", "DisablePlayerControl", "EnablePlayerControl", "left", "end"};
            for (size_t index = 0; index < std::size(names); ++index) ReplaceLinkedMsg(msgs[index], names[index]);
        }
        void HandleEvents(RWS::CMsg& msg) override {
            // StartFMAEvent is written as on or off by whether it carries data; the other messages
            // appear by name, so heard shows their order as one line.
            heard += msg == msgs[0] ? (msg.pData ? "on " : "off ") : msg.Id->name + " ";
        }
        RWS::CEventId msgs[5];
        std::string heard;
    };
    static Packet Flight() { return Placed("CFmaCamera", "a", At({})).Text(0, "1").Text(1, "end"); }
    static Packet Node(const char* id, const char* next, const RwMatrix& place, float speed, float degrees = 60) {
        Packet node("CFmaCameraNode", assets::NameGUID(id));
        return node.Place(place).Section("CFmaCameraNode").Text(0, id).Text(2, next).Real(4, speed).Real(5, degrees);
    }
};

TEST_F(PathCamera, FliesFromNodeToNodeAndGivesEverythingBack) {
    // Has to be on the disc before Begin, which closes the game and opens it anew.
    putOnDisc("AFX_MixerSettings.csv", kTestMixers);
    Begin({Zone(), Still("still", {}),
           Flight().Flag(5, true).Real(6, 0.5f).Real(7, 0.01f).Real(8, 0.01f).Text(14, "FMV"),
           Node("1", "2", At({0, 5, 0}), 10).Real(3, 1).Text(1, "left"),
           Node("2", "", At({0, 5, 10}, {1, 0, 0}), 0, 80)});
    const Audio::Manager& audio = *Audio::Manager::Instance();
    Audience audience;
    BareCharacter companion(BareCharacter::kAir), enemy(BareCharacter::kEnemy);
    enemy.GetAIController()->SetCharacterType(Characters::E_CharacterFilter_Enemies);
    enemy.GetAIController()->SetEnabled(true);
    const auto state = [&] {
        return std::tuple(companion.GetAIController()->IsEnabled(), enemy.GetAIController()->IsEnabled(),
                          std::string(audio.GetCurrentMixer()->name), Record().GlobalTimeMod);
    };
    RWS::SendMsg("a");
    Watch({}, 1, 0.9f);
    EXPECT_TRUE(Stands({0, 5, 0}, {0, 0, 1}));
    Watch({}, 1, 0.5f);
    EXPECT_TRUE(Stands({0, 5, 5}, {1, 0, 1}) && std::fabs(Find("a")->GetFOV() - 70) < 0.01f);
    Frames(60);
    EXPECT_TRUE(Stands({0, 5, 10}, {1, 0, 0}));
    // At the last node the sequence still holds what it changed: the companion off, its own mixer
    // and half speed, with the enemy left on. The blend to another camera gives these back.
    EXPECT_EQ(state(), std::tuple(false, true, std::string("FMV"), 0.5f));
    RWS::SendMsg("~still");
    Frames(40);
    EXPECT_TRUE(state() == std::tuple(true, true, "Default", 1.0f));
    EXPECT_EQ(audience.heard, "DisablePlayerControl on left off end off EnablePlayerControl ");
}

TEST_F(PathCamera, ASmoothOneRoundsItsCornerAndArrivesUpright) {
    Begin({Zone(), Still("still", {}), Flight().Flag(9, true).Real(10, 1), Node("1", "2", At({}), 10),
           Node("2", "3", At({0, 0, 10}, {1, -0.7f, 0}), 10), Node("3", "", At({10, 0, 10}, {0, 0, -1}), 0)});
    Audience audience;
    RWS::SendMsg("a");
    Watch({}, 1, 0.5f);
    // A straight flight would be at {0, 0, 5}; the smooth one has swung out by 0.884, away from
    // the turn to come.
    EXPECT_TRUE(Stands({-0.884f, 0, 5.366f}));
    Frames(120);
    EXPECT_TRUE(Stands({10, 0, 10}) && audience.heard.ends_with("end "));
    EXPECT_NEAR(Find("a")->GetMatrix()->right.y, 0, 0.001f);
}

// A sequence takes the controls from the player, so one with no node to start at, no next node or
// no speed must still come to off and end. A ring goes on until a blend, a deletion or the loss of
// its node stops it.
TEST_F(PathCamera, NeverLeavesTheGameInASequence) {
    const struct {
        const char *start, *next, *then, *heard;
    } kCases[] = {
        {"nobody", "", "", "DisablePlayerControl on off end "},
        {"1", "", "", "DisablePlayerControl on off end "},
        {"1", "2", "", "DisablePlayerControl on off end "},  // no speed
        {"1", "1", "", "DisablePlayerControl on "},          // a ring
        {"1", "2", "~still", "DisablePlayerControl EnablePlayerControl on off "},
        {"1", "1", "delete", "DisablePlayerControl on off EnablePlayerControl "},
        {"1", "1", "lose the node", "DisablePlayerControl on off end "},
    };
    for (const auto& [start, next, then, heard] : kCases) {
        Begin({Zone(), Still("still", {}), Flight().Text(0, start), Node("1", next, At({}), 0),
               Node("2", "", At({9, 0, 0}), 0)});
        Audience audience;
        RWS::SendMsg("a");
        RWS::SendMsg(then);
        if (then[0] == 'd') Find("a")->RegisterForDelete();
        if (then[0] == 'l') Find("a")->GetAssetList()->FindEntity(assets::NameGUID("1"))->RegisterForDelete();
        Frames(10);
        EXPECT_EQ(audience.heard, heard) << start << ' ' << next << ' ' << then;
    }
}

}  // namespace
