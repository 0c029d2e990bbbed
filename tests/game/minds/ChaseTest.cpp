// The minds of the real disc in "TestMinds", with bodies, paths and a player.
#include <algorithm>
#include <cstdio>
#include <random>
#include <string>
#include <utility>

#include "game/AI/Manager.h"
#include "game/AI/SmartObject/CAiSmartObject.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/StateMachine/State.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/CellEdges.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "tests/game/RealDiscGame.h"
#include "tests/game/minds/Chase.h"

namespace {

using Characters::CAIController;
using Characters::CCharacterBehaviour;

constexpr int kFramesASecond = 30;

class Chase : public RealDiscGame {
protected:
    Chase() {
        RWS::StartUp::BootZone("TestMinds");
        Frames(15);
    }
    static CCharacterBehaviour& Hero() { return *Characters::GetPlayerPointer(); }
    static CCharacterBehaviour& Named(std::string_view name) {
        const auto& all = AI::Manager::Instance()->GetAIControllers();
        return *(*std::ranges::find_if(all, [&](auto* each) {
                    return each->GetOwner()->GetDebugName() == name;
                }))->GetOwner();
    }
    static CCharacterBehaviour& Companion() { return *Characters::FindFollower(Hero().GetAIController())->GetOwner(); }
    static std::string StateOf(const CCharacterBehaviour& character) {
        return character.GetAIController()->GetStateMachine()->GetState()->GetName();
    }
    static float Distance(const CCharacterBehaviour& a, const CCharacterBehaviour& b) {
        return AI::Level(a.GetNVecPos() - b.GetNVecPos()).Length();
    }
    static void RemoveFoes() {
        for (const char* name : {"walker", "bold", "shy", "top", "sentry", "jack"}) Named(name).Suicide();
        Frames(2);
    }
    template <class Condition>
    static bool Within(float seconds, Condition condition) {
        for (int frame = 0; frame < seconds * kFramesASecond; ++frame, Frames()) {
            if (condition()) return true;
        }
        return false;
    }
    static bool Run(const NVec3& place) {
        return Within(10, [&] { return chase::SteerTo(Hero(), place); });
    }
    static void Jump(const NVec3& rim, const NVec3& landing, bool twice) {
        Run(rim);
        for (int frame = 0; frame < 40; ++frame, Frames()) {
            chase::SteerTo(Hero(), landing);
            host::remote(0).buttons = frame == 1 || (twice && frame == 13) ? WPAD_BUTTON_A : 0;
        }
        Run(landing);
    }
};

}  // namespace

TEST_F(Chase, WhoWalksUpIsChasedAndStruckAndOnceHeIsOverTheBridgeTheBellIsBackOnItsRound) {
    CCharacterBehaviour& bell = Named("walker");
    const CAIController& mind = *bell.GetAIController();
    ASSERT_TRUE(Within(5, [&] { return StateOf(bell) == "Look"; }));
    EXPECT_FALSE(mind.GetTarget());

    ASSERT_TRUE(Run({2, 0, 0}));
    ASSERT_TRUE(Within(8, [&] { return Hero().GetCurrentHealth() < Hero().GetMaxHealth(); })) << StateOf(bell);
    ASSERT_TRUE(Run({6, 0, 0}) && Run({6, 0, 6}) && Run({0, 0, 9}) && Run({0, 0, 12.5f}));
    EXPECT_TRUE(Within(8, [&] { return bell.GetNVecPos().z > 10; })) << "it follows onto the bridge";
    ASSERT_TRUE(Run({0, 0, 25}));
    EXPECT_FALSE(mind.GetTarget());

    std::vector<const AI::Waypoint*> visited;
    EXPECT_TRUE(Within(25, [&] {
        if (StateOf(bell) == "Look" && !std::ranges::count(visited, mind.GetWaypoint()))
            visited.push_back(mind.GetWaypoint());
        return visited.size() == 3;
    })) << StateOf(bell);
    EXPECT_EQ(Hero().GetAIController()->GetTargetedRef(), 0);
}

TEST_F(Chase, OfFortyWhoChaseForAMinuteNoneStandsStillAndNoneLeavesTheGround) {
    RemoveFoes();
    Companion().GetAIController()->SetEnabled(false);  // his blows would send some over the edge
    Hero().SetInvincible(true);
    Hero().Teleport(chase::kLap[0], {0, 0, 1});
    const std::vector<CCharacterBehaviour*> crowd = chase::MakeCrowd();
    struct Watch {
        NVec3 spot;
        int still = 0;
        bool crossed = false;
    };
    std::vector<Watch> watches(crowd.size());
    int longestStill = 0, offTheGround = 0, legs = 0, framesOfLeg = 0;
    for (int frame = 0; frame < 60 * kFramesASecond; ++frame, Frames()) {
        // Where they bar his way he jumps over them, so to speak.
        const NVec3& goal = chase::kLap[legs % std::size(chase::kLap)];
        if (++framesOfLeg > 4 * kFramesASecond) Hero().Teleport(goal, {0, 0, 1});
        if (chase::SteerTo(Hero(), goal)) ++legs, framesOfLeg = 0;
        for (size_t i = 0; i < crowd.size(); ++i) {
            ASSERT_EQ(AI::Manager::Instance()->GetAIControllers().size(), crowd.size() + 2) << "one has fallen";
            const CAIController& mind = *crowd[i]->GetAIController();
            crowd[i]->GetStateMachine()->SetData("DoFlinch", false);  // one that he lands on would reel over the edge
            Watch& watch = watches[i];
            const bool hasWayToGo =
                mind.GetTarget() && Distance(*crowd[i], *mind.GetTarget()) > 5 && !mind.IsAttacking();
            if (!hasWayToGo || !AI::InRange2d(mind.GetPos(), watch.spot, 0.15f))
                watch.spot = mind.GetPos(), watch.still = 0;
            longestStill = std::max(longestStill, ++watch.still);
            watch.crossed |= mind.GetPos().z > 18;
            offTheGround += frame > 5 && (std::fabs(mind.GetPos().y) > 0.2f || !mind.GetCurrentAILocation().p_navCell);
        }
    }
    std::printf("the longest that one stood still: %d frames\n", longestStill);
    EXPECT_GT(legs, 20);
    EXPECT_LE(longestStill, 2 * kFramesASecond);
    EXPECT_EQ(offTheGround, 0);
    EXPECT_GT(std::ranges::count(watches, true, &Watch::crossed), 20);
}

// A crowd finds such pushes once in many minutes. Here they come without the physics, by the thousand.
TEST_F(Chase, NoPushTakesAFoeOverTheRimAtTheBridgeOrAtItsSeam) {
    CCharacterBehaviour& bell = Named("walker");
    const auto isOverTheVoid = [](const NVec3& place) {
        return place.z > 10.15f && place.z < 17.85f && std::fabs(place.x) > 2.65f;
    };
    std::mt19937 random(17);
    const auto draw = [&](float most) { return most * (static_cast<float>(random() % 2001) / 1000 - 1); };
    int lost = 0;
    for (int round = 0; round < 2000; ++round) {
        // From firm ground at one of the four corners, or at an end of the seam.
        const float side = round % 2 ? 2.5f : -2.5f;
        const NVec3 aim{side, 0, 10.0f + 4 * (round % 3)};
        NVec3 place = aim + NVec3(draw(1.5f), 0, draw(1.5f));
        if (place.z > 9.5f && place.z < 18.5f && std::fabs(place.x) > 2) continue;
        const NVec3 push = AI::Vec2dToPoint(place, aim + NVec3(draw(0.7f), 0, draw(0.7f))) * (0.1f + draw(0.07f));
        for (int step = 0; step < 40 && !isOverTheVoid(place); ++step) {
            if (step % 2 == 0) {  // two steps of the physics in a tick
                bell.Respot(place, false);
                bell.GetAIController()->UpdateNavCell();
            }
            const NVec3 from = std::exchange(place, place + push);
            bell.ConstrainToNavMesh(from, place);
        }
        lost += isOverTheVoid(place);
    }
    EXPECT_EQ(lost, 0);
}

TEST_F(Chase, TheRimHoldsWhoIsOnTheBridgeAndNobodyBelowIt) {
    CCharacterBehaviour& bell = Named("walker");
    for (const float height : {0.0f, -4.0f}) {
        const NVec3 inside{1.8f, height, 14};
        bell.Respot(inside, false);
        bell.GetAIController()->UpdateNavCell();
        NVec3 outside{2, height, 14};
        EXPECT_EQ(bell.ConstrainToNavMesh(inside, outside), height == 0);
    }
}

TEST_F(Chase, WalkersGoOnFromASeamWhenTheirGoalWasBarredAndPassEachOtherHeadOn) {
    RemoveFoes();
    const auto makeWalker = [](const NVec3& place) -> CAIController& {
        CAIController& walker = *chase::Make("CCharacterBehaviour.Bell", place).GetAIController();
        walker.GetStateMachine()->SetIsPaused(true);
        return walker;
    };
    const auto walks = [](CAIController& walker, const NVec3& goal) {
        walker.DoMoveTo(goal, 1.0f / kFramesASecond, false);
        return AI::InRange2d(walker.GetPos(), goal, 1);
    };
    CAIController& bell = makeWalker({0, 0, 20});
    EXPECT_FALSE(Within(4, [&] { return walks(bell, {11, 0, -11}); })) << "a hazard";
    EXPECT_TRUE(Within(6, [&] { return walks(bell, {0, 0, 7}); })) << bell.GetPos().z;

    CAIController &north = makeWalker({6, 0, -1}), &south = makeWalker({6, 0, 1});
    south.GetOwner()->Teleport({6, 0, 1}, {0, 0, -1});
    EXPECT_TRUE(Within(5, [&] {
        const bool isThere = walks(north, {6, 0, 4});
        return walks(south, {6, 0, -4}) && isThere;
    }));
}

TEST_F(Chase, FoesTakeTurnsAndEachWarnsBeforeItHurts) {
    RemoveFoes();
    Companion().GetAIController()->SetEnabled(false);
    Hero().Teleport({6, 0, -4}, {0, 0, 1});
    CCharacterBehaviour* foes[] = {
        &chase::Make("CCharacterBehaviour.Bell", {6, 0, 2}), &chase::Make("CCharacterBehaviour.BoldBell", {1, 0, -4}),
        &chase::Make("CCharacterBehaviour.ShyBell", {11, 0, -3}), &chase::Make("CCharacterBehaviour.Top", {2, 0, 4}),
        &chase::Make("CCharacterBehaviour.SentryTop", {10, 0, 1})};
    int attacks[std::size(foes)] = {}, mostAtOnce = 0, hurts = 0, framesOfAttack = 0, shortestWarning = 1000;
    for (int frame = 0; frame < 40 * kFramesASecond; ++frame, Frames()) {
        int atOnce = 0;
        for (size_t i = 0; i < std::size(foes); ++i) {
            if (!foes[i]->GetAIController()->IsAttacking()) continue;
            ++atOnce;
            attacks[i] += framesOfAttack == 0;
        }
        mostAtOnce = std::max(mostAtOnce, atOnce);
        framesOfAttack = atOnce ? framesOfAttack + 1 : 0;
        if (Hero().GetCurrentHealth() == Hero().GetMaxHealth()) continue;
        ++hurts;
        if (atOnce) shortestWarning = std::min(shortestWarning, framesOfAttack);
        Hero().SetHitPoints(Hero().GetStartHitPoints());
    }
    EXPECT_EQ(mostAtOnce, 1);
    EXPECT_GE(*std::ranges::min_element(attacks), 1);
    EXPECT_GE(hurts, 12) << "who stands still is hit";
    EXPECT_GE(shortestWarning, 24);
}

TEST_F(Chase, TheCompanionKeepsUpOverTheBridgeAndOverGapsAndKeepsHisDistance) {
    RemoveFoes();
    CCharacterBehaviour& companion = Companion();
    const auto catchesUp = [&] {
        return Within(8,
                      [&] {
                          const auto meshOf = [](auto& character) {
                              return character.GetAIController()->GetCurrentAILocation().p_navMesh;
                          };
                          return companion.IsDying() || (companion.IsOnGround() && Distance(companion, Hero()) < 4.1f &&
                                                         meshOf(companion) == meshOf(Hero()));
                      }) &&
               !companion.IsDying();
    };
    for (const NVec3& place : chase::kLap) {
        ASSERT_TRUE(Run(place));
        EXPECT_TRUE(Distance(companion, Hero()) > 1 && Distance(companion, Hero()) < 14)
            << place.x << " " << place.z << ": " << Distance(companion, Hero());
    }
    ASSERT_TRUE(catchesUp());
    Jump({12.8f, 0, -6}, {20.5f, 0, -6}, false);
    ASSERT_TRUE(catchesUp()) << "one jump";
    Jump({20.5f, 0, -3.2f}, {19, 0, 6.8f}, true);
    ASSERT_TRUE(catchesUp()) << "two";
}

TEST_F(Chase, SmartObjectsTakeTheCompanionAcrossAndBackAndLetGoWhenTheyEnd) {
    RemoveFoes();
    CCharacterBehaviour& companion = Companion();
    const CAIController& mind = *companion.GetAIController();
    const auto follows = [&](const NVec3& place) {
        Hero().Teleport(place, {0, 0, 1});
        Frames(5);
        bool carried = false;
        const bool isThere = Within(15, [&] {
            carried |= mind.InSmartObject();
            return companion.IsDying() ||
                   (companion.IsOnGround() && !mind.InSmartObject() && Distance(companion, Hero()) < 4.1f);
        });
        return isThere && carried && !companion.IsDying();
    };
    for (const NVec3& place : {NVec3(-27, 0, -9), {-6, 0, -9}, {-25, 0, 5}, {-6, 0, 5}}) {
        ASSERT_TRUE(follows(place)) << place.x << " " << place.z;
    }
    RWS::SendMsg("pair.down");
    for (int crossing = 0; crossing < 8; ++crossing, Frames(7 * crossing)) {  // wherever the raft is just then
        ASSERT_TRUE(follows({crossing % 2 ? -6.0f : -27.0f, 0, -9})) << "by the moving raft, crossing " << crossing;
    }
    for (const NVec3& place : {NVec3(-27, 0, -9), {-6, 0, -9}}) {
        Hero().Teleport(place, {0, 0, 1});
        ASSERT_TRUE(Within(15, [&] {
            const auto* raft = AI::Manager::Instance()->FindMovingPlatform(mind.GetLastValidAILocation().p_navMesh);
            return raft && raft->GetVel().DotProduct(place - raft->GetNVecPos()) > 0;
        }));
        RWS::SendMsg("pair.up");
        ASSERT_TRUE(follows(place)) << "by the raft that has stopped on its way to " << place.x;
        RWS::SendMsg("pair.down");
    }
    Hero().Teleport({-25, 0, 5}, {0, 0, 1});
    ASSERT_TRUE(Within(8, [&] { return mind.InSmartObject(); }));
    RWS::Delete(mind.GetSmartObject());
    Frames(30);
    EXPECT_NE(mind.GetControlState(), CAIController::csSmartObject);
}

TEST_F(Chase, TheAirHeroFloatsDownOverAPool) {
    RemoveFoes();
    CCharacterBehaviour& companion = Companion();
    companion.Teleport({-20, 0, 22}, {0, 0, 1});
    Hero().Teleport({-20, -3, 38}, {0, 0, 1});
    bool floated = false;
    EXPECT_TRUE(Within(10, [&] {
        floated |= companion.GetAIController()->InSmartObject() && companion.IsGliding();
        return floated && companion.IsOnGround() && Distance(companion, Hero()) < 4.1f;
    }));
    EXPECT_FALSE(companion.IsDying() || companion.GetAIController()->InSmartObject());
}

TEST_F(Chase, TheCompanionStandsOnTheSecondPlateAsLongAsThePlayerIsOnTheFirst) {
    RemoveFoes();
    int down = 0;
    const struct Counter : RWS::CEventHandler {
        explicit Counter(int& count) : count(count) {
            ReplaceLinkedMsg(pressed, "pair.down");
            ReplaceLinkedMsg(released, "pair.up");
        }
        void HandleEvents(RWS::CMsg& msg) override { count += msg == pressed ? 1 : -1; }
        int& count;
        RWS::CEventId pressed, released;
    } counter(down);
    for (const float z : {20.0f, 26.0f}) {  // at first he comes from the other room
        Hero().Teleport({11, 0.3f, z}, {0, 0, 1});
        ASSERT_TRUE(Within(15, [&] { return down == 2 && StateOf(Companion()) == "OnPlate"; })) << down;
        EXPECT_FALSE(Within(3, [&] { return down != 2 || StateOf(Companion()) != "OnPlate"; }));
        ASSERT_TRUE(Run({3, 0, 23}));
        EXPECT_TRUE(Within(5, [&] { return down == 0 && StateOf(Companion()) == "Follow"; })) << down;
    }
}

TEST_F(Chase, TheCompanionLeavesAHazardAndAHeroThereIsNoTarget) {
    Companion().Teleport({11.5f, 0, -11}, {0, 0, 1});
    Hero().Teleport({10, 0, -11}, {0, 0, 1});
    const CAIController& bell = *chase::Make("CCharacterBehaviour.Bell", {4, 0, -8}).GetAIController();
    Frames(3 * kFramesASecond);
    EXPECT_FALSE(bell.GetTarget() == &Hero());
    EXPECT_FALSE(Companion().GetAIController()->GetCurrentAILocation().p_navCell->flags & AINavCell::kHazard);
}

TEST_F(Chase, ACompanionMakesRoomForAHeroWhoStandsWhereHeDoesAndForTheViewOfHim) {
    for (const float towardsView : {0.0f, 1.5f, 3.5f}) {
        NVec3 forward, right;
        Hero().GetMovementBasisVectors(forward, right);
        Companion().Teleport(Hero().GetNVecPos() - AI::Level(forward) * towardsView, {0, 0, 1});
        EXPECT_TRUE(Within(2, [&] {
            const NVec3 apart = Companion().GetNVecPos() - Hero().GetNVecPos();
            return std::fabs(apart.DotProduct(right)) > 1 || apart.DotProduct(forward) > 1;
        })) << towardsView;
    }
}

TEST_F(Chase, WhoStraysOnAClosedRoundGoesToAnyOtherWaypoint) {
    CAIController& mind = *Named("walker").GetAIController();
    mind.GetStateMachine()->SetVariable(AI::sc_varNameUseRandomWaypoints, 1);
    std::vector<const AI::Waypoint*> chosen;
    for (int draw = 0; draw < 20; ++draw) {
        if (const AI::Waypoint* next = mind.FindNextWaypoint(); !std::ranges::count(chosen, next))
            chosen.push_back(next);
    }
    EXPECT_TRUE(chosen.size() == 2 && !std::ranges::count(chosen, mind.GetWaypoint()));
}

TEST_F(Chase, WhoFallsComesBackInTheMiddleOfHisLastCell) {
    ASSERT_TRUE(Within(8, [] { return chase::SteerTo(Hero(), {0, 0, -16}), !Hero().IsAlive(); }));
    chase::SteerTo(Hero(), Hero().GetNVecPos());
    const NVec3 safe = Hero().GetAIController()->GetRespotLocation().GetCenter();
    ASSERT_TRUE(Within(8, [] { return Hero().IsAlive(); }));
    Frames(20);
    EXPECT_TRUE(Hero().IsOnGround() && AI::InRange2d(Hero().GetNVecPos(), safe, 0.1f) && safe.z > -11.8f) << safe.z;
}

TEST(CellEdges, KeepAMoveHalfAMetreFromABorderThatItLeadsTowards) {
    AINavCell cell;  // its one border lies along z, and the cell at positive x
    cell.vertices[0] = {0, 1, 0}, cell.vertices[1] = {0, 2, 10}, cell.vertices[2] = {10, 1, 5};
    cell.links[1] = cell.links[2] = 0;
    const AINavMesh mesh;
    const struct {
        NVec3 from, to, end;
    } moves[] = {
        {{0.6f, 1, 5}, {0.4f, 3, 5.3f}, {0.5f, 3, 5.3f}},  // it slides
        {{0.6f, 1, 5}, {-0.8f, 1, 6}, {0.5f, 1, 6}},       // also when it has gone across
        {{0.9f, 1, 5}, {0.6f, 1, 5}, {0.6f, 1, 5}},
        {{0.1f, 1, 5}, {0.2f, 1, 5}, {0.2f, 1, 5}},     // away from it
        {{-0.3f, 1, 5}, {-0.4f, 1, 5}, {-0.4f, 1, 5}},  // outside
        {{0.6f, 1, 11.9f}, {0.4f, 1, 11.9f}, {0.5f, 1, 11.9f}},
        {{0.6f, 1, 12.1f}, {0.4f, 1, 12.1f}, {0.4f, 1, 12.1f}},  // beyond its end
    };
    for (const auto& [from, to, end] : moves) {
        NVec3 result;
        const bool changed = Characters::ConstrainToCellEdges(result, from, to, mesh, cell);
        EXPECT_TRUE(changed == (to != end) && result.SquareDistance(end) < 1e-6f)
            << to.x << " " << to.z << ": " << result.x;
    }
}

TEST(JumpTypes, GoByWidthAndHeightAndAreShorterOnMovingGround) {
    const struct {
        NVec3 to;
        bool moves;
        CAIController::JumpType type;
    } jumps[] = {
        {{5, 0, 0}, false, CAIController::jtSingle},    {{5, 0, 0.1f}, false, CAIController::jtDouble},
        {{4.1f, 0, 0}, true, CAIController::jtDouble},  {{8.1f, 0, 0}, true, CAIController::jtNone},
        {{10, 0, 0}, false, CAIController::jtDouble},   {{10.1f, 0, 0}, false, CAIController::jtNone},
        {{1, 2.1f, 0}, false, CAIController::jtDouble}, {{1, 4.6f, 0}, false, CAIController::jtNone},
        {{0.7f, -2, 0}, false, CAIController::jtFall},  {{1.6f, -2, 0}, false, CAIController::jtSingle},
    };
    for (const auto& [to, moves, type] : jumps) {
        AINavMesh firm, other;
        other.flags = moves ? uint32_t{AINavMesh::kMoves} : 0;
        EXPECT_EQ(CAIController::DetermineJumpType(&firm, {}, &other, to), type) << to.x << " " << to.y;
    }
}
