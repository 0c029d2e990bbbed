// What throws, blows at, wets and burns the real hero.
#include <algorithm>
#include <cmath>
#include <string>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/NearestTargets.h"
#include "game/Objects/Generic/Laser.h"
#include "game/Objects/InteractiveObjects/Held/CJumpToMe.h"
#include "game/Objects/InteractiveObjects/Volumes/CProximityObject.h"
#include "game/Objects/InteractiveObjects/Volumes/CWaterFilter.h"
#include "game/System/Physics/SHitInfo.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"
#include "tests/game/Near.h"
#include "tests/game/objects/WorkshopGame.h"

namespace {

using Interaction::CInteractIcon;
using Interaction::CWaterFilter;

class Contraptions : public WorkshopGame {
protected:
    static constexpr float kAfloat = -0.8f;  // where a swimmer's feet are in the pond

    static NVec3 Where(uint32_t number = 1) { return Hero(number).GetNVecPos(); }
    static testing::AssertionResult IsNear(const NVec3& place, const NVec3& other) { return Near(place, other, 0.15f); }
    static std::string State() { return Hero().GetCurrentState(); }
    static void HoldJump(bool down) { host::remote(0).buttons = down ? WPAD_BUTTON_A : 0; }
};
using Flights = Contraptions;
using Pond = Contraptions;

}  // namespace

TEST_F(Contraptions, ShotsTurnTargetsOverAndOnlyReversibleOnesBack) {
    const auto attracts = [](float x) {
        NVec3 point;
        return Characters::GetNearestProjectileTarget(point, {x, 0, -11}, {0, 0, 1}, 5, 0.9f) &&
               IsNear(point, {x, 1.5f, -7});
    };
    EXPECT_TRUE(attracts(8));
    EXPECT_TRUE(attracts(14));
    const auto shootTwice = [](float x) {
        Place({x, 0, -10});
        for (int shot = 0; shot < 2; ++shot) Press(WPAD_BUTTON_Z), Frames(40);
    };
    shootTwice(14);
    EXPECT_EQ(Heard("toggle.on"), 1);
    EXPECT_EQ(Heard("toggle.off"), 1);
    EXPECT_TRUE(attracts(14));
    shootTwice(8);
    EXPECT_EQ(Heard("sun.hit"), 1);
    EXPECT_FALSE(attracts(8));
}

TEST_F(Contraptions, AnIconWakesWhenHeComesAndIsGoneAfterUse) {
    const CInteractIcon& horn = Find<CInteractIcon>("horn");
    const auto becomes = [&](CInteractIcon::State state) {
        return Until([&] { return horn.GetIconState() == state; });
    };
    Place({26, 0, -9});
    EXPECT_TRUE(becomes(CInteractIcon::sProximity));
    Place({26, 0, -4});
    EXPECT_TRUE(becomes(CInteractIcon::sDefault));
    Place({26, 0, -9});
    Use();
    EXPECT_TRUE(becomes(CInteractIcon::sAction));
    EXPECT_TRUE(becomes(CInteractIcon::sDisabled));
    EXPECT_EQ(Heard("horn.blown"), 1);
    RWS::SendMsg("devices.on");
    EXPECT_EQ(horn.GetIconState(), CInteractIcon::sDefault);
}

TEST_F(Flights, AFrogThrowsOneAtATimeAlongItsArc) {
    auto& leap = Find<Interaction::CJumpToMe>("leap");
    const auto calls = [&](uint32_t number) {
        return leap.OnInteract(Interaction::GetInteractionContext(&Hero(number)));
    };
    Place({-18, 0, -5});
    ASSERT_TRUE(calls(1));
    EXPECT_FALSE(calls(2));
    Frames(24);
    EXPECT_TRUE(IsNear(Where(), {-18, 6, -15}));
    Await("frog.landed");
    EXPECT_TRUE(IsNear(Where(), {-18, 2, -25}));
    EXPECT_LT(Hero().GetForward().z, -0.99f);
    EXPECT_FALSE(calls(1));

    // Moved in mid-flight, it is met all the same.
    Frames(15);
    ASSERT_TRUE(calls(1));
    Frames(20);
    const RwMatrix elsewhere{.pos = {-10, 0, -20}};
    leap.Respot(&elsewhere);
    leap.RemapSpline();
    Await("frog.landed");
    EXPECT_TRUE(IsNear(Where(), elsewhere.pos));

    Place({-23, 0, -10});
    EXPECT_TRUE(Await("frog.landed"));
    EXPECT_TRUE(IsNear(Where(), {-18, 2, -25}));
    EXPECT_TRUE(Until([] { return State() == "IDLE"; })) << State();
}

TEST_F(Flights, ALeapWaitsForItsDelayAndFollowsThePlayer) {
    Place({0, 0, -20});
    const NVec3 start = Where(2);
    ASSERT_TRUE(Find<Interaction::CJumpToMe>("late_leap").OnInteract(Interaction::GetInteractionContext(&Hero(2))));
    Frames(13);
    EXPECT_TRUE(IsNear(Where(2), start));
    Frames(12);
    RWS::SendMsg("leap.follows");
    EXPECT_TRUE(Await("frog.landed"));
    EXPECT_TRUE(Near(Where(2), {0, 0, -20}, 1.5f));
}

TEST_F(Flights, SwingsAndSpringsEndWhereTheirPortalsLead) {
    const struct {
        NVec3 from, to;
        const char *end, *portal;
    } kCrossings[] = {
        {{20, 0, -13}, {20, 5, -17}, "swing.ended", "FilterSourceTOF"},
        {{20, 5, -18}, {20, 5, -31}, "swing.ended", "FilterSourceTOF"},
        {{-27, 0, -20}, {-27, 6, -26}, "spring.landed", "FilterSourceTOA"},
    };
    for (const auto& [from, to, end, portal] : kCrossings) {
        Place(from);
        Use();
        Await(end);
        Frames(25);
        EXPECT_TRUE(IsNear(Where(), to)) << to.z;
        EXPECT_TRUE(AI::Manager::Instance()->FindPortalByName(portal, nullptr, nullptr)) << to.z;
    }
    EXPECT_FALSE(
        Find<Interaction::CInteractiveObject>("vine").IsInteractive(Interaction::GetInteractionContext(&Hero(2))));

    const AIPortal* spring = AI::Manager::Instance()->FindPortalByName("FilterSourceTOA", nullptr, nullptr);
    const Thing& box = Find("spring");
    RWS::SendMsg("devices.off");
    Frames(70);
    EXPECT_FALSE(spring->Admits(AIPortal::kForAirHero));
    EXPECT_EQ(box.GetMatrix()->up.y, 0);
    EXPECT_FALSE(box.GetPhysicsActive());
    RWS::SendMsg("devices.on");
    Frames(70);
    EXPECT_TRUE(spring->Admits(AIPortal::kForAirHero));
    EXPECT_EQ(box.GetMatrix()->up.y, 1);
    EXPECT_TRUE(box.GetPhysicsActive());

    for (const bool swims : {true, false}) {
        Place(kCrossings[0].from);
        Hero().DoSwimming(swims, false);
        Use();
        EXPECT_EQ(Hero().GetAIController()->IsInteracting(), !swims);
    }
}

TEST_F(Flights, WhoSwamBeforeACutsceneStandsAfterIt) {
    for (const char* state : {"TREAD", "DIVE", "SWINGING"}) {
        Place({0, 0, -20});
        Hero().DoSwimming(true, false);
        Hero().JumpToState(state);
        Hero().JumpToState("IGCState");
        Hero().Respot(Where(), true);
        Frames(20);
        RWS::SendMsg("IGCEnd");
        EXPECT_TRUE(Until([] { return State() == "IDLE"; })) << state;
    }
}

TEST_F(Flights, HeGlidesOnlyFromAboveAndAWindLiftsHim) {
    Place({-20, 2, -35});
    EXPECT_TRUE(Until([] { return Hero().IsOnGround() || State() == "GLIDING"; }));
    EXPECT_NE(State(), "GLIDING");

    Place({-22, 7, -35});
    ASSERT_TRUE(Until([] { return State() == "GLIDING"; }));
    Stick(-kFullStick, 0);
    Frames(10);
    const NVec3 before = Where();
    Frames(30);
    EXPECT_TRUE(IsNear(Where() - before, {6, -1.5f, 0}));

    Place({-22, 7, -38});
    Stick(-kFullStick, 0);
    Until([] { return Where().x > -16; });
    const float entered = Where().y;
    Until([] { return Where().x > -9; });
    EXPECT_GT(Where().y, entered + 1);
    EXPECT_EQ(State(), "GLIDING");
}

TEST_F(Flights, AWindBlowsHalfOfItsTime) {
    Await("wind.rests");
    Place({10, 0, -16});
    Frames(50);
    EXPECT_TRUE(IsNear(Where(), {10, 0, -16}));
    Frames(70);
    EXPECT_EQ(Heard("wind.blows"), 1);
    EXPECT_EQ(Heard("wind.rests"), 2);
    EXPECT_GT(Where().x, 15);
    EXPECT_LT(Where().x, 17);
    RWS::SendMsg("devices.off");
    Frames(130);
    EXPECT_EQ(Heard("wind.blows"), 1);
}

TEST_F(Pond, HeSwimsDivesAndClimbsOut) {
    EXPECT_TRUE(CWaterFilter::IsPointInWater({-8, -1, -45}));
    EXPECT_FALSE(CWaterFilter::IsPointInWater({-8, -0.5f, -45}));
    Place({-8, 5, -45});
    Frames(60);
    EXPECT_EQ(State(), "TREAD");
    EXPECT_TRUE(IsNear(Where(), {-8, kAfloat, -45}));
    HoldJump(true);
    Frames(40);
    EXPECT_EQ(State(), "DIVE");
    EXPECT_TRUE(IsNear(Where(), {-8, -1.8f, -45}));
    HoldJump(false);
    Walk(90);
    EXPECT_FALSE(Hero().IsSwimming());
    EXPECT_TRUE(Hero().IsOnGround());
    EXPECT_GT(Where().z, -39);

    // The stump is too high until the water has risen: till then he slides along it.
    for (const bool hasRisen : {false, true}) {
        Place(hasRisen ? NVec3(1, 2.2f, -57) : NVec3(1, kAfloat, -54.6f));
        Walk(45);
        Frames(20);
        EXPECT_EQ(Hero().IsSwimming(), !hasRisen) << Where().y << " " << Where().z;
        if (hasRisen) break;
        EXPECT_GT(Where().x, 1.5f);
        RWS::SendMsg("tap.turned");
        Frames(120);
        EXPECT_NEAR(Where().y, kAfloat + 3, 0.05f);
    }
    EXPECT_NEAR(Where().y, 3, 0.05f);
}

TEST_F(Pond, HeSwimsOverWhatItFloods) {
    Place({0, 3, -52});
    RWS::SendMsg("tap.turned");
    Frames(120);
    EXPECT_TRUE(Hero().IsOnGround());
    for (int step = 0; step < 20; ++step) RWS::SendMsg("pond.rises");
    Frames(60);
    EXPECT_EQ(State(), "TREAD");
    EXPECT_TRUE(IsNear(Where(), {0, kAfloat + 5, -52}));
}

TEST_F(Pond, HeClimbsTheBankRightBesideHimAndMayTurnBack) {
    Place({-8, kAfloat, -40.45f});
    Frames(20);
    Walk(60);
    EXPECT_FALSE(Hero().IsSwimming());
    EXPECT_GT(Where().z, -39);
    Stick(0, -kFullStick);
    EXPECT_TRUE(Until([] { return Hero().IsSwimming() && Where().z < -41; })) << Where().z;
}

TEST_F(Pond, HeStaysInItUnlessHeSwimsStraightAtAFreeBank) {
    const struct {
        float x, z;
        int stickX, stickY;
        const char* because;
    } kTries[] = {
        {-8, -41.5f, -kFullStick, kFullStick / 3, "he swims along it"},
        {-8, -41.5f, 0, 40, "he hardly moves"},
        {-4, -41.5f, 0, kFullStick, "his friend stands there"},
        {3.5f, -41.5f, 0, kFullStick, "his right shoulder is stopped"},
        {4.5f, -41.5f, 0, kFullStick, "his left shoulder is stopped"},
        {9, -41.5f, 0, kFullStick, "nobody may stand there"},
        {9, -54.5f, 0, kFullStick, "one can walk out behind it"},
    };
    Place({-4, 0, -38.9f}, 2);
    for (const auto& [x, z, stickX, stickY, because] : kTries) {
        Place({x, kAfloat, z});
        Frames(10);
        Stick(stickX, stickY);
        bool swims = true;
        for (int frame = 0; frame < 60; ++frame, Frames()) swims = swims && Hero().IsSwimming();
        EXPECT_TRUE(swims) << because;
    }
}

// He has swum here before and not left the water's box since, so nothing admits him anew.
TEST_F(Pond, WhoFallsBackInWhileHeRunsAgainstTheBankClimbsIt) {
    for (int centimetres = 10; centimetres < 100; centimetres += 15) {
        Place({-8, kAfloat, -41.5f});
        Frames(20);
        Stick(0, kFullStick);
        Frames(3);
        Hero().Respot(NVec3(-8, kAfloat + static_cast<float>(centimetres) / 100, -41), true);
        Frames(60);
        EXPECT_TRUE(Hero().IsOnGround()) << "from " << centimetres << " cm he is in " << State();
        Stick(0, 0);
    }
}

TEST_F(Pond, WhoLeavesItSidewaysSwimsOnForHalfASecond) {
    Place({-8, kAfloat, -45});
    Frames(20);
    Hero().Respot(NVec3(-20, kAfloat, -50), true);
    Frames(10);
    EXPECT_TRUE(Hero().IsSwimming());
    Frames(10);
    EXPECT_FALSE(Hero().IsSwimming());
}

TEST_F(Pond, WhoseGraphAllowsItDivesInFromTheBank) {
    CWaterFilter& pond = Find<CWaterFilter>("pond");
    for (const bool blocked : {true, false}) {
        Place({-8, 0, -39.2f});
        Frames(30);
        Hero().SetTurnDirection({0, 0, -1});
        Hero().GetStateMachine()->SetData("DiveBlocked", blocked);
        EXPECT_EQ(pond.OnInteract(Interaction::GetInteractionContext(&Hero()), {}), !blocked);
    }
    EXPECT_TRUE(Hero().IsSwimming());
    EXPECT_FALSE(Hero().GetStateMachine()->GetData("ForceSwim"));
}

TEST_F(Pond, WaterDrownsFoesAndLetsGoOfTheDead) {
    Character& owlet = Find<Character>("owlet");
    owlet.SetInvincible(false);
    owlet.Respot(NVec3(8, -2, -45), true);
    Frames(3);
    EXPECT_FALSE(owlet.IsAlive());

    Place({-8, kAfloat, -45});
    HoldJump(true);
    Frames(40);
    HoldJump(false);
    Frames(3);
    Hurt(Hero(), 1000);
    Frames(40);
    EXPECT_LT(Where().y, kAfloat);
    EXPECT_TRUE(Until([] { return Hero().IsAlive() && !Hero().IsDead() && State() == "IDLE"; })) << State();
}

TEST_F(Contraptions, TheFluffComesSlowsAndDrainsUntilItIsSentAway) {
    const Thing& fluff = Find("fluff");
    Place({0, 0, -20});
    RWS::SendMsg("horn.blown");
    EXPECT_NEAR((fluff.GetNVecPos() - Where()).Length(), 8, 0.1f);
    ASSERT_TRUE(Until([] { return Hero().GetSlowed(); }));
    Frames(130);
    const int left = Hero().GetCurrentHitPoints();
    EXPECT_GE(left, 6);
    EXPECT_LE(left, 8);
    EXPECT_TRUE(IsNear(fluff.GetNVecPos(), Where()));
    RWS::SendMsg("devices.off");
    Frames(70);
    EXPECT_EQ(Hero().GetCurrentHitPoints(), left);
    EXPECT_FALSE(Hero().GetSlowed());
}

TEST_F(Contraptions, TheOwletFollowsItsBeamWhichKnocksDown) {
    Character& owlet = Find<Character>("owlet");
    const Laser& laser = *owlet.GetLaser(0);
    Place({0, 0, -20});
    RWS::SendMsg("OwlTurns");
    ASSERT_TRUE(Until([&] { return laser.IsActive(); }));
    Frames(15);
    float least = 100, most = 0, worstAim = 1;
    for (int frame = 0; frame < 120; ++frame) {
        Frames();
        RwMatrix head;
        owlet.GetBoneMatrixWorld(10, head);
        NVec3 way = laser.GetTarget() - NVec3(head.pos);
        way.Normalize();
        worstAim = std::min(worstAim, way.DotProduct(head.at));
        least = std::min(least, laser.GetTarget().x), most = std::max(most, laser.GetTarget().x);
    }
    EXPECT_LT(least, 6.2f);
    EXPECT_GT(most, 13.8f);
    EXPECT_GT(worstAim, 0.995f);

    Place({10, 0, -32});
    EXPECT_TRUE(Until([] { return State() == "Dazzled"; }));
    Frames(20);
    EXPECT_GE(Hero().GetCurrentHitPoints(), 7);
    EXPECT_LT(Hero().GetCurrentHitPoints(), 10);
    RWS::SendMsg("OwlSleeps");
    Frames(3);
    EXPECT_FALSE(laser.IsActive());
}
