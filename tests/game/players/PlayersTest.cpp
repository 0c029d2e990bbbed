// The heroes of the real disc, played through the remotes.
#include <algorithm>
#include <cmath>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEffects/CCharacterSwap.h"
#include "game/Objects/Characters/CharacterEffects/CPlayerMarker.h"
#include "game/Objects/Characters/CharacterEffects/CPlayerRing.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Controllers/CPlayerCursor.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Cheats/CCheatManager.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/DebugMenu/CDebugMenuManager.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Hud/UI_Manager.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/PhysicsWorld.h"
#include "tests/game/RealDiscGame.h"

namespace {

using namespace Characters;
using Spawning::CPlayerSpawner;

// The join button does other work in some tests: it also pauses, and with the fly cam on it
// fetches the heroes.
constexpr uint16_t kJump = WPAD_BUTTON_A, kMelee = WPAD_BUTTON_B, kSwap = WPAD_BUTTON_C, kJoin = WPAD_BUTTON_PLUS;
constexpr int8_t kFullStick = 96;
// Used both to drive Update by hand and to turn the way covered in one frame into a speed per
// second.
constexpr float kTick = 1 / 30.0f;

// Fixture that boots the forest with both remotes plugged in. The base gets false and Open() is
// called by hand, so the remotes are already connected when the game opens. Remotes count from 0
// and players from 1: port 0 drives Played(1).
class Players : public RealDiscGame {
protected:
    Players() : RealDiscGame(false) {
        for (const int port : {0, 1}) host::remote(port).connected = host::remote(port).nunchuk = true;
        Open();
        RWS::StartUp::BootZone("EnForest11");
        Frames(15);
    }

    // The question carries a pointer to a local struct, and whoever answers writes the hero into
    // it before SendMsg returns. The answer starts as null, so null means that nobody answered.
    static CCharacterBehaviour* Ask(const RWS::CEventId& question, uint32_t number) {
        sPlayerInfo query{nullptr, number};
        RWS::SendMsg(question, &query);
        return query.pPlayer;
    }
    // Played asks who is steered by a player, Hero asks for a character whoever steers it. After a
    // swap the two differ, and comparing them shows who has whom.
    static CCharacterBehaviour* Played(uint32_t player) { return Ask(GetPlayer, player); }
    static CCharacterBehaviour* Hero(uint32_t number) { return Ask(GetPlayerCharacter, number); }
    static void Stick(int port, int8_t x, int8_t y) { host::remote(port).stickX = x, host::remote(port).stickY = y; }
    // Replaces all buttons of that remote, holds them for the given frames, then runs one more
    // frame with none, so that the next call counts as a new press. It takes frames + 1 frames in
    // all.
    static void PressOn(int port, uint16_t buttons, int frames = 1) {
        host::remote(port).buttons = buttons;
        Frames(frames);
        host::remote(port).buttons = 0;
        Frames();
    }
    // Heroes may be replaced by a zone change, so ask Played or Hero again afterwards instead of
    // keeping a pointer.
    static void Enter(const char* zone) {
        CZoneManager::GetInstance()->Activate(zone, nullptr, nullptr, nullptr);
        Frames(6);
    }
    // The callback hands the new entity out through made, which is read as soon as Spawn returns.
    // The cast to a reference throws if the entity is of another type.
    template <class Entity>
    static Entity& Spawn(const char* name) {
        RWS::CAttributeHandler* made = nullptr;
        CZoneManager::GetInstance()->GetActiveZone()->Spawn(
            name, nullptr,
            [](RWS::CAttributeHandler* entity, void* out) { *static_cast<decltype(entity)*>(out) = entity; }, &made);
        return dynamic_cast<Entity&>(*made);
    }
    // Projects the place onto the 640 by 480 picture and turns that into the remote's range around
    // the centre. A seen.x of 480 gives 0.5, and divided by 1.4 about 0.36. The projection is done
    // once, so a camera that moves during the 12 frames leaves the pointer off the place.
    static void PointAt(const RwV3d& place) {
        const RwV3d seen = GetSelectedCamera()->WorldToScreenSpace(&place);
        host::remote(0).pointing = true;
        host::remote(0).x = (seen.x / 320 - 1) / 1.4f;
        host::remote(0).y = (seen.y / 240 - 1) / 1.4f;
        Frames(12);
    }
    // Frames until it is so; 100 when it never is.
    template <class Condition>
    static int Until(Condition condition) {
        // The condition is tested before a frame is run, so 0 means it held already. It isn't
        // tested again after the hundredth frame.
        int frames = 0;
        for (; frames < 100 && !condition(); ++frames) Frames();
        return frames;
    }
};

// A ball that wants to be selected, counts its clicks and names a point of its own.
struct Button : Thing, RWS::CEventHandler {
    // Far from where the tests put the ball, so a marker that goes to the ball itself can be told
    // from one that asked for this point.
    static constexpr RwV3d kPoint{7, 8, 9};

    explicit Button(const RwV3d& place)
        : Thing(Physics::CBulletPhysics::GetInstance()->CreateRigidBodySphere(
              {.pos = place}, 0.5f, 0, 0, Physics::eCollisionFilterCharacter, Physics::eCollisionFilterAll)) {}
    void GetCursorDebugInfo(Cursor::SelectRequest* request) override { *request = {true, markerAttack, this}; }
    void HandleEvents(RWS::CMsg& msg) override {
        if (msg == Cursor::MapButtonReceiveClickMsg) ++clicks;
        // The reply is written into the sender's own struct, so it is there once the message has
        // been sent.
        if (msg == Cursor::SelectGetTargetInfoEvent)
            *static_cast<Cursor::SelectGetTargetInfo*>(msg.pData) = {true, kPoint};
    }

    int clicks = 0;
};

}  // namespace

// Tries 8 stick directions with 720 starting facings each. The controller is updated directly
// instead of through whole frames, which keeps the rest of the game still between ticks.
TEST_F(Players, EveryFacingTurnsToEveryDirectionWithinTenTicks) {
    CCharacterBehaviour& hero = *Played(1);
    hero.SetUseCameraRelativeMovement(false);  // so that whole degrees are exactly opposite
    int slowest = 0;
    for (const auto& [x, y] : {std::pair{1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}}) {
        // A diagonal of 68 and 68 is about 96 long, the same as kFullStick; the straight
        // directions get by with 68.
        Stick(0, x * 68, y * 68);
        // One real frame lets the game read the new stick before the loop below updates the
        // controller alone.
        Frames();
        // The stick's right is negative x in the world and its up is positive z.
        NVec3 wanted(-x, 0, y);
        wanted.Normalize();
        for (float degrees = 0; degrees < 360; degrees += 0.5f) {
            // The sweep starts exactly opposite to the wanted way, where turning left and turning
            // right are equally far.
            NVec3 facing = -wanted;
            facing.RotateAboutOriginInXZPlane(RWS::Utils::DegToRad(degrees));
            hero.SetTurnDirection(facing);
            hero.ProcessOrientation();
            int ticks = 0;
            do {
                hero.GetPlayerController()->Update(kTick);
                hero.ProcessOrientation();
            } while (++ticks < 30 && (hero.GetMovementSpeed() == 0 || hero.GetAt().DotProduct(wanted) < 0.98f));
            slowest = std::max(slowest, ticks);
        }
    }
    EXPECT_LE(slowest + 1, 10) << "he acts a tick after he is asked";
}

TEST_F(Players, TheHeroAnswersAtOnceAndJumpsAsHighAsHeShould) {
    CCharacterBehaviour& hero = *Played(1);
    const NVec3 start = hero.GetNVecPos();
    const auto height = [&] { return hero.GetNVecPos().y - start.y; };
    const auto falls = [&] { return hero.GetPhysicsVelocity().y <= 0; };
    host::remote(0).buttons = kJump;
    EXPECT_LE(Until([&] { return height() > 0.02f; }), 3);
    Until(falls);
    EXPECT_NEAR(height(), hero.GetSingleJumpHeight(), 0.15f);
    // The button must be up for a frame, or the second jump would be no new press.
    host::remote(0).buttons = 0;
    Frames();
    host::remote(0).buttons = kJump;
    // He is already falling when the second press comes, so falls() would be true at once. These
    // frames let the new jump lift him first.
    Frames(4);
    Until(falls);
    EXPECT_NEAR(height(), hero.GetSingleJumpHeight() + hero.GetDoubleJumpHeight(), 0.25f);
    Until([&] { return hero.IsOnGround(); });
    // The button has been held since the second jump, so he lands with it down and must stay on
    // the ground.
    EXPECT_EQ(Until([&] { return height() > 0.3f; }), 100) << "one jump for each press";

    Stick(0, 20, 20);
    EXPECT_EQ(Until([&] { return hero.GetMovementSpeed() > 0; }), 100) << "the dead zone";
    Stick(0, 0, kFullStick);
    EXPECT_LE(Until([&] { return hero.GetNVecPos().z > start.z + 0.05f; }), 3);
}

TEST_F(Players, TheSecondJoinsAndLeaves) {
    SetBlockPlayer2Join(true);
    PressOn(1, kJoin);
    EXPECT_EQ(GetNumPlayers(), 1u);
    SetBlockPlayer2Join(false);
    // Player 1 moves on to the second hero, which leaves the first one free for whoever joins.
    PressOn(0, kSwap);
    PressOn(1, kJoin);
    ASSERT_EQ(Played(2), Hero(1)) << "his own hero is taken";
    EXPECT_EQ(GetNumPlayers(), 2u);
    PressOn(0, kSwap);
    EXPECT_EQ(Played(1), Hero(2)) << "nobody is free";

    Enter("EnForest12");
    // Two missing heroes would compare equal, so both are checked for null as well.
    EXPECT_TRUE(Played(1) == Hero(2) && Played(2) == Hero(1) && Played(1) && Played(2));
    Stick(1, 0, kFullStick);
    host::remote(1).buttons = kJump;
    Frames(5);
    EXPECT_TRUE(Hero(1)->GetMovementSpeed() > 0 && Hero(2)->GetMovementSpeed() == 0);
    // He leaves with the stick pushed and jump held. Only the button is let go afterwards; the
    // stick stays pushed through the 40 frames.
    DropPlayer2();
    host::remote(1).buttons = 0;
    Frames(40);
    EXPECT_TRUE(GetNumPlayers() == 1 && !Played(2));
    EXPECT_EQ(Hero(1)->GetMovementSpeed(), 0) << "who is left doesn't run on";

    PressOn(1, kJoin);
    PressOn(1, kJump, 3);
    EXPECT_TRUE(Played(2) && Played(2)->IsJumping()) << "the button was let go while he was away";
    Close();
    EXPECT_EQ(GetNumPlayers(), 0u);
}

TEST_F(Players, WhoLeavesInThePauseStaysAway) {
    PressOn(1, kJoin);
    ASSERT_EQ(GetNumPlayers(), 2u);
    // Held into the pause and let go within it, so the press is over before the logic runs again.
    // The 15 frames afterwards would show a late join.
    host::remote(1).buttons = kJoin;  // which pauses as well
    Frames();
    RWS::MainLoop::Logic::Paused();
    PressOn(1, 0);
    DropPlayer2();
    RWS::MainLoop::Logic::Running();
    Frames(15);
    EXPECT_EQ(GetNumPlayers(), 1u);
}

TEST_F(Players, AHeroIsHiddenAndTakenToTheOther) {
    CCharacterBehaviour& hero = *Played(1);
    bool show = false;
    RWS::SendMsg("EnablePlayerRender", &show);
    Frames(5);
    EXPECT_TRUE(!hero.CClumpBehaviour::GetIsVisible() && hero.IsForcedSkip());
    // Without data the message means show, and it works at once, without a frame.
    RWS::SendMsg("EnablePlayerRender");
    EXPECT_TRUE(hero.CClumpBehaviour::GetIsVisible() && !hero.IsForcedSkip());

    const NVec3 other = Hero(2)->GetNVecPos();
    // The second hero's place is read beforehand. The first lands within 1 unit of it at once, and
    // after the teleport has ended he may stand up to 2 units away.
    hero.GetPlayerController()->SwitchOrRespot();
    EXPECT_LT(hero.GetNVecPos().SquareDistance(other), 1);
    Frames(45);
    EXPECT_TRUE(!hero.IsTeleporting() && hero.IsOnGround());
    EXPECT_LT(hero.GetNVecPos().SquareDistance(other), 4);
}

TEST_F(Players, CheatsAreSwitchedAndAnnounced) {
    using namespace Cheats;
    struct Listener : RWS::CEventHandler {
        // Each announcement adds its value as a digit, so the string keeps both the order and the
        // number of messages.
        void HandleEvents(RWS::CMsg& msg) override { heard += std::to_string(RWS::MsgGetInt(msg)); }
        std::string heard;
    } listener;
    for (const auto* id : {&CheatMsg_OneHitKill, &CheatMsg_Invincibility, &CheatMsg_DoubleSpeed,
                           &CheatMsg_ReplenishHealth, &CheatMsg_EnemyPoison})
        listener.LinkMsg(*id);
    // Each edit flips the cheat: One Hit Kill goes on and off again, Invincibility stays on. That
    // gives 1, 0, 1, and the three EnableCheat calls below add only one more digit between them.
    for (const char* label : {"One Hit Kill", "One Hit Kill", "Invincibility"})
        RWS::DebugMenu::Add("Character")->Find(label)->Edit(1);
    for (const auto cheat : {ECheat_ReplenishHealth, ECheat_NumCheats, ECheat_DoubleSpeed})
        CCheatManager::EnableCheat(cheat, true);
    EXPECT_EQ(std::exchange(listener.heard, ""), "1011");
    // The same blow of 3 leaves 10 points while invincible and 7 after the reset.
    Played(1)->ReceiveDamage({.damage = 3});
    EXPECT_TRUE(CCheatManager::IsPlayerUsingCheats() && Played(1)->GetCurrentHitPoints() == 10);
    CCheatManager::ResetCheats();
    Played(1)->ReceiveDamage({.damage = 3});
    EXPECT_TRUE(!CCheatManager::IsPlayerUsingCheats() && Played(1)->GetCurrentHitPoints() == 7);
    Enter("EnForest12");
    EXPECT_EQ(listener.heard, "0010");
    // Switched off by hand so that the cheat isn't left on for the tests that follow.
    CCheatManager::EnableCheat(ECheat_DoubleSpeed, false);
}

TEST_F(Players, TheRingLiesOnSlopesAndAnswersABlow) {
    auto& ring = Spawn<CPlayerRing>("CPlayerRing.PlayerRing1");
    const RwV3d high{0, 100, 0}, forward{0, 0, 1};
    for (const float degrees : {30.0f, 60.0f}) {
        RwMatrix place;
        RwMatrixRotate(&place, &forward, degrees, rwCOMBINEREPLACE);
        // The slopes lie at heights 60 and 90, both below the point at 100 from which the ring
        // looks for ground.
        place.pos = {0, degrees + 30, 0};
        const Thing slope(Physics::CBulletPhysics::GetInstance()->CreateRigidBodyBox(
            place, {5, 0.1f, 5}, 0, 0, Physics::eCollisionFilterStatic, Physics::eCollisionFilterAll));
        ring.Update(high, forward, kTick);
        EXPECT_NEAR(ring.GetNVecPos().y, place.pos.y, 0.3f);
        // 0.866 is the cosine of 30 degrees. At 60 degrees a tilted ring would have 0.5, so the
        // second round checks that the tilt of the first is kept.
        EXPECT_NEAR(ring.GetMatrix()->up.y, 0.866f, 0.01f) << "too steep a slope doesn't tilt it";
    }

    // Without any ground: opaque or not, and swollen or not, in each tick.
    std::string alpha, size;
    // The slopes are gone by now, as each lived for one round of the loop. The hit starts both the
    // blinking and the swelling read below.
    ring.OnPlayerHit();
    for (int tick = 0; tick < 14; ++tick) {
        ring.Update(high, forward, 0.04f);
        Frames();
        alpha += ring.GetClump()->atomics.front()->alpha == 255 ? '#' : '.';
        // The ring's size is part of its matrix, so the length of the up vector gives it.
        size += NVec3(ring.GetMatrix()->up).Length() > 1.2f ? 'O' : 'o';
    }
    // With ticks of 0.04 s the ring is opaque for 4, see-through for 4 and then opaque again; it
    // stays swollen for 12, about 0.48 s.
    EXPECT_EQ(alpha, "####....######");
    EXPECT_EQ(size, "OOOOOOOOOOOOoo");
    // With no ground left it keeps the height of the last slope, 90.
    EXPECT_NEAR(ring.GetNVecPos().y, 90, 0.3f);
}

TEST_F(Players, AHeroStopsWhileHisRemoteIsLost) {
    HUD::UI_Manager::PadStatus::EnableDetection(false);  // as while a zone loads: else the whole game would stop
    SetBlockPlayer2Join(false);
    PressOn(1, kJoin);
    const auto runs = [](int port) { return Played(port + 1)->GetMovementSpeed() > 0; };
    for (const int lost : {0, 1}) {
        for (const int port : {0, 1}) Stick(port, 0, kFullStick);
        // When the remote comes back he must run again without the stick being touched, and the
        // other hero runs all the while. The player count shows that losing a remote isn't
        // leaving.
        for (const bool connected : {true, false, true}) {
            host::remote(lost).connected = connected;  // its record keeps the stick
            Frames(6);
            ASSERT_EQ(GetNumPlayers(), 2u);
            EXPECT_TRUE(runs(lost) == connected && runs(1 - lost)) << "remote " << lost << ", there: " << connected;
        }
    }
}

TEST_F(Players, TheFlyCamFetchesAllHeroes) {
    RWS::DebugMenu::CDebugMenuManager::GetInst().GetRoot().Find("Fly Cam")->Find("Enable")->SetValue("1");
    Stick(0, 0, kFullStick);
    Frames(15);
    PressOn(0, WPAD_BUTTON_PLUS);
    const NVec3 eye = Camera::CCameraDirector::Instance()->GetFlyCamMatrix().pos;
    for (const uint32_t number : {1u, 2u}) {
        const NVec3 way = Hero(number)->GetNVecPos() - eye;
        // Only the level distance counts, since the eye may hang high above the ground on which
        // the heroes stand.
        EXPECT_LT(std::hypot(way.x, way.z), 1.5f) << "hero " << number;
    }
}

TEST_F(Players, HealthAndChargeGoWithThePlayer) {
    CCharacterBehaviour &earth = *Hero(1), &air = *Hero(2);
    earth.SetHitPoints(3);
    earth.SetHitCounter(4);
    // Held instead of pressed with PressOn, so the state is seen one frame after the swap. The
    // charge may have sunk a little from 4 by then, hence 3.5.
    host::remote(0).buttons = kSwap;
    Frames();
    ASSERT_EQ(Played(1), &air);
    // The charge moves over and isn't copied: the hero left behind has none.
    EXPECT_TRUE(air.GetCurrentHitPoints() == 3 && air.GetHitCounter() > 3.5f && earth.GetHitCounter() == 0);
    EXPECT_TRUE(CCharacterSwap::IsShowing(0));
    host::remote(0).buttons = 0;
    EXPECT_LT(Until([] { return !CCharacterSwap::IsShowing(0); }), 30);

    earth.GetAIController()->SetInteracting(true);
    PressOn(0, kSwap);
    EXPECT_EQ(Played(1), &air) << "the other one is busy";
    earth.GetAIController()->SetInteracting(false);
    // PressOn runs 5 frames here, so he is still rising or falling when the swap is asked for.
    PressOn(0, kJump, 4);
    PressOn(0, kSwap);
    EXPECT_EQ(Played(1), &air) << "not in the air";
    Frames(40);
    // Neither hero now has a number the swap looks for, so it must give up after going round
    // instead of searching on.
    air.SetDefaultPlayer(77);
    earth.SetDefaultPlayer(78);
    PressOn(0, kSwap);
    EXPECT_EQ(Played(1), &air) << "the search ends";

    Enter("EnForest12");
    EXPECT_EQ(Played(1)->GetCurrentHitPoints(), 3);
    RWS::SendMsg("FullSaveGame");
    Until([] { return Played(1); });
    EXPECT_TRUE(Played(1) == Hero(1) && Played(1)->GetCurrentHitPoints() == 10);

    Played(1)->SetHitPoints(1);
    // An edit in either direction heals, so -1 does as well as 1.
    RWS::DebugMenu::Add("Character")->Find("Replenish Health")->Edit(-1);
    EXPECT_EQ(Played(1)->GetCurrentHitPoints(), 10);
}

TEST_F(Players, ControlsAreTakenAwayAndObjectsAreUsed) {
    CCharacterBehaviour& hero = *Played(1);
    CPlayerController& player = *hero.GetPlayerController();
    player.SetNearInteractiveObject(reinterpret_cast<Interaction::CInteractiveObject*>(&hero));
    host::remote(0).buttons = kMelee;
    Frames();
    EXPECT_TRUE(player.InteractTriggered() && !hero.GetAttackRequested());
    PressOn(0, 0);
    // The near object isn't set again after the first press, so the same button strikes now.
    PressOn(0, kMelee);
    EXPECT_TRUE(!player.InteractTriggered() && hero.GetAttackType() == eAtk_Melee);

    Stick(0, 0, kFullStick);
    Frames(25);
    // Two separate reasons hold the controls here. The enable message lifts only its own, and he
    // stays still although the stick is fully pushed.
    player.SetEnabled(false, eDCF_Switch);
    RWS::SendMsg(DisablePlayerControl);
    RWS::SendMsg(EnablePlayerControl);
    Frames(3);
    EXPECT_EQ(hero.GetMovementSpeed(), 0) << "the switch still holds him";
    player.SetEnabled(true, eDCF_Switch);
    Frames();
    EXPECT_GT(hero.GetMovementSpeed(), 0);

    // Flips the acceleration between 1000 and -1000 before each frame and tells whether the super
    // attack came within 100 frames.
    const auto shakeStrikes = [&] {
        return Until([&] {
                   host::remote(0).acc[0] = host::remote(0).acc[0] > 0 ? -1000 : 1000;
                   return hero.GetAttackType() == eAtk_Super;
               }) < 100;
    };
    Stick(0, 0, 0);
    EXPECT_FALSE(shakeStrikes());
    player.PickedUpSuperEnergy();
    EXPECT_TRUE(shakeStrikes());
    // The running strike must end first, or the last shake would find it still going and count it
    // as a new one.
    Until([&] { return hero.GetAttackType() == eAtk_None; });
    EXPECT_FALSE(shakeStrikes()) << "the energy is spent";
}

TEST_F(Players, NobodyLeavesASharedPicture) {
    // In the first case both run apart sideways; in the second one player runs away into the
    // picture while the other stands, with the camera's pull-back limited to 2.
    const struct {
        const char* what;
        float pullBack;
        int8_t x, y, secondX;
        int frames;
    } kCases[] = {{"they part", 0, -kFullStick, 0, kFullStick, 70}, {"one stays behind", 2, -20, 94, 0, 110}};
    PressOn(1, kJoin);
    // Taken by value, because frames is counted down and the message wants a pointer to a pullBack
    // that may be changed.
    for (auto [what, pullBack, x, y, secondX, frames] : kCases) {
        Enter("EnForest11");
        RWS::SendMsg("CamSetCoopDollyMax", &pullBack);
        Frames(40);
        // A hero who was just fetched has a pause before he can be fetched again, and the
        // measuring must not begin within it.
        ASSERT_FALSE(Played(1)->IsRespotCoolOffActive() || Played(2)->IsRespotCoolOffActive());
        const Camera::CBaseCamera& camera = *Camera::CCameraDirector::Instance()->GetSelectedCamera();
        Stick(0, x, y);
        Stick(1, secondX, 0);
        float farthest = 0, fastest = 0;  // 1 is the picture's edge
        while (frames-- > 0) {
            const NVec3 before = Played(2)->GetNVecPos();
            Frames();
            const RwV3d seen = camera.WorldToScreenSpace(Played(2)->GetPosition());
            // Sideways both edges count, but in height only the end with the larger y, where a
            // player who stays behind ends up.
            farthest = std::max({farthest, std::fabs(seen.x / 320 - 1), seen.y / 240 - 1});
            fastest = std::max(fastest, (Played(2)->GetNVecPos() - before).Length() / kTick);
        }
        Stick(0, 0, 0);
        Stick(1, 0, 0);
        EXPECT_NEAR(farthest, 0.95f, 0.05f) << what;
        // 13 units a second is about 0.43 in a frame, so being dragged along passes, while a jump
        // across the picture would not.
        EXPECT_LT(fastest, 13) << what;
    }
}

TEST_F(Players, WhoJumpsAtThePicturesEdgeComesDownAgain) {
    PressOn(1, kJoin);
    Stick(0, 0, kFullStick);
    Frames(70);
    Stick(0, 0, 0);
    // This stick stays pushed through all the jumps, so he keeps pressing against the edge after
    // he has reached it.
    Stick(1, 0, -kFullStick);
    Frames(60);
    for (int jump = 0; jump < 6; ++jump) {
        PressOn(1, kJump, 3);
        EXPECT_TRUE(Played(2)->IsJumping());
        EXPECT_LT(Until([] { return Played(2)->IsOnGround(); }), 60);
        Frames(10);
    }
}

TEST_F(Players, WhoIsFetchedStandsBesideHisFriendAndInNobodyElse) {
    PressOn(1, kJoin);
    for (const bool isRightFree : {true, false}) {
        Enter("EnForest11");
        Played(1)->Teleport({0, 2.3f, 37}, {0, 0, 1});
        Frames(30);
        const NVec3 place = Played(1)->GetNVecPos(), right = Played(1)->GetMatrix()->right;
        // At 5 units the ball is out of the way; at 1.2, with a radius of 0.4, it takes the place
        // at his right where the friend would stand.
        const NVec3 atHisRight = place + right * (isRightFree ? 5.0f : 1.2f) + GLOBAL_UP_VECTOR;
        const Thing somebody(Physics::CBulletPhysics::GetInstance()->CreateRigidBodySphere(
            {.pos = atHisRight}, 0.4f, 0, 0, Physics::eCollisionFilterCharacter, Physics::eCollisionFilterAll));
        // About 30 units from player 1, far enough for him to be fetched within the 120 frames.
        Played(2)->Teleport({10.6f, 0.1f, 8.6f}, {0, 0, 1});
        Frames(120);
        // One unit to the right if that is free, otherwise one to the left.
        EXPECT_LT((Played(2)->GetNVecPos() - place - right * (isRightFree ? 1.0f : -1.0f)).Length(), 0.2f);
    }
}

TEST_F(Players, SpawnersFetchMakeAndChooseHeroes) {
    // Weak pointers turn null when a hero is destroyed, which tells the old hero brought back from
    // a new one in his place.
    const RWS::WeakPtr<CCharacterBehaviour> earth = Hero(1), air = Hero(2);
    const NVec3 start = earth->GetNVecPos();
    Stick(0, 0, kFullStick);
    Frames(15);
    Stick(0, 0, 0);
    CPlayerSpawner::PlayerCharacterSuicide(Hero(2));
    Frames(120);  // until all of the zone has come to rest
    EXPECT_FALSE(air);
    const uint32_t links = RWS::GetMsgCounters().links;
    // Asked twice in a row, the spawners must still end with one hero each: the living one is
    // moved back to the start, the dead one is made anew.
    RWS::SendMsg("RespawnPlayer");
    RWS::SendMsg("RespawnPlayer");
    Frames(5);
    EXPECT_TRUE(earth == Played(1) && earth->GetNVecPos().SquareDistance(start) < 0.1f && Hero(2));
    // The second hero goes again so that as many heroes are left as when the links were counted.
    CPlayerSpawner::PlayerCharacterSuicide(Hero(2));
    Frames(2);
    EXPECT_EQ(RWS::GetMsgCounters().links, links) << "no spawner still waits for a frame";

    // The first player gets class 2; the second number is the count of classes, so it names none
    // and no second hero appears.
    CZoneManager::GetInstance()->SetCharactersForArcade(2, Spawning::kNumPlayerClasses);
    Enter("EnForest12");
    EXPECT_TRUE(!earth && !Hero(2) && Played(1) && Played(1)->GetCharacterType() == E_CharacterFilter_ThrennOfSea);
}

TEST_F(Players, SwapsAndZonesLeaveNothingBehind) {
    const auto count = [] {
        const auto& physics = *Physics::CBulletPhysics::GetInstance();
        return std::vector{RWS::GetMsgCounters().links,
                           RWS::GetMsgCounters().registeredMsgs,
                           RWS::AssetTracker::GetCounters().lists,
                           RWS::AssetTracker::GetCounters().entities,
                           physics.GetNumRigidBodies(),
                           physics.GetNumCharacters()};
    };
    std::vector<uint32_t> first;
    for (int round = 0; round < 20; ++round) {
        Frames(4);
        const CCharacterBehaviour* before = Played(1);
        PressOn(0, kSwap);
        ASSERT_TRUE(Played(1) != before && CCharacterSwap::IsShowing(0));
        Enter(round % 2 ? "EnForest11" : "EnForest12");
        // Counted after two rounds, once both zones have been visited. The last round, 19, is odd
        // too, so it ends in the same zone and after an even number of swaps with the same hero.
        if (round == 1) first = count();
    }
    EXPECT_EQ(count(), first);
}

TEST_F(Players, TheCursorFindsFloorsAndHeroesAndForgetsTheGone) {
    const auto target = [] {
        RWS::CMsg question(Cursor::GetCursorTargetInfoEvent);
        RWS::SendMsg(question);
        // Returned as a copy, so that an earlier answer can still be compared after the next
        // question.
        return *static_cast<Cursor::TargetInfo*>(question.pData);
    };
    const auto pointAt = [&](const NVec3& place) {
        PointAt(place);
        return target();
    };
    const NVec3 floor(2, 0, -3);
    // A floor sets targetInScreen and a hero sets targetValid; the far point in the sky sets
    // neither.
    const Cursor::TargetInfo ground = pointAt(floor), sky = pointAt({0, 22, 200}),
                             hero = pointAt(Hero(2)->GetNVecPos() + NVec3(0, 0.8f, 0));
    EXPECT_TRUE(ground.state == markerGo && ground.targetInScreen && !ground.targetValid);
    EXPECT_LT(ground.targetPos.SquareDistance(floor), 0.3f);
    EXPECT_TRUE(sky.state == markerInvalid && !sky.targetInScreen && !sky.targetValid);
    EXPECT_TRUE(hero.targetValid && !hero.targetInScreen && hero.p_targetBehaviour == Hero(2));
    Spawning::RemovePlayerCharacters();
    // No frame runs between the removal and the question, so the cursor must drop its hero at
    // once.
    EXPECT_EQ(target().p_targetBehaviour, nullptr);
}

TEST_F(Players, TheCursorClicksAndTheMarkerGoesThere) {
    // The same buttons steer the hero, so his controls are taken away while they click.
    RWS::SendMsg(DisablePlayerControl);
    NVec3 place(2, 1, -2);
    Button button(place);
    PointAt(place);
    PressOn(0, kJump | kMelee, 3);
    EXPECT_EQ(button.clicks, 0);
    // Held for 20 frames, it still counts as one click.
    PressOn(0, kJump, 20);
    EXPECT_EQ(button.clicks, 1);

    auto& marker = Spawn<CPlayerMarker>("CPlayerMarker");
    const struct {
        Cursor::SelectNotify selection;
        // The last case names a place and a button together, and the button's own point wins. In
        // the second the place is given in the other field and is kept although there is a button.
        NVec3 wanted;
    } cases[] = {{{&place, nullptr, nullptr}, place},
                 {{nullptr, &place, &button}, place},
                 {{&place, nullptr, &button}, Button::kPoint}};
    for (auto [selection, wanted] : cases) {
        RWS::SendMsg(Cursor::SelectNotifyEvent, &selection);
        EXPECT_TRUE(marker.GetNVecPos() == wanted && !marker.GetIsVisible());
    }
}
