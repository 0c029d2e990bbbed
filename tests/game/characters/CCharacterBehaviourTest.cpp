/*
 * Checks the life of a character in a made-up zone, from its creation to its removal, and ends
 * with three cases played by the real heroes of the disc. A test builds attribute packets whose
 * numbered slots carry the settings, adds the figure, drives it by calls or messages, lets frames
 * pass, and then reads its place, state, graph data or the log of heard messages. Names go to Hear
 * before the figure is added, as some messages are sent during its creation. Where the camera must
 * stay put, TickAlone takes the place of Frames.
 */
#include <algorithm>

#include "game/AI/Manager.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/IGC/IGCInfo.h"
#include "game/Objects/Spawning/CItemSpawner.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "platform/rw/draw/RwCamera.h"
#include "tests/game/CharacterGame.h"
#include "tests/game/Near.h"
#include "tests/game/RealDiscGame.h"
#include "tools/assets/NavigationWriter.h"

using namespace Characters;

namespace {

class Character : public CharacterGame {
protected:
    static RwMatrix& Camera() { return *RwFrameGetMatrix(RwCameraGetFrame(Record().Camera)); }
    // Writing to the matrix alone does not tell the objects attached to the frame;
    // RwFrameUpdateObjects marks them as changed.
    static void PlaceCamera(const RwMatrix& place) {
        Camera() = place;
        RwFrameUpdateObjects(RwCameraGetFrame(Record().Camera));
    }
    // A tick with the camera where the test has put it.
    static void TickAlone(float seconds = kTick) {
        // The tick gets a copy, so an odd length, even 0, does not stay behind in the record.
        RWS::MainLoop::sUpdateData frame = Record();
        frame.FrameTick = seconds;
        RWS::SendMsg(RWS::iMsgRunningTick, &frame);
    }
    // Looks before each frame, so the height after the last one is not counted. It starts from 0,
    // so a figure below that still yields 0.
    float HighestIn(int frames) {
        float highest = 0;
        for (; frames > 0; --frames, Frames()) highest = std::max(highest, m_character->GetNVecPos().y);
        return highest;
    }
};

TEST_F(Character, BeginsOnItsFeetAndAnnouncesItselfOnce) {
    for (const char* message : {"OnHealthChanged", "MsgCharacterCreated", "Ready", "Drops"}) Hear(message);
    Packet figure = Figure("foe", kEnemy, {1, 0, 2}).Text(57, "Drops");
    auto& foe = Add(figure.Section("CBaseSpawner").Text(2, "Ready"));
    EXPECT_EQ(TakeLog(), "OnHealthChanged MsgCharacterCreated Drops Ready ");
    // Null and Spawn last a frame each, and the second Normal shows that it stays there. The place
    // must be right from the first, before a frame has run.
    for (const ePlayState state : {PlayState_Null, PlayState_Spawn, PlayState_Normal, PlayState_Normal}) {
        EXPECT_TRUE(foe.IsState(state)) << state;
        EXPECT_TRUE(Near(foe.GetNVecPos(), {1, 0, 2})) << state;
        Frames();
    }
    EXPECT_TRUE(foe.JumpToState("BeenHit1"));
    EXPECT_TRUE(foe.IsBeingHit());
    Frames(20);
    // State and log are compared as one string, so this also demands that nothing was announced
    // again in these frames.
    EXPECT_EQ(StateName() + TakeLog(), "IDLE");
    EXPECT_FALSE(foe.IsBeingHit());
    EXPECT_EQ(Graph().GetData<float>("CurrentHealth"), 10);
}

TEST_F(Character, ItsSpawnerHasTheLastWord) {
    for (const char* message : {"Own", "Spawners"}) Hear(message);
    // The figure and its spawner each name a message, and the log at the end holds the spawner's
    // alone. The spawner also names the first state, STEP.
    Packet figure = Figure("foe", Type(9)).U32(1, 1).Text(7, "Own").Text(35, "Mortal").U32(54, 2);
    figure.Section("CBaseSpawner").Text(1, "STEP").Text(3, "Spawners").Flag(5, true).Text(18, "Rage").Real(19, 3);
    auto& foe = Add(figure);
    EXPECT_EQ(foe.GetCharacterType(), E_CharacterFilter_Enemy);
    EXPECT_FALSE(foe.GetPhysicsController()->IsPushable());
    EXPECT_FALSE(foe.GetLaser(0));
    EXPECT_EQ(StateName(), "STEP");
    EXPECT_EQ(Graph().GetData<float>("Rage"), 3);
    // The same message is sent twice: it does nothing until Mortal has been sent, and ends the
    // foe's life after that.
    Send(foe, "Characters::DestroySelf");
    EXPECT_TRUE(foe.IsAlive());
    RWS::SendMsg("Mortal");
    Send(foe, "Characters::DestroySelf");
    EXPECT_FALSE(foe.IsAlive());
    EXPECT_EQ(TakeLog(), "Spawners ");
}

TEST_F(Character, ItsKindChoosesItsTriggersAndItsSide) {
    for (const char* trigger : {"TOE_trigger", "TOS_trigger", "enemy_trigger", "boss_trigger"}) Hear(trigger);
    const struct {
        Type type;
        const char *triggers, *name;
        bool isPlayer, isHero;
    } cases[] = {{kSea, "TOS_trigger ", "Threnn of Sea", true, true},
                 {kFifthHero, "TOE_trigger ", "Pyrovar Playable", true, true},
                 {kFriend, "", "Friendly Tarvoni", false, false},
                 {kFeatureEnemy, "enemy_trigger ", "Feature Enemy", false, false},
                 {kBoss, "enemy_trigger boss_trigger ", "Boss", false, false}};
    for (const auto& [type, triggers, name, isPlayer, isHero] : cases) {
        auto& figure = Add(Figure(name, type).Section("CPlayerSpawner").U32(3, 1));
        Frames();
        // The spawner says 1, yet a hero is found under 0, while 2 must find nobody. The pointers
        // start as null, so a query that nobody answers leaves them so.
        sPlayerInfo first{nullptr, 0}, second{nullptr, 2};
        RWS::SendMsg(GetPlayerCharacter, &first);
        RWS::SendMsg(GetPlayerCharacter, &second);
        // A logged trigger ends in a space, so the triggers and the type's name can be compared as
        // one string. The friend has no trigger and the boss has two.
        EXPECT_EQ(TakeLog() + figure.GetAIController()->GetCharacterTypeString(), std::string(triggers) + name);
        EXPECT_TRUE(figure.IsPlayer() == isPlayer && (first.pPlayer == &figure) == isHero && !second.pPlayer) << name;
        // Clears the zone, so that this figure cannot answer the next query.
        Zones().GetActiveZone()->DumpSpawns();
    }
}

TEST_F(Character, RunsWhereItIsTurnedAtTheSpeedThatIsAsked) {
    // At size 3 the axes grow to length 3, but the way covered does not: half speed for 30 frames
    // gives kRunSpeed / 2 at both sizes.
    for (const float size : {1.0f, 3.0f}) {
        auto& hero = Settled(Figure("hero", kEarth).Real(47, size).Real(48, size).Real(49, size));
        hero.SetTurnDirection({1, 0, 0});
        hero.SetMovementSpeed(0.5f);
        // Leaves time to turn and get going before the way is measured.
        Frames(10);
        const NVec3 from = hero.GetNVecPos();
        Frames(30);
        EXPECT_TRUE(Near(hero.GetNVecPos() - from, {kRunSpeed / 2, 0, 0}, 0.1f)) << size;
        EXPECT_TRUE(Near(hero.GetAt(), {size, 0, 0})) << size;
        EXPECT_TRUE(Near(hero.GetRight(), {0, 0, -size})) << size;
        EXPECT_NEAR(hero.GetNVecPos().y, 0, 0.1f);
        hero.SetTurnDirection({});  // a controller that has lost its way
        Frames();
        EXPECT_TRUE(Near(hero.GetAt(), {size, 0, 0}));
        Zones().GetActiveZone()->DumpSpawns();
    }
}

TEST_F(Character, TheMoveCheckSeesOneTickAheadAndStopsIt) {
    auto& hero = Settled(Figure("hero", kEarth));
    // The callback is shown the place he would reach next and refuses those beyond z = 2. He
    // therefore stops within one tick's run of it, which is the tolerance below, while the graph
    // stays in RUN.
    hero.SetOnFrameMoveCB([](const NVec3&, const NVec3& to, void*) { return to.z > 2 ? eAdjacent : eOnScreen; },
                          nullptr);
    hero.SetMovementSpeed(1);
    Frames(40);
    EXPECT_NEAR(hero.GetNVecPos().z, 2, kRunSpeed * kTick);
    EXPECT_EQ(StateName(), "RUN");
}

TEST_F(Character, IsCarriedByItsClipAlsoThroughStoppedTime) {
    auto& hero = Settled(Figure("hero", kEarth));
    hero.SetTargettingTurn({-1, 0, 0});
    hero.JumpToState("STEP");
    Frames(31);
    // A tick of length 0 in the midst of the clip must not upset the frames around it. STEP covers
    // about 2 in 30 frames, so the 62 ordinary ones give about 4.1, within the 0.2 allowed.
    TickAlone(0);
    Frames(31);
    EXPECT_TRUE(Near(hero.GetNVecPos(), {-4, 0, 0}, 0.2f));
}

TEST_F(Character, JumpsAsHighAsItsDataSays) {
    auto& hero = Settled(Figure("hero", kEarth));
    hero.StartJump();
    EXPECT_NEAR(HighestIn(40), kJumpHeight, 0.15f);
    EXPECT_EQ(StateName(), "IDLE");

    hero.StartJump();
    // Twelve frames in he is still in the air, so the next call is a second jump, and the top lies
    // 1 higher than that of a single one.
    Frames(12);
    hero.StartJump();
    EXPECT_NEAR(HighestIn(50), kJumpHeight + 1, 0.2f);
    EXPECT_EQ(StateName(), "IDLE");

    hero.DoAttack();
    Frames(2);
    // During an attack the jump is taken just while the attack window is open. The closed case
    // comes first, as a DoJump left set by the open one could hide a refusal.
    for (const bool window : {false, true}) {
        Graph().SetData(Graph().mAttackWindowSDO, window);
        hero.StartJump();
        EXPECT_EQ(Graph().GetData("DoJump"), window);
    }
}

TEST_F(Character, HasNothingToJumpFromInTheAir) {
    // He starts 20 above the ground and has not stood on anything yet, so the jump is not taken.
    auto& hero = Settled(Figure("hero", kEarth, {0, 20, 0}));
    hero.StartJump();
    Frames(2);
    EXPECT_EQ(StateName(), "IDLE");
}

TEST_F(Character, ItsFirstStateCanKeepItInTheAir) {
    // The first state is entered without any later change of state, so it must have the property
    // before the figure is added.
    m_states["IDLE"]->AddGroup("State Properties").Bool("Disable Gravity", true);
    auto& bird = Settled(Figure("bird", kEnemy, {0, 5, 0}));
    Frames(20);
    EXPECT_NEAR(bird.GetNVecPos().y, 5, 0.01f);
}

TEST_F(Character, AHeroWithoutANumberCanBeAskedFor) {
    // Slot 3 holds 0 here: he is found under 0 all the same, but not under 1.
    auto& hero = Add(Figure("hero", kEarth).Section("CPlayerSpawner").U32(3, 0));
    for (const uint32_t number : {0, 1}) {
        sPlayerInfo query{nullptr, number};
        RWS::SendMsg(GetPlayerCharacter, &query);
        EXPECT_EQ(query.pPlayer == &hero, number == 0);
    }
}

TEST_F(Character, EachPurposeHasItsOwnFilter) {
    auto& foe = Add(Figure("foe").Section("CCharacterFilter").U32(0, 12).U32(1, 3).U32(2, 8));
    std::string passed;
    for (const int context : {0, 1, 2, 3}) {
        for (const auto type :
             {E_CharacterFilter_ThrennOfEarth, E_CharacterFilter_ThrennOfSea, E_CharacterFilter_Boss}) {
            passed += foe.PassesFilter(type, E_CharacterFilterContext(context)) ? '+' : '-';
        }
    }
    // There are three marks for a context, in the order Earth, Sea, Boss: context 0 passes all
    // three, 1 just the boss, 2 just Sea, and 3 none.
    EXPECT_EQ(passed, "+++--+-+----");
}

TEST_F(Character, KeepsTheFirstThreeItemSpawnersThatAnswer) {
    // Static, because a local class cannot use an automatic variable of the function around it.
    static const RWS::CAttributePacket kNone;
    struct Spawner : Spawning::CItemSpawner {
        Spawner() : CItemSpawner(kNone) {}
        // Whatever message arrives marks the spawner as asked.
        void HandleEvents(RWS::CMsg&) override { isAsked = true; }
        bool isAsked = false;
    } spawners[4];
    Hear("Drops");
    // All four spawners answer the one message with a reference to themselves. The callback has to
    // be set before Add, since no frame runs between Add and the spawning.
    m_onMessage = [&](RWS::CMsg& msg) {
        for (auto& spawner : spawners)
            Send(*static_cast<CEventHandler*>(msg.pData), "Spawning::ItemSpawnerRef",
                 static_cast<Spawning::CItemSpawner*>(&spawner));
    };
    auto& foe = Add(Figure("foe").Text(58, "Drops"));

    assets::NavigationWriter ground;
    ground.meshes = {{"ground", {{{NVec3(-5, 0, -5), NVec3(0, 0, 5), NVec3(5, 0, -5)}}}}};
    const std::vector<uint8_t> file = ground.Write();
    AIHeader* world = AI::ReadAIWorld(std::span(file).subspan(12));
    AI::Manager::Instance()->SetAIData(world);
    foe.SpawnItemsWithRegisteredSpawners();
    // The manager lets go of the world before it is destroyed, so that it is not left with a
    // pointer to freed memory.
    AI::Manager::Instance()->ClearAIData();
    AI::DestroyAIWorld(world);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(spawners[i].isAsked, i < 3) << i;
}

TEST_F(Character, ASwimmerDoesNotLand) {
    auto& hero = Settled(Figure("hero", kSea));
    hero.SetUnderWater(true);
    // SetUnderWater alone does not change the graph's value.
    EXPECT_FALSE(Graph().GetData("UnderWater"));
    Graph().SetData("Landed", false);
    // Swimming comes first because Landed starts as false: JumpLanded must leave it so while he
    // swims, and set it once he does not.
    for (const bool swims : {true, false}) {
        hero.DoSwimming(swims, false);
        hero.JumpLanded();
        EXPECT_NE(Graph().GetData("Landed"), swims);
        EXPECT_EQ(hero.IsSmartInteracting(), swims);
    }
}

TEST_F(Character, TheStickTurnsWithTheCamera) {
    auto& hero = Add(Figure("hero", kEarth));
    NVec3 forward, right;
    PlaceCamera({.right = {0, 0, -1}, .at = {1, 0, 0}});
    hero.GetMovementBasisVectors(forward, right);
    EXPECT_EQ(forward, NVec3(1, 0, 0));
    EXPECT_EQ(right, NVec3(0, 0, -1));
    // The camera looks straight down, so its at vector has no level part, and forward must come
    // from its up vector instead.
    PlaceCamera({.up = {0, 0, 1}, .at = {0, -1, 0}});
    hero.GetMovementBasisVectors(forward, right);
    EXPECT_TRUE(forward == NVec3(0, 0, 1));
}

TEST_F(Character, FarEnemiesAreParkedOnceTheyStand) {
    auto &hero = Add(Figure("hero", kEarth, {-3, 0, 0})), &flying = Add(Figure("flying", kEnemy, {3, 30, 0}));
    auto& foe = Settled(Figure("foe"));
    // The foe stands at the origin, so the camera is 1 beyond the range. The state time is taken
    // after the first tick, and the second must leave it unchanged.
    PlaceCamera({.pos = {0, 0, kParkingRange + 1}});
    TickAlone();
    const float time = Graph().GetStateTime();
    TickAlone();
    EXPECT_TRUE(foe.IsSkippingUpdates());
    // The flying one is still in the air and the hero is not parked for distance, so two of the
    // three stay active.
    EXPECT_FALSE(flying.IsSkippingUpdates());
    EXPECT_FALSE(hero.IsSkippingUpdates());
    EXPECT_FALSE(foe.GetPhysicsController()->IsActive());
    EXPECT_EQ(Graph().GetStateTime(), time);
    EXPECT_EQ(g_activeCharacterCount, 2u);
    GetPositionData place;
    // A parked foe still answers when asked for its place.
    Send(foe, "GetPositionEvent", &place);
    EXPECT_TRUE(place.valid);

    PlaceCamera({});
    TickAlone();
    TickAlone();
    EXPECT_TRUE(foe.GetPhysicsController()->IsActive());
    EXPECT_GT(Graph().GetStateTime(), time);
}

TEST_F(Character, AnswersWhatItIsAskedAndBearsMessagesThatCarryNothing) {
    auto& foe = Settled(Figure("foe", kEnemy, {2, 0, 0}));
    for (const char* name : {"GetPlayer", "GetPlayerCharacter", "GetCharacterBehaviour", "GetPositionEvent",
                             "GetBoneMatrixWorldEvent", "SetSDOEvent", "FMASetState", "InflictDamageEvent", "IGCStart",
                             "IGCSkip", "IGCEnd", "MsgCharacterIsDead", "SelectGetTargetInfoEvent",
                             "ThrowProjectileType", "RainingAttackProjectileType", "Spawning::ItemSpawnerRef"}) {
        Send(foe, name);
    }
    // The hand is 1.2 above and 0.8 ahead of the figure's place, which gives (2, 1.2, 0.8) for a
    // foe at x = 2.
    GetBoneMatrixWorld hand{.id = kTags[kHand], .pos = {}};
    Send(foe, "GetBoneMatrixWorldEvent", &hand);
    EXPECT_TRUE(hand.valid);
    EXPECT_TRUE(Near(hand.pos.pos, {2, 1.2f, 0.8f}));
    SDOData variable{1, "DoAttack"};
    RWS::SendMsg(SetSDOEvent, &variable);
    Frames(3);
    const float time = Graph().GetStateTime();
    char unknown[] = "Dance", known[] = "RUN";
    // An unknown name changes neither the state nor its time, so the attack does not start over.
    RWS::SendMsg(FMASetState, unknown);
    EXPECT_EQ(StateName(), "Attack1");
    EXPECT_EQ(Graph().GetStateTime(), time);

    // The blow takes the whole health of 10, after which FMASetState no longer brings the foe into
    // RUN.
    InflictDamage blow{.damage = 10};
    Send(foe, "InflictDamageEvent", &blow);
    RWS::SendMsg(FMASetState, known);
    EXPECT_EQ(foe.GetCurrentHitPoints(), 0);
    EXPECT_NE(StateName(), known);
}

TEST_F(Character, RidesOnAnothersBone) {
    Packet horse = Figure("horse", kFriend, {5, 0, 0});
    Add(horse.Section("CAnimBehaviour").Text(3, "Saddle").I32(4, kTags[kHand]));
    // Saddle joins the two: the horse gives that name to its hand bone and the rider asks for it.
    // Up puts him on the bone, 1.2 high, and Down lets him drop to the ground beneath it, not back
    // to where he came from.
    auto& rider = Settled(Figure("rider", kEarth).Text(62, "Up").Text(63, "Down").Text(64, "Saddle"));
    EXPECT_TRUE(Near(rider.GetNVecPos(), {}));
    RWS::SendMsg("Up");
    Frames(10);
    EXPECT_TRUE(Near(rider.GetNVecPos(), {5, 1.2f, 0.8f}));
    EXPECT_TRUE(rider.GetAIController()->IsInteracting());
    RWS::SendMsg("Down");
    Frames(30);
    EXPECT_TRUE(Near(rider.GetNVecPos(), {5, 0, 0.8f}, 0.1f));
}

TEST_F(Character, ACutsceneCarriesItAndGivesItBack) {
    // The clip is named after the cutscene and the figure, intro and hero. There is none for
    // outro, so that cutscene leaves him in STEP.
    AddResource("intro_hero.anm", "rwID_HANIMANIMATION", Moving(2, {6, 0, 0}));
    Add(Figure("before")).RegisterForDelete();  // the first owner of the clip
    Frames();
    // He begins elsewhere and is turned aside, yet 30 frames into the clip he is at 3 of its 6 and
    // faces +z: the clip sets his place in the zone, whatever it was before.
    auto& hero = Settled(Figure("hero", kEarth, {-5, 0, 5}));
    hero.SetTurnDirection({1, 0, 0});
    hero.JumpToState("STEP");
    IGCInfo other{"outro"}, intro{"intro"};
    RWS::SendMsg("IGCStart", &other);
    EXPECT_EQ(StateName(), "STEP");

    for (const bool toEnd : {true, false}) {
        // With the flag, a skip goes to the clip's end at 6; without it he stays at 3. The second
        // pass starts the clip anew with no IGCEnd in between.
        intro.bCharSkipToEnd = toEnd;
        RWS::SendMsg("IGCStart", &intro);
        Frames(30);
        EXPECT_TRUE(Near(hero.GetNVecPos(), {3, 0, 0}));
        EXPECT_TRUE(Near(hero.GetAt(), {0, 0, 1}));
        RWS::SendMsg("IGCSkip", &intro);
        Frames(2);
        RWS::SendMsg("IGCSkip", &intro);  // an impatient player
        Frames(2);
        EXPECT_TRUE(Near(hero.GetNVecPos(), {toEnd ? 6.0f : 3.0f, 0, 0}));
        // The clip's movement goes to the figure itself. If the motion bone showed it too, he
        // would be seen twice as far along.
        EXPECT_TRUE(Near(Shown(kMotion), {}));
    }
    RWS::SendMsg("IGCEnd", &intro);
    EXPECT_EQ(StateName(), "STEP");
    Frames(30);
    // STEP goes on from where the cutscene left him, at z = 0 and facing +z, and 30 frames carry
    // him 2 ahead.
    EXPECT_NEAR(hero.GetNVecPos().z, 2, 0.2f);

    // STEP was taken up again after the cutscene, but a jump or an attack gives way to IDLE.
    for (const char* deed : {"JUMP", "Attack1"}) {
        hero.JumpToState(deed);
        RWS::SendMsg("IGCStart", &intro);
        RWS::SendMsg("IGCEnd", &intro);
        EXPECT_EQ(StateName(), "IDLE") << "no second " << deed;
    }
}

TEST_F(Character, DestroyEndsItsLifeWithoutABlow) {
    Hear("Gone");
    auto& foe = Settled(Figure("foe").Text(8, "Gone").Real(4, 0).Real(5, 0));
    // Taken while the foe lives: once it has been removed, the reference may not be used, and this
    // pointer alone can tell.
    const RWS::WeakPtr weak(&foe);
    Graph().SetData("Destroy", true);
    // After two frames the foe is dead but can still be asked; after two more it is gone.
    Frames(2);
    EXPECT_TRUE(foe.IsState(PlayState_Dead));
    EXPECT_TRUE(foe.IsDying());
    EXPECT_FALSE(foe.IsAlive());
    EXPECT_FALSE(foe.GetAIController()->IsEnabled());
    EXPECT_FALSE(foe.GetPhysicsController()->IsActive());
    Frames(2);
    EXPECT_EQ(TakeLog(), "Gone ");
    EXPECT_FALSE(weak);
}

TEST_F(Character, GoesWithItsZoneAndLeavesNothing) {
    PutFile("EnForest12", ZoneFile({Zone(), Ground()}));
    for (const char* message : {"MsgCharacterIsDead", "BossHUDOff"}) Hear(message);
    // Counted after Hear, so the test's own links are in both counts.
    const RWS::MsgCounters before = RWS::GetMsgCounters();
    auto& boss = Settled(Figure("boss", kBoss).U32(54, 2).Text(61, "Away"));
    // Until the next tick nobody asks who the player is.
    m_onMessage = [&](RWS::CMsg&) { RWS::MainLoop::GetUpdateData()->Player = &boss; };
    Enter("EnForest12");
    // The callback makes the boss the player again while his last messages go out, so a null here
    // shows that the record is cleared after them.
    EXPECT_EQ(Record().Player, nullptr);
    EXPECT_EQ(TakeLog(), "MsgCharacterIsDead BossHUDOff ");
    EXPECT_EQ(RWS::GetMsgCounters().links, before.links);
    EXPECT_EQ(RWS::GetMsgCounters().registeredMsgs, before.registeredMsgs);
    EXPECT_TRUE(AI::Manager::Instance()->GetAIControllers().empty());
    EXPECT_EQ(g_activeCharacterCount, 0);
    EXPECT_EQ(Physics::CBulletPhysics::GetInstance()->GetNumCharacters(), 0u);
}

TEST_F(Character, WithoutAModelOrAGraphItStillTicks) {
    auto& nobody = Settled(Packet("CCharacterBehaviour", assets::NameGUID("nobody")));
    // With no graph there is no state to go to, and with no model there are no bones to return, so
    // these answer false or null.
    EXPECT_FALSE(nobody.JumpToState("IDLE"));
    EXPECT_FALSE(nobody.GetAnimHierarchy());
    EXPECT_FALSE(nobody.GetCentreBoneInterpFrame());
    nobody.ForceSkip(true);
    Frames(2);
}

TEST_F(Character, WhatItSpawnsDoesNotGetItsBody) {
    const Packet hero = Figure("hero", kEarth, {4, 0, 0});
    Add(hero);
    assets::StreamWriter shard;
    shard.Create(Packet("CClumpWithCollision", assets::NameGUID("shard")).Attach(assets::NameGUID("fighter.dff")));
    PutFile("Shard", shard.Write());
    const auto packet = RWS::CAttributePacket::Create(hero.Write().Data(), "");
    ClumpBehaviour::CClumpWithCollision* made = nullptr;
    // Hands the new entity out through the untyped pointer. It casts to the type of made, so the
    // address given to Spawn must be that of made.
    const auto keep = [](RWS::CAttributeHandler* entity, void* out) {
        *static_cast<decltype(made)*>(out) = static_cast<decltype(made)>(entity);
    };
    // The shard is spawned with the hero's packet: it takes its place from there, but must keep
    // the body of its own model.
    Zones().GetActiveZone()->Spawn("Shard", &*packet, keep, &made);
    ASSERT_EQ(made->GetPhysicsObjectsCount(), 1u);
    EXPECT_LT(made->GetPhysicsObject(0)->GetBoundingBoxSize().z, 0.5f);  // the box around its model, not the capsule
    EXPECT_TRUE(Near(made->GetNVecPos(), {4, 0, 0}));
}

class RealHeroes : public RealDiscGame {
protected:
    RealHeroes() {
        RWS::StartUp::BootZone("EnForest11");
        Frames(15);
    }
};

// The hero's own tumble stands in for a cutscene: it belongs to the hero who came first.
TEST_F(RealHeroes, ACutsceneMovesTheBonesAndMayBreakIntoABlow) {
    // Searches for a character that knows the clip, instead of relying on the order of the
    // controllers.
    CCharacterBehaviour* hero = nullptr;
    for (const CAIController* controller : AI::Manager::Instance()->GetAIControllers()) {
        if (controller->GetOwner()->GetIGCAnimationID("hero_tumble") != Animation::kNoAnim)
            hero = controller->GetOwner();
    }
    ASSERT_TRUE(hero);
    // The attack must be under way when the cutscene starts, to show that its attack type is
    // dropped and that IGCEnd does not lead back to it.
    hero->DoAttack();
    Frames(3);
    ASSERT_STREQ(hero->GetCurrentState(), "Attack1");
    IGCInfo tumble{"hero_tumble"};
    RWS::SendMsg("IGCStart", &tumble);
    EXPECT_STREQ(hero->GetCurrentState(), "IGCState");
    EXPECT_EQ(hero->GetAttackType(), eAtk_None);

    // An upright bone has 1 here, and below 0.5 it leans by more than 60 degrees, so the clip
    // really turns the bones. The 90 frames also suffice for it to loop at least once.
    float leastUpright = 1;
    for (int frame = 0; frame < 90; ++frame, Frames()) {
        leastUpright = std::min(leastUpright, hero->GetBoneMatrix(hero->GetBoneReference(0))->up.y);
    }
    EXPECT_LT(leastUpright, 0.5f);
    EXPECT_GT(hero->GetLoopCount(), 0u);
    hero->DoSwimming(true, false);
    RWS::SendMsg("IGCEnd", &tumble);
    EXPECT_STREQ(hero->GetCurrentState(), "IDLE");
}

TEST_F(RealHeroes, AJumpStillCountsJustBeyondAnEdge) {
    CCharacterBehaviour& hero = *GetPlayerPointer();
    // Lifted by 3, he had ground under him a moment ago. That is why the jump is taken here, but
    // not in HasNothingToJumpFromInTheAir.
    hero.Respot(hero.GetNVecPos() + NVec3(0, 3, 0), true);
    // Waits until he no longer counts as standing, for ten frames at most, and the jump follows at
    // once.
    for (int frame = 0; frame < 10 && hero.IsOnGround(); ++frame) Frames();
    ASSERT_FALSE(hero.IsOnGround());
    hero.StartJump();
    Frames();
    EXPECT_STREQ(hero.GetCurrentState(), "JUMP");
    const float edge = hero.GetNVecPos().y;
    Frames(10);
    EXPECT_STREQ(hero.GetCurrentState(), "JUMP");
    EXPECT_GT(hero.GetNVecPos().y, edge + 1);
}

TEST_F(RealHeroes, NobodyIsToldOfAPlayerWhoHasGoneWithHisZone) {
    // Static, because the observer captures nothing. They are set to 0 again below, as statics
    // keep their values if the test is repeated.
    static int with, without, stale;
    with = without = stale = 0;
    RWS::SetMsgObserver([](const RWS::CMsg& msg, const char*) {
        const CCharacterBehaviour* player = Record().Player;
        ++(player ? with : without);
        if (!player || msg == Camera::CamMsgRemoveFromTrackingDetails) return;  // his last word
        const auto& living = AI::Manager::Instance()->GetAIControllers();
        // Adds 1 when no controller belongs to the recorded player, that is, when the record still
        // points to one who has gone.
        stale += std::ranges::count(living, player, &CAIController::GetOwner) == 0;
    });
    for (const char* zone : {"EnForest12", "EnForest11"}) {
        CZoneManager::GetInstance()->Activate(zone, nullptr, nullptr, nullptr);
        Frames(10);
        EXPECT_TRUE(Record().Player) << zone;
        EXPECT_EQ(Record().Player, GetPlayerPointer()) << zone;
    }
    // Taken off before the test ends, or it would go on counting the messages of later tests.
    RWS::SetMsgObserver(nullptr);
    // Messages must have come both with a player and without one; otherwise a stale count of 0
    // would prove little.
    EXPECT_GT(with, 0);
    EXPECT_GT(without, 0);
    EXPECT_EQ(stale, 0);
}

}  // namespace
