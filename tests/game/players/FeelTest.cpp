// How the heroes of the real disc feel in the hand, in frames and metres. What is measured is printed.
#include <cstdio>
#include <functional>

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "tests/Hands.h"
#include "tests/game/RealDiscGame.h"

namespace {

using namespace Characters;

constexpr uint16_t kJump = WPAD_BUTTON_A, kMelee = WPAD_BUTTON_B, kSwap = WPAD_BUTTON_C;
constexpr int kFullStick = 96, kNever = 200;
constexpr int kLeftFoot = 20, kRightHand = 39;
const NVec3 kOpenFloor(-9, 0, -10);  // of "TestCombat": eight free metres ahead

class Feel : public RealDiscGame {
protected:
    static void Begin(const char* zone) {
        RWS::StartUp::BootZone(zone);
        Frames(15);
        AI::Manager::Instance()->SetPlayersEnabled(false);  // the companions keep out of it
    }
    static CCharacterBehaviour& Hero() {
        sPlayerInfo query{nullptr, 1};
        RWS::SendMsg(GetPlayer, &query);
        return *query.pPlayer;
    }
    // He looks along z, and so does the stick.
    static void Place(const NVec3& place) {
        Stick(0, 0);
        Hold(0);
        Hero().SetUseCameraRelativeMovement(false);
        Frames(2);
        Hero().Teleport(place, {0, 0, 1});
        Frames(25);
    }
    static void Stick(int x, int y) { host::remote(0).stickX = x, host::remote(0).stickY = y; }
    static void Hold(uint16_t buttons) { host::remote(0).buttons = buttons; }
    static bool IsIn(std::string_view state) { return Hero().GetCurrentState() == state; }
    static NVec3 Bone(int tag, const NVec3& point = {}) {
        RwMatrix bone;
        Hero().GetBoneMatrixWorld(tag, bone);
        return NVec3(bone.pos) + NVec3(bone.up) * point.y + NVec3(bone.at) * point.z;
    }
    template <class Condition>
    static int Until(Condition condition) {
        int frames = 0;
        for (; frames < kNever && !condition(); ++frames) Frames();
        return frames;
    }
    // Until the top of the jump that has just been asked for.
    static float Top() {
        float top = Hero().GetNVecPos().y;
        Until([] { return Hero().GetPhysicsVelocity().y > 1; });
        Until(
            [&] { return std::exchange(top, std::max(top, Hero().GetNVecPos().y)) > Hero().GetNVecPos().y + 0.001f; });
        return top;
    }
    static void ExpectWithin(const std::string& what, float measured, float least, float most) {
        std::printf("%-56s %6.3f\n", what.c_str(), measured);
        EXPECT_TRUE(measured >= least && measured <= most) << what << ": " << measured;
    }
};

}  // namespace

TEST_F(Feel, EveryPressShowsWithinThreeFramesAndAHalfTurnTakesTen) {
    Begin("TestCombat");
    const struct {
        const char* name;
        uint16_t buttons;
        int stick;
    } presses[] = {{"run", 0, kFullStick}, {"jump", kJump, 0}, {"strike", kMelee, 0}, {"throw", WPAD_BUTTON_Z, 0}};
    for (const auto& [name, buttons, stick] : presses) {
        Place(kOpenFloor);
        const NVec3 hand = Bone(kRightHand);
        Hold(buttons);
        Stick(0, stick);
        const int frames = Until([&] { return (Bone(kRightHand) - hand).Length() > 0.05f; });
        ExpectWithin(std::string("frames until the hand has moved 5 cm: ") + name, frames, 1, 3);
    }
    for (const auto& [name, x, y] : {std::tuple{"quarter", 1, 0}, {"half", 0, -1}}) {
        Place(kOpenFloor + NVec3(0, 0, 2));
        Stick(x * kFullStick, y * kFullStick);
        const int frames = Until([&] { return Hero().GetAt().DotProduct(NVec3(-x, 0, y)) > 0.98f; });
        ExpectWithin(std::string("frames for a turn: ") + name, frames, 1, 10);
    }
}

TEST_F(Feel, AllHeroesJumpAsHighAsTheyAreSetToAndLandOnTheFloor) {
    Begin("TestCombat");
    for (int number = 1; number <= 4; ++number, Press(kSwap)) {
        const std::string who = "hero " + std::to_string(number);
        const float single = Hero().GetSingleJumpHeight(), both = single + Hero().GetDoubleJumpHeight();
        Place(kOpenFloor + NVec3(0, 0, 2 * number));
        Press(kJump);
        ExpectWithin(who + ", one jump", Top(), single - 0.02f, single + 0.02f);
        Press(kJump);
        ExpectWithin(who + ", two jumps", Top(), both - 0.04f, both + 0.04f);
        int sunk = 0;
        for (int frame = 0; frame < 30; ++frame, Frames()) sunk += Hero().GetNVecPos().y < -0.01f;
        ExpectWithin(who + ", frames in the floor", sunk, 0, 1);
    }
}

// Keys give half and full stick, for which clips are made; between them two clips are blended.
TEST_F(Feel, AStandingFootStands) {
    const NVec3 ends[] = {{0, -0.07f, -0.1f}, {0, -0.07f, 0.2f}};  // of the sole, which rolls from heel to toe
    Begin("TestCombat");
    for (const int stick : {36, kFullStick / 2, 58, 77, kFullStick}) {
        Place(kOpenFloor);
        Stick(0, stick);
        Frames(8);
        float most = -1;
        NVec3 before[] = {Bone(kLeftFoot, ends[0]), Bone(kLeftFoot, ends[1])};
        for (int frame = 0; frame < 36; ++frame) {
            Frames();
            for (const int end : {0, 1}) {
                const NVec3 now = Bone(kLeftFoot, ends[end]), then = std::exchange(before[end], now);
                if (std::max(now.y, then.y) < 0.005f) most = std::max(most, std::fabs(now.z - then.z));
            }
        }
        ExpectWithin("metres a frame that a standing foot moves, stick " + std::to_string(stick), most, 0,
                     stick % (kFullStick / 2) == 0 ? 0.005f : 0.015f);
    }
}

TEST_F(Feel, JumpsThatComeEarlyOrLateAreNotLost) {
    Begin("TestCombat");
    const auto aboutToLand = [] { return Hero().GetPhysicsVelocity().y < 0 && Hero().GetNVecPos().y < 0.8f; };
    for (const auto& [jumps, held, then] :
         {std::tuple{1, false, "DOUBLEJUMP"}, {2, true, "JUMP"}, {2, false, "LAND"}}) {
        Place(kOpenFloor);
        for (int jump = 0; jump < jumps; ++jump, Frames(6)) Press(kJump);
        Until(aboutToLand);
        Press(kJump);
        if (held) {
            Hold(kJump);
            Frames();
        }
        Frames(4);
        EXPECT_STREQ(Hero().GetCurrentState(), then) << jumps << " before, held: " << held;
    }

    Place({9, 1.2f, 3});  // the ledge
    Stick(0, kFullStick);
    Until([] { return !Hero().IsOnGround(); });
    Frames(2);
    Press(kJump);
    EXPECT_STREQ(Hero().GetCurrentState(), "JUMP") << "just behind the edge he still has both jumps";
}

TEST_F(Feel, TheSecondBlowFollowsHoweverEarlyItWasAskedFor) {
    Begin("TestCombat");
    for (int pause = 1; pause <= 13; ++pause) {
        Place(kOpenFloor);
        Press(kMelee);
        Frames(pause);
        Press(kMelee);
        EXPECT_LE(pause + Until([] { return IsIn("Attack2"); }), std::max(pause + 1, 6)) << pause;
        Until([] { return !IsIn("Attack2"); });
        EXPECT_TRUE(IsIn("IDLE")) << "and no third: " << pause;
    }
}

TEST_F(Feel, StepsAndRampsDoNotBreakTheRun) {
    Begin("EnForest11");
    for (const auto& [from, stick] :
         {std::pair{NVec3(0, 0.1f, -6), kFullStick}, {{0, 0, 13}, kFullStick}, {{0, 2.2f, 23}, -kFullStick}}) {
        Place(from);
        Stick(0, stick);
        Until([] { return IsIn("RUN"); });
        EXPECT_GT(Until([] { return !IsIn("RUN"); }), 70) << "from " << from.z;
    }
}

TEST_F(Feel, WhoHasBumpedIntoAFriendStaysWhereHeStops) {
    Begin("TestCombat");
    Place({-2.5f, 0, -6});
    Stick(0, kFullStick);
    Frames(14);
    Stick(0, 0);
    Frames(5);
    const NVec3 stopped = Hero().GetNVecPos();
    Frames(30);
    EXPECT_LT((Hero().GetNVecPos() - stopped).Length(), 0.05f);
}

TEST_F(Feel, WhoRunsIntoTheLakeIsSoonBackAndClearOfIt) {
    Begin("EnForest11");
    Place({0, 0, -10});
    Stick(0, -kFullStick);
    float rim = 0;
    const auto swims = [&] {
        if (Hero().IsOnGround()) rim = Hero().GetNVecPos().z;
        return IsIn("Afloat");
    };
    ASSERT_LT(Until(swims), kNever);
    Stick(0, 0);
    ExpectWithin("seconds from the splash to the return", Until([] { return Hero().IsAlive(); }) / 30.0f, 3, 3.8f);
    Frames(40);
    EXPECT_TRUE(IsIn("IDLE") && Hero().IsOnGround());
    ExpectWithin("metres from the rim", Hero().GetNVecPos().z - rim, 0.3f, 4);
}

TEST_F(Feel, EveryHeroBeatsABellWithTwoBlowsThoughHeLooksPastIt) {
    Begin("TestCombat");
    const NVec3 bells[] = {{0, 0, 0}, {9, 1.2f, 1}, {3, 0, 5.2f}, {-5, 0, 1.5f}};
    for (const NVec3& bell : bells) {
        Place(bell + NVec3(1.1f, 0, -0.7f));
        Press(kMelee);
        Frames(2);
        Press(kMelee);
        Frames(30);
        EXPECT_GT(Hero().GetHitCounter(), 2.5f) << "the points that hero " << &bell - bells << " has taken";
        Hero().SetHitCounter(0);
        Press(kSwap);
    }
}

TEST_F(Feel, TheForestIsPlayedFromTheCratesToTheStage) {
    Begin("EnForest11");
    Place({0, 0.1f, -6});
    const auto runTo = [](float x, float z) {
        return Until([&] {
                   NVec3 way(x - Hero().GetNVecPos().x, 0, z - Hero().GetNVecPos().z);
                   const bool there = way.Length() < 0.3f;
                   way.Normalize();
                   there ? Stick(0, 0)
                         : Stick(static_cast<int>(-way.x * kFullStick), static_cast<int>(way.z * kFullStick));
                   return there;
               }) < kNever;
    };
    ASSERT_TRUE(runTo(1.3f, -0.5f) && runTo(-2.4f, 3.2f));
    Press(kJump);
    Top();
    Press(kJump);
    runTo(-4.7f, 3.5f);
    Frames(40);
    EXPECT_TRUE(Hero().IsOnGround());
    EXPECT_NEAR(Hero().GetNVecPos().y, 2, 0.1f) << "on top of the crates";

    for (const auto& [x, z] : {std::pair{-2.5f, 7.0f}, {0, 12.5f}, {0, 22}, {-3, 28}}) {
        ASSERT_TRUE(runTo(x, z)) << x << ' ' << z;
    }
    RWS::SendMsg("gate.open");
    for (const auto& [x, z] : {std::pair{0.0f, 39.0f}, {0, 56}}) {
        ASSERT_TRUE(runTo(x, z)) << x << ' ' << z;
    }
}

TEST_F(Feel, KeysMouseAndGamepadReachTheHero) {
    Begin("TestCombat");
    hands::Pad pad;
    const auto key = [](SDL_Scancode code) { return [=](bool down) { hands::key(code, down); }; };
    const auto click = [](uint8_t button) { return [=](bool down) { hands::click(button, down); }; };
    const auto press = [&](SDL_GameControllerButton button) {
        return [&, button](bool down) { pad.press(button, down); };
    };
    const auto push = [&](SDL_GameControllerAxis axis, int rest, int pushed) {
        return [=, &pad](bool down) { pad.set(axis, down ? pushed : rest); };
    };
    const std::pair<std::function<void(bool)>, const char*> controls[] = {
        {key(SDL_SCANCODE_W), "RUN"},
        {key(SDL_SCANCODE_SPACE), "JUMP"},
        {key(SDL_SCANCODE_F), "Attack1"},
        {key(SDL_SCANCODE_LSHIFT), "THROW"},
        {click(SDL_BUTTON_LEFT), "JUMP"},
        {click(SDL_BUTTON_RIGHT), "Attack1"},
        {push(SDL_CONTROLLER_AXIS_LEFTY, 0, -32767), "RUN"},
        {press(SDL_CONTROLLER_BUTTON_A), "JUMP"},
        {press(SDL_CONTROLLER_BUTTON_X), "Attack1"},
        {push(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, -32768, 32767), "THROW"},
    };
    for (const auto& control : controls) {
        Place(kOpenFloor);
        control.first(true);
        EXPECT_LE(Until([&] { return IsIn(control.second); }), 3) << "control " << &control - controls;
        control.first(false);
        Frames(5);
    }
}
