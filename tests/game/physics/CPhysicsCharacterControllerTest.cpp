#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

#include <algorithm>

#include "platform/rw/core/RwFrame.h"
#include "tests/game/PhysicsWorld.h"

using namespace Physics;

namespace {

// Capsules that end 1 below their centre, if not said otherwise.
class CharacterTest : public PhysicsTest {
protected:
    static constexpr float kRadius = 0.4f, kHeight = 1.2f;

    CPhysicsCharacterController& AddCharacter(float x, float y, float z = 0.2f, float radius = kRadius,
                                              float height = kHeight) {
        auto* character = World().CreateCharacterController(At(x, y, z), radius, height, 1);
        Keep(character);
        character->SetMoveVelocity({0, 0, 0});
        character->SetCharacterJumpLandedCB([](void* count) { ++*static_cast<int*>(count); }, &m_landings);
        return *character;
    }
    void AddFloor() { AddBox(At(0, -1, 0), {50, 1, 50}); }
    static RwV3d Position(const CPhysicsCharacterController& character) { return character.GetTransform().pos; }

    int m_landings = 0;
};

// A course along x: a step, a slope, a plateau with a table on it, and the drop behind the table.
TEST_F(CharacterTest, WalksItsCourse) {
    const auto ground = [](float x, float) { return std::clamp((x - 10) / 3, 0.0f, 2.0f); };
    AddGround(64, 1, ground);
    AddBox(At(5, 0.05f, 0), {1, 0.1f, 2});  // 0.15 high
    AddBox(At(24, 2.5f, 0), {3, 0.5f, 2});  // 1 above the plateau
    CPhysicsCharacterController& hero = AddCharacter(0, 1.3f);
    const auto walk = [&](float speed, float seconds, float highest = 0.16f) {
        hero.SetMoveVelocity({speed, 0, 0});
        Run(seconds, [&] {
            const RwV3d p = Position(hero);
            const float above = p.y - 1 - ground(p.x, 0);
            ASSERT_NEAR(p.z, 0.2f, 0.01f) << "at " << p.x;
            ASSERT_GT(above, -0.05f) << "at " << p.x;
            ASSERT_LT(above, highest) << "at " << p.x;
        });
    };

    walk(0, 1, 0.3f);
    EXPECT_EQ(m_landings, 1);
    walk(3, 3);
    EXPECT_NEAR(Position(hero).x, 8.8f, 0.2f);  // the step has cost a little
    EXPECT_NEAR(Position(hero).y, 1, 0.01f);

    // Up the slope, and a minute's rest half-way.
    walk(3, 1.6f);
    m_landings = 0;
    walk(0, 0.1f);
    const RwV3d rest = Position(hero);
    EXPECT_GT(rest.y, 1.5f);
    EXPECT_LT(rest.y, 2.5f);
    hero.SetMoveVelocity({0, 0, 0});
    Run(60, [&] { ASSERT_FALSE(hero.IsJumping()); });
    const RwV3d later = Position(hero);
    EXPECT_NEAR(later.x, rest.x, 1e-3f);
    EXPECT_NEAR(later.y, rest.y, 1e-3f);
    EXPECT_NEAR(later.z, rest.z, 1e-3f);

    walk(3, 2.3f);
    EXPECT_NEAR(Position(hero).y, 3, 0.01f);
    EXPECT_LT(Position(hero).x, 20);

    // Onto the table with a jump; against it without.
    walk(3, 1.5f);
    EXPECT_NEAR(Position(hero).x, 21 - kRadius, 0.02f);
    m_landings = 0;
    hero.Jump(1.6f);
    walk(3, 1.5f, 2);
    EXPECT_EQ(m_landings, 1);
    EXPECT_NEAR(Position(hero).y, 4, 0.01f);
    EXPECT_GT(Position(hero).x, 21.5f);

    // Off its far edge.
    m_landings = 0;
    walk(3, 2.5f, 1.1f);
    EXPECT_GE(m_landings, 1);
    EXPECT_NEAR(Position(hero).y, 3, 0.01f);
    EXPECT_GT(Position(hero).x, 27);

    // Pushed by something that moves, it stays where it was pushed to.
    hero.SetMoveVelocity({0, 0, 0});
    Run(0.2f);
    Thing& pusher = AddBox(At(Position(hero).x - 2, 3.5f, 0), {1, 1, 1});
    const float start = Position(hero).x;
    for (int tick = 0; tick <= 60; ++tick) {
        const RwMatrix place = At(start - 2 + static_cast<float>(tick) * kTick, 3.5f, 0);
        pusher.RespotCollisionObjects(&place);
        World().Update(kTick);
    }
    EXPECT_NEAR(Position(hero).x, start + 1 + kRadius, 0.05f);
    const float pushed = Position(hero).x;
    Run(5);
    EXPECT_NEAR(Position(hero).x, pushed, 0.05f);
    EXPECT_NEAR(Position(hero).y, 3, 0.01f);
}

TEST_F(CharacterTest, StandsOnHillsWhateverItsSize) {
    for (const float degrees : {0.0f, 20.0f, 45.0f}) {
        const float radians = degrees * 3.14159265f / 180, slope = std::tan(radians);
        for (const auto& [radius, height] : {std::pair{0.4f, 1.2f}, {0.39f, 0.8f}, {0.2f, 0.4f}, {0.5f, 2.0f}}) {
            for (const bool floorFirst : {true, false}) {
                SCOPED_TRACE(testing::Message() << degrees << " degrees, radius " << radius << ", " << floorFirst);
                m_things.clear();
                m_landings = 0;
                const auto ground = [&](float x, float) { return slope * x; };
                if (floorFirst) AddGround(16, 1, ground);
                CPhysicsCharacterController& hero = AddCharacter(0.3f, 3, 0.2f, radius, height);
                if (!floorFirst) AddGround(16, 1, ground);
                Run(2);
                EXPECT_EQ(m_landings, 1);
                const RwV3d rest = Position(hero);
                EXPECT_NEAR(rest.y - height / 2 - radius / std::cos(radians), slope * rest.x, 0.01f);
                Run(10, [&] { ASSERT_FALSE(hero.IsJumping()); });
                EXPECT_NEAR(Position(hero).x, rest.x, 1e-3f);
                EXPECT_NEAR(Position(hero).y, rest.y, 1e-3f);
            }
        }
    }
}

// The contacts of a body that only just touches come and go, and a character would fall each time.
TEST_F(CharacterTest, NeverLosesTheGroundOnTheFlat) {
    for (const bool mesh : {false, true}) {
        m_things.clear();
        mesh ? (void)AddGround(64, 1, [](float, float) { return 0.0f; }) : AddFloor();
        CPhysicsCharacterController& hero = AddCharacter(-30, 1);
        Run(1);
        hero.SetMoveVelocity({3, 0, 0});
        int falls = 0;
        Run(15, [&] { falls += hero.IsFalling(); });
        EXPECT_EQ(falls, 0) << mesh;
        EXPECT_NEAR(Position(hero).x, 15, 0.8f);
    }
}

// Whoever falls after the ground with every step floats above it, and can't jump.
TEST_F(CharacterTest, KeepsItsFeetOnTheGroundOnTheWayDown) {
    for (const float degrees : {3.0f, 10.0f, 20.0f, 30.0f}) {
        for (const float speed : {3.0f, 6.0f}) {
            SCOPED_TRACE(testing::Message() << degrees << " degrees at " << speed);
            m_things.clear();
            const float radians = degrees * 3.14159265f / 180, slope = std::tan(radians);
            AddGround(48, 1, [&](float x, float) { return -slope * x; });
            CPhysicsCharacterController& hero = AddCharacter(-40, 40 * slope + 1.2f);
            Run(0.5f);
            hero.SetMoveVelocity({speed, 0, 0});
            int falls = 0;
            Run(10, [&] {
                falls += hero.IsFalling();
                const RwV3d p = Position(hero);
                ASSERT_LT((p.y - kHeight / 2 + slope * p.x) * std::cos(radians) - kRadius, 0.05f);
            });
            EXPECT_LE(falls, 3);
            const float height = Position(hero).y;
            float top = 0;
            hero.Jump(2);
            Run(1, [&] { top = std::max(top, Position(hero).y - height); });
            EXPECT_NEAR(top, 2, 0.02f);
        }
    }

    m_things.clear();
    Thing& lift = AddBox(At(0, -1, 0), {2, 1, 2});
    CPhysicsCharacterController& hero = AddCharacter(0, 1);
    Run(0.5f);
    for (int tick = 1; tick <= 150; ++tick) {
        const RwMatrix place = At(0, -1 - static_cast<float>(tick) * kTick, 0);
        lift.RespotCollisionObjects(&place);
        World().Update(kTick);
        ASSERT_TRUE(hero.IsOnGround() || tick < 10) << tick;  // it has set off at once
    }
    EXPECT_NEAR(Position(hero).y, -4, 0.05f);
}

// The contact with an edge leans like a slope's, more or less by the chance of the step.
TEST_F(CharacterTest, RunsOffALedgeWithoutBeingThrownDown) {
    for (const bool mesh : {false, true}) {
        for (int start = 0; start < 16; ++start) {
            m_things.clear();
            mesh ? (void)AddGround(8, 1, [](float, float) { return 0.0f; }) : (void)AddBox(At(0, -1, 0), {8, 1, 8});
            CPhysicsCharacterController& hero = AddCharacter(6 + 0.013f * static_cast<float>(start), 1);
            Run(0.3f);
            hero.SetMoveVelocity({start % 2 ? 3.0f : 6.0f, 0, 0});
            float speed = 0;
            Run(1, [&] {
                const float before = std::exchange(speed, hero.GetJumpSpeed());
                ASSERT_GT(speed - before, -10 * kTick - 0.06f) << "faster than gravity: " << mesh << ", " << start;
            });
            EXPECT_TRUE(hero.IsFalling());
        }
    }
}

TEST_F(CharacterTest, NeverFallsThroughTheGround) {
    AddGround(16, 1, [](float, float) { return 0.0f; });
    std::vector<CPhysicsCharacterController*> small;
    for (int i = 0; i < 60; ++i) {
        small.push_back(&AddCharacter(static_cast<float>(i % 10) * 1.3f - 6, 25 + static_cast<float>(i),
                                      static_cast<float>(i / 10) * 1.7f - 5, 0.2f, 0.4f));
        small.back()->SetGravity(20);
    }
    Run(5);
    for (const auto* hero : small) EXPECT_NEAR(Position(*hero).y, 0.4f, 0.05f);
}

TEST_F(CharacterTest, JumpsAsHighAsItIsTold) {
    AddFloor();
    CPhysicsCharacterController& hero = AddCharacter(0, 1);
    for (const float height : {2.0f, 0.5f, 0.0f}) {
        Run(0.5f);
        m_landings = 0;
        float top = 0;
        hero.Jump(height);
        EXPECT_TRUE(hero.IsJumping());
        Run(2, [&] { top = std::max(top, Position(hero).y - 1); });
        EXPECT_NEAR(top, height, 0.02f);
        EXPECT_EQ(m_landings, 1);
        EXPECT_TRUE(hero.IsOnGround());
    }
}

TEST_F(CharacterTest, InTheAirAWallNeitherHoldsItNorLetsItPush) {
    AddFloor();
    AddBox(At(2, 10, 0), {1, 10, 5});
    CPhysicsCharacterController& hero = AddCharacter(0.5f, 10);
    const auto push = [&] { hero.SetMoveVelocity({3, 0, 0}); };
    push();
    Run(0.5f, push);
    EXPECT_TRUE(hero.HasOpposingContact({1, 0, 0}));
    EXPECT_FALSE(hero.HasOpposingContact({0, 0, 1}));
    hero.SetMoveVelocity({-1, 0, 0});  // away from it
    push();                            // refused
    World().Update(kTick);
    EXPECT_LT(Position(hero).x, 0.59f);
    Run(1, push);
    EXPECT_NEAR(Position(hero).y, 1, 0.05f);  // as fast as without a wall
    EXPECT_EQ(m_landings, 1);
}

// As one who opens his parasol while he leans against a cliff.
TEST_F(CharacterTest, ComesDownAlongAWallWithoutGravityToo) {
    AddFloor();
    AddBox(At(2, 10, 0), {1, 10, 5});
    CPhysicsCharacterController& hero = AddCharacter(0.5f, 10);
    Run(0.5f, [&] { hero.SetMoveVelocity({3, 0, 0}); });
    hero.SetGravity(0);
    const float top = Position(hero).y;
    Run(2, [&] { hero.SetMoveVelocity({3, -1.5f, 0}); });
    EXPECT_NEAR(Position(hero).y, top - 3, 0.2f);
}

// The sides of a falling character have no hold on a surface, but they don't go through it either.
TEST_F(CharacterTest, SlidesDownCliffsOnTheOutside) {
    for (const float degrees : {55.0f, 65.0f, 75.0f, 85.0f}) {
        for (const auto& [radius, height] : {std::pair{0.4f, 1.2f}, {0.4f, 0.9f}, {0.2f, 0.4f}}) {
            SCOPED_TRACE(testing::Message() << degrees << " degrees, radius " << radius);
            m_things.clear();
            const float radians = degrees * 3.14159265f / 180, slope = std::tan(radians);
            AddGround(32, 2, [&](float x, float) { return std::max(x, 0.0f) * slope; });
            CPhysicsCharacterController& hero =
                AddCharacter(20, 20 * slope + height / 2 + radius / std::cos(radians) + 1, 0.2f, radius, height);
            Run(10, [&] {
                const RwV3d p = Position(hero);
                ASSERT_GT((p.y - height / 2 - slope * p.x) * std::cos(radians), radius - 0.2f) << p.x;
            });
        }
    }
}

TEST_F(CharacterTest, KnocksHaveItOnlyForAWhile) {
    AddFloor();
    AddBox(At(3, 1, 0), {1, 1, 5});
    CPhysicsCharacterController& hero = AddCharacter(0, 1);
    Run(0.2f);
    const RwV3d knock{5, 0, 0};
    hero.SetVelocity(&knock);
    hero.DoFullPhysicsControl(1, false);
    hero.SetMoveVelocity({-1, 0, 0});
    Run(0.9f);
    EXPECT_NEAR(Position(hero).x, 2 - kRadius, 0.05f);  // against the wall, where it can't move
    EXPECT_TRUE(hero.IsUnderFullPhysicsControl());
    Run(1.1f);
    EXPECT_FALSE(hero.IsUnderFullPhysicsControl());
    EXPECT_NEAR(Position(hero).x, 1 - kRadius, 0.1f);

    hero.SetMoveVelocity({0, 0, 0});
    Run(0.1f);
    const float start = Position(hero).x;
    const RwV3d shove{0, 0, 2};
    hero.DoFullPhysicsControlWhenResting(0.5f);
    hero.SetVelocity(&shove);
    Run(2);
    EXPECT_NEAR(Position(hero).z, 0.9f, 0.1f);  // the floor rubs
    EXPECT_NEAR(Position(hero).x, start, 0.01f);
}

TEST_F(CharacterTest, OthersPushItWhenItIsPushable) {
    for (const bool pushable : {true, false}) {
        m_things.clear();
        AddFloor();
        CPhysicsCharacterController &hero = AddCharacter(0, 1), &other = AddCharacter(-2, 1);
        hero.SetPushable(pushable);
        Run(0.5f);
        other.SetMoveVelocity({2, 0, 0});
        Run(1.5f);
        EXPECT_EQ(Position(hero).x > 0.1f, pushable) << Position(hero).x;
    }
}

TEST_F(CharacterTest, IsThrownOffWhatItMayNotStandOn) {
    AddFloor();
    Thing& head = AddBox(At(0, 1, 0), {1, 1, 1});
    head.SetCanLandOn(false);
    CPhysicsCharacterController& hero = AddCharacter(0, 3.5f);
    Run(3);
    EXPECT_NEAR(Position(hero).y, 1, 0.01f);
}

TEST_F(CharacterTest, StaysAtTheHeightThatItSticksTo) {
    CPhysicsCharacterController& hero = AddCharacter(0, 5);
    hero.SetSwimming(true);
    hero.StickToHeight(true, 4);
    hero.SetMoveVelocity({1, 0, 0});
    const auto swim = [&] {
        Run(1);
        EXPECT_EQ(Position(hero).y, 4);
        EXPECT_TRUE(hero.IsOnGround());
    };
    swim();
    m_things[0]->SetPhysicsActive(false);
    m_things[0]->SetPhysicsActive(true);
    swim();
    hero.SetGravity(20);
    swim();
    EXPECT_NEAR(Position(hero).x, 3, 0.05f);
    hero.StickToHeight(false, 0);
    Run(1);
    EXPECT_NEAR(Position(hero).y, -6, 0.4f);  // under the new gravity
}

TEST_F(CharacterTest, TakesTheShapeOfABody) {
    const auto capsule = [&] {
        CPhysicsRigidBody* body = World().CreateRigidBodyCapsule({}, 0.5f, 1, 0, 0, eCollisionFilterStatic, 0);
        const RwV3d scale{2, 2, 2};
        body->SetLocalScale(&scale);
        return body;
    };
    const auto height = [](CPhysicsCharacterController* character) { return character->GetBoundingBoxSize().y; };
    EXPECT_NEAR(height(World().CreateCharacterController({}, capsule(), {1, 1, 1}, 1)), 4, 0.01f);
    EXPECT_NEAR(height(World().CreateCharacterController({}, capsule(), {1, 3, 1}, 1)), 8, 0.01f);
    EXPECT_NEAR(height(World().CreateCharacterController({}, capsule(), {9, 9, 9}, 0)), 4, 0.01f);  // the very shape
    CPhysicsRigidBody* box = World().CreateRigidBodyBox({}, {1, 1, 1}, 0, 0, eCollisionFilterStatic, 0);
    EXPECT_EQ(World().CreateCharacterController({}, box, {1, 1, 1}, 1), nullptr);
    EXPECT_EQ(World().GetNumRigidBodies(), 0u);
    EXPECT_EQ(World().GetNumCharacters(), 3u);
}

TEST_F(CharacterTest, CarriesItsFrameWithoutTurningIt) {
    RwFrame* frame = RwFrameCreate();
    RwMatrix feet = At(0, -1, 0);
    CPhysicsCharacterController& hero = AddCharacter(0, 5);
    hero.AttachFrame(frame, &feet);
    RwMatrix place = At(3, 7, 2);
    RwMatrixRotate(&place, &(const RwV3d&)RwV3d{0, 1, 0}, 90, rwCOMBINEPRECONCAT);
    hero.Respot(&place, true);
    EXPECT_NEAR(RwFrameGetMatrix(frame)->pos.y, 6, 1e-5f);
    EXPECT_NEAR(RwFrameGetMatrix(frame)->pos.x, 3, 1e-5f);
    EXPECT_EQ(RwFrameGetMatrix(frame)->at.z, 1);
    EXPECT_NEAR(hero.GetTransform().at.x, 1, 1e-5f);
    EXPECT_NEAR(hero.GetAproxTargetPos({0, 0, 1}).x, 4, 1e-5f);
    m_things.clear();
    RwFrameDestroy(frame);
}

}  // namespace
