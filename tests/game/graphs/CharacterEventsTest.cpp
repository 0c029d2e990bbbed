// What the events of a graph do to a whole character in a world.
#include "game/KeskTransition/sBoneOrientationInfo.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "tests/game/CharacterGame.h"

namespace {

using namespace StateTransition;

// A test adds its events to m_state or m_clip and then calls Act(). Unless it draws a way out, it
// ends the state by a jump to "IDLE", which fires the kEnd events.
class GraphActs : public CharacterGame {
protected:
    // The state "Act", which nothing leaves, and its clip of one second.
    Node& m_state = State("Act", "Ignore Global Transitions");
    Node& m_clip = Play(m_state, "step.anm");

    Character& Act(const Packet& figure) {
        Character& character = Settled(figure);
        EXPECT_TRUE(character.JumpToState("Act"));
        return character;
    }
    Character& Act() { return Act(Figure("actor", kEarth)); }
};

TEST_F(GraphActs, ATeleporterIsHandedTheCharacterOnce) {
    Event(m_clip, "Teleport Character", kAt, 0.1f).Text("Teleporter Name", "trapdoor");
    Hear("trapdoor");
    std::vector<void*> payloads;
    m_onMessage = [&](RWS::CMsg& msg) { payloads.push_back(msg.pData); };
    Character& actor = Act();
    Frames(10);
    // Ten frames go well past 0.1 s, yet there is one entry: a timed event fires once in a run of
    // its clip.
    EXPECT_EQ(payloads, std::vector<void*>{&actor});

    // Once the message is registered with kHandlerFormat, the payload is the character's
    // CEventHandler base. A base can have another address than the whole object, hence the cast in
    // the comparison.
    RWS::CEventId ofBoxes;  // who also send their activator to it
    RegisterMsg(ofBoxes, "trapdoor", Characters::kHandlerFormat);
    actor.JumpToState("IDLE");
    actor.JumpToState("Act");
    Frames(10);
    EXPECT_EQ(payloads.back(), static_cast<RWS::CEventHandler*>(&actor));
}

TEST_F(GraphActs, OneWhoIsNotCollidableSinksThroughTheFloor) {
    Event(m_state, "Set Collidable", kStart).Bool("Collidable", true);
    // Without "Collidable" the value counts as false. At 1/30 s a frame, 8 frames end at 0.27 s,
    // before the event, and 20 more reach 0.93 s.
    Event(m_state, "Set Collidable", kAt, 0.3f);
    Character& actor = Act();
    Frames(8);
    EXPECT_NEAR(actor.GetNVecPos().y, 0, 0.1f);
    Frames(20);
    EXPECT_LT(actor.GetNVecPos().y, -0.2f);
}

TEST_F(GraphActs, OnlyTheAtomicsOfOneTypeAreHiddenAndShown) {
    Event(m_state, "Set Atomic Visible", kStart).Enum("Atomic Type", AtomicTags::E_Weapon);
    Event(m_clip, "Set Atomic Visible", kAt, 0.2f).Enum("Atomic Type", AtomicTags::E_Face);
    Event(m_state, "Set Atomic Visible", kEnd).Enum("Atomic Type", AtomicTags::E_Face).Bool("Visible", true);
    Character& actor = Act();
    const auto showsFace = [&] { return (RpAtomicGetFlags(actor.GetClump()->atomics[0]) & rpATOMICRENDER) != 0; };
    EXPECT_TRUE(showsFace());
    Frames(10);
    EXPECT_FALSE(showsFace());
    actor.JumpToState("IDLE");
    EXPECT_TRUE(showsFace());
}

TEST_F(GraphActs, TrackingAndTheHitCounterAreWrittenInEveryTick) {
    // On a state, kAt with the default time 0 writes in each tick. The loop undoes both values by
    // hand, so a single write at the entry would fail the second round.
    Event(m_state, "Set Enemy Tracking", kAt).Bool("Enable", true);
    Event(m_state, "Set Enemy Tracking", kEnd);
    Event(m_state, "Clear Hit Counter", kAt);
    Character& actor = Act();
    for (int tick = 0; tick < 2; ++tick) {
        actor.SetEnemyTracking(false);
        actor.SetHitCounter(3);
        Frames();
        EXPECT_TRUE(actor.GetEnemyTracking());
        EXPECT_EQ(actor.GetHitCounter(), 0);
    }
    actor.JumpToState("IDLE");
    EXPECT_FALSE(actor.GetEnemyTracking());
}

TEST_F(GraphActs, TheLastDamageModifierThatIsDueCounts) {
    Event(m_clip, "Damage Recieved Modifier", kStart).Float("Percentage", 50);
    Event(m_clip, "Damage Recieved Modifier", kAt, 0.2f).Float("Percentage", 0);
    Event(m_clip, "Damage Recieved Modifier", kAt, 0.4f).Int("Percentage", 200);  // no float: it never fires
    Character& actor = Act();
    // Frames to run, and damage taken out of 4. The checks come after 1, 9 and 17 frames: 50
    // percent gives 2, 0 percent from 0.2 s on gives 0, and past 0.4 s it is still 0, where 200
    // percent would give 8.
    for (const auto& [frames, taken] : {std::pair{1, 2.0f}, {8, 0.0f}, {8, 0.0f}}) {
        Frames(frames);
        EXPECT_FLOAT_EQ(actor.CDamageReceiver::ReceiveDamage({.damage = 4}), taken);
    }
}

TEST_F(GraphActs, AContinuousPushGoesByTheFramesStepAndTheWorldsAxes) {
    Event(m_state, "Extra Velocity", kAt).Float("Right Speed", 30).Float("Up Speed", 60).Bool("Continuous", true);
    // He is turned so that his right is -z. The push is still expected along the world's x; one
    // that went by his own axes would show in z.
    Character& actor = Act(Figure("actor", kEarth).Place({.right = {0, 0, -1}, .at = {1, 0, 0}}));
    const NVec3 before = actor.GetPhysicsVelocity();
    // The push is scaled by the frame's 1/30 s, not by the 0.5 s given to the graph: three ticks
    // make 0.1 s, so 30 and 60 come to 3 and 6 instead of 45 and 90. Tick() runs no physics, so
    // gravity adds nothing.
    Tick(0.5f, 3);
    EXPECT_LT((actor.GetPhysicsVelocity() - before - NVec3(3, 6, 0)).Length(), 0.001f);
}

TEST_F(GraphActs, ALimbsRecordStartsOverWithEachEntry) {
    Event(m_state, "Bone Orientation Override", kStart)
        .Text("Limb ID", "arm")
        .Int("Start Tag", kTags[kArm])
        .Int("End Tag", kTags[kHand])
        .Float("Transition Start Value", 0.25f)
        .Float("Transition End Value", 1)
        .Float("Transition Time", 2);
    Character& actor = Act();
    const auto find = [&] { return Graph().GetBoneOrientationByID(UTILS::GetStringHash("arm")); };
    const sBoneOrientationInfo* limb = find();
    ASSERT_TRUE(limb);
    EXPECT_TRUE(limb->StartTag == 12 && limb->EndTag == 13 && limb->pTarget == &actor.GetAimPoint());
    EXPECT_EQ(limb->TransitionDifference, 0.75f);
    Graph().UpdateBoneOrientationOverrides(0.5f);
    EXPECT_EQ(limb->CurrentTransitionTime, 0.5f);

    // A second entry reuses the record and sets its time back to 0. Once the list is cleared, limb
    // must not be read any more, so the last check looks the record up again.
    actor.JumpToState("Act");
    EXPECT_EQ(find(), limb);
    EXPECT_EQ(limb->CurrentTransitionTime, 0);
    Graph().ClearBoneOrientationInfoList();
    actor.JumpToState("Act");
    EXPECT_TRUE(find() && find()->bActive);
}

TEST_F(GraphActs, APlayerKeepsTheCountOfHisSpecialAttacks) {
    // The counter is an unsigned integer: 3.5 is stored as 3, and taking 4 from 3 stops at 0
    // instead of wrapping round.
    Event(m_state, "Special Attack Action", kStart).Enum("Operation", Set).Float("Variable Value", 3.5f);
    Event(m_state, "Special Attack Action", kEnd).Enum("Operation", Subtract).Float("Variable Value", 4);
    const Session::PlayerData& player = *Session::CSessionData::GetInstance()->GetPlayerData(0u);
    Hear("GetPlayer");
    m_onMessage = [&](RWS::CMsg& msg) { static_cast<Characters::sPlayerInfo*>(msg.pData)->pPlayer = m_character; };
    Character& actor = Act();
    EXPECT_EQ(player.specialAttackCounter, 3u);
    actor.JumpToState("IDLE");
    EXPECT_EQ(player.specialAttackCounter, 0u);
}

TEST_F(GraphActs, AKindOnTheWrongNodeIsNoEvent) {
    Event(m_clip, "Clear Hit Counter", kStart);
    Event(m_state, "Toggle Attack", kStart).Bool("Weapon1 Active", true);
    Character& actor = Act();
    actor.SetHitCounter(3);
    Frames(2);
    EXPECT_EQ(actor.GetHitCounter(), 3);
    EXPECT_FALSE(actor.IsAttackActive());
}

class GraphSpawns : public GraphActs {
protected:
    static constexpr RwV3d kPlace = {3, 0, 4};

    // Once, as the clip ends and its state is left.
    void SpawnAtHand(const char* name, bool attached) {
        Event(m_clip, "Spawn Entity", kEnd)
            .Text("Class Name", name)
            .Int("Attach To Bone", kTags[kHand])
            .Bool("Attach To Me", attached);
        Lead(m_state, *m_states["IDLE"], "AnimFinished");
    }
    static bool IsNear(RwFrame* frame, const NVec3& place) {
        return (NVec3(RwFrameGetLTM(frame)->pos) - place).Length() < 0.1f;
    }
    // Follows the siblings to the end of the list, so it counts on new children being added last
    // and on the owner having at least one.
    static RwFrame* GetNewestChild(const Character& owner) {
        RwFrame* child = RwFrameGetFirstChild(owner.GetFrame());
        while (RwFrameGetNextSibling(child)) child = RwFrameGetNextSibling(child);
        return child;
    }
    // The frame after the request carries out the deletion, so the reference must not be used once
    // this returns.
    static void End(Character& character) {
        character.RegisterForDelete();
        Frames();
    }
};

TEST_F(GraphSpawns, AnAttachedEntityFollowsFromTheBoneAndOutlivesItsOwner) {
    SpawnAtHand("CTestEntity", true);
    Character& actor = Act(Figure("actor", kEarth, kPlace));
    Frames(35);
    ASSERT_EQ(CTestEntity::alive, 1);
    RwFrame* carried = GetNewestChild(actor);
    // The hand is (0, 1.2, 0.8) away from the character's place, so kPlace (3, 0, 4) gives (3,
    // 1.2, 4.8), and the move to (-2, 0, 0) below gives (-2, 1.2, 0.8).
    EXPECT_TRUE(IsNear(carried, {3, 1.2f, 4.8f}));
    actor.Respot(NVec3(-2, 0, 0), true);
    Frames();
    EXPECT_TRUE(IsNear(carried, {-2, 1.2f, 0.8f}));
    End(actor);
    // The passenger has been unhooked from its owner's frame and keeps its last place in the
    // world.
    EXPECT_FALSE(RwFrameGetParent(carried));
    EXPECT_TRUE(IsNear(carried, {-2, 1.2f, 0.8f}));
}

TEST_F(GraphSpawns, ACharacterComesAtTheBoneAndMayRideThere) {
    assets::StreamWriter stream;
    const Data file = stream.Create(Figure("imp")).Write();
    PutFile("CCharacterBehaviour.Imp", file);
    SpawnAtHand("CCharacterBehaviour.Imp", true);
    Character& actor = Act(Figure("actor", kEarth, kPlace));
    Character* imp = nullptr;
    // Hearing starts after Act(), or the actor's own creation could be taken for the imp's.
    Hear("MsgCharacterCreated");
    m_onMessage = [&](RWS::CMsg& msg) { imp = static_cast<Character*>(msg.pData); };
    for (int frame = 0; frame < 35 && !imp; ++frame) Frames();
    ASSERT_TRUE(imp);
    EXPECT_TRUE(IsNear(imp->GetFrame(), {3, 1.2f, 4.8f}));
    actor.Respot(NVec3(-2, 0, 0), true);
    Frames(5);
    EXPECT_TRUE(IsNear(imp->GetFrame(), {-2, 1.2f, 0.8f}) && !imp->GetPhysicsController()->IsActive());
    End(actor);
    Frames(20);
    EXPECT_TRUE(IsNear(imp->GetFrame(), {-2, 0, 0.8f})) << "let go, it falls";
}

TEST_F(GraphSpawns, ItAsksInEveryTickAndItsRequestsEndWithIt) {
    Event(m_clip, "Spawn Entity", kStart).Text("Class Name", "CTestEntity");
    Act();
    Tick(0.1f, 3);
    // The state is left before the frame runs, so that the frame turns the three requests into
    // entities without the clip adding a fourth.
    m_character->JumpToState("IDLE");
    Frames();
    EXPECT_EQ(CTestEntity::alive, 3);
    m_character->JumpToState("Act");
    Tick(0.1f);
    // By now three entities live and one more request is pending. Dropping the zone's spawns ends
    // both, and two frames later nothing has arrived.
    Zones().GetActiveZone()->DumpSpawns();
    Frames(2);
    EXPECT_EQ(CTestEntity::alive, 0);
}

}  // namespace
