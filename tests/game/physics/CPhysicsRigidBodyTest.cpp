#include "game/System/Physics/CPhysicsRigidBody.h"

#include <limits>

#include "platform/rw/core/RwFrame.h"
#include "tests/game/Near.h"
#include "tests/game/PhysicsWorld.h"

using namespace Physics;

namespace {

constexpr float kInfinity = std::numeric_limits<float>::infinity();

using RigidBodyTest = PhysicsTest;

constexpr float kMargin = 1e-2f;

TEST_F(RigidBodyTest, RaysHitWhereTheyShould) {
    AddSphere(At(0, 0, 10), 1, 0);
    RwMatrix turned = At(0, 0, 20);
    RwMatrixRotate(&turned, &(const RwV3d&)RwV3d{0, 1, 0}, 45, rwCOMBINEPRECONCAT);
    AddBox(turned, {1, 1, 1});
    Keep(World().CreateRigidBodyCapsule(At(0, 0, 30), 0.5f, 2, 0, 0, eCollisionFilterCombat, eCollisionFilterStatic));
    AddGround(64, 4, [](float x, float) { return -5 + x * 0.5f; });
    const Thing &sphere = *m_things[0], &box = *m_things[1], &capsule = *m_things[2], &ground = *m_things[3];

    const float root2 = std::sqrt(2.0f), root5 = std::sqrt(5.0f);
    const struct {
        RwV3d from, to;
        int16_t group, mask;
        const Thing* hit;
        RwV3d position, normal;
    } kCases[] = {
        {{0, 0, 0}, {0, 0, 50}, eCollisionFilterDefault, eCollisionFilterAll, &sphere, {0, 0, 9}, {0, 0, -1}},
        {{0, 0, 0}, {0, 0, 8.9f}, eCollisionFilterDefault, eCollisionFilterAll, nullptr, {}, {}},
        {{0.2f, 0, 15},
         {0.2f, 0, 50},
         eCollisionFilterDefault,
         eCollisionFilterAll,
         &box,
         {0.2f, 0, 20.2f - root2},
         {1 / root2, 0, -1 / root2}},
        // The capsule meets static bodies only, and rays of that group.
        {{0, 1.2f, 25},
         {0, 1.2f, 50},
         eCollisionFilterStatic,
         eCollisionFilterCombat,
         &capsule,
         {0, 1.2f, 30 - std::sqrt(0.25f - 0.04f)},
         {0, 0.4f, -std::sqrt(0.25f - 0.04f) * 2}},
        {{0, 0, 25}, {0, 0, 50}, eCollisionFilterDefault, eCollisionFilterCombat, nullptr, {}, {}},
        {{4, 10, 0},
         {4, -10, 0},
         eCollisionFilterCharacter,
         eCollisionFilterStatic,
         &ground,
         {4, -3, 0},
         {-1 / root5, 2 / root5, 0}},
        {{0, 0, 0}, {kInfinity, 0, 0}, eCollisionFilterDefault, eCollisionFilterAll, nullptr, {}, {}},
    };
    for (const auto& test : kCases) {
        SCOPED_TRACE(&test - kCases);
        SRayCastResult result;
        EXPECT_EQ(World().RayCast(test.from, test.to, result, test.group, test.mask, false), test.hit != nullptr);
        EXPECT_EQ(result.m_physicsObject, test.hit ? test.hit->Body() : nullptr);
        if (!test.hit) continue;
        EXPECT_TRUE(Near(result.m_hitPosition, test.position, kMargin));
        EXPECT_TRUE(Near(result.m_hitNormal, test.normal, kMargin));
        SRayCastResult alone;  // no groups apply
        EXPECT_TRUE(test.hit->Body()->RayCast(test.from, test.to, alone));
        EXPECT_TRUE(Near(alone.m_hitPosition, test.position, kMargin));
        EXPECT_TRUE(Near(alone.m_hitNormal, test.normal, kMargin));
    }
}

TEST_F(RigidBodyTest, RaysMayPassSensors) {
    Thing &sensor = AddBox(At(0, 0, 5), {1, 1, 1}), &wall = AddBox(At(0, 0, 10), {1, 1, 1});
    sensor.SetSensorOnly(true);
    SRayCastResult result;
    const auto cast = [&](bool ignoreSensors) {
        World().RayCast({0, 0, 0}, {0, 0, 20}, result, eCollisionFilterDefault, eCollisionFilterAll, ignoreSensors);
        return result.m_physicsObject;
    };
    EXPECT_EQ(cast(false), sensor.Body());
    EXPECT_EQ(cast(true), wall.Body());
    wall.SetPhysicsActive(false);
    EXPECT_EQ(cast(true), nullptr);
}

TEST_F(RigidBodyTest, OffAndOnAgainFallsAsBefore) {
    Thing &still = AddSphere(At(0, 100, 0), 1, 1), &switched = AddSphere(At(10, 100, 0), 1, 1);
    const RwV3d gravity{0, -4, 0};
    for (Thing* thing : {&still, &switched}) thing->Body()->SetGravity(&gravity);
    Run(1);
    EXPECT_NEAR(still.Position().y, 98, 0.05f);
    const float height = switched.Position().y;
    switched.SetPhysicsActive(false);
    Run(1);
    EXPECT_EQ(switched.Position().y, height);
    switched.SetPhysicsActive(true);
    EXPECT_EQ(switched.Body()->GetVelocity().y, 0);
    Run(1);
    EXPECT_NEAR(switched.Position().y, height - 2, 0.05f);

    // Off and on within one step is no change at all.
    const float speed = still.Body()->GetVelocity().y;
    still.m_onHit = [&](const SHitInfo&) {
        still.SetPhysicsActive(false);
        still.SetPhysicsActive(true);
    };
    Thing sensor(World().CreateRigidBodySphere(still.Body()->GetTransform(), 5, 0, 0, 1, 1));
    sensor.SetSensorOnly(true);
    World().Update(kTick);
    EXPECT_NEAR(still.Body()->GetVelocity().y, speed - 4 * kTick, 1e-3f);
}

TEST_F(RigidBodyTest, WhatRestsOnASwitchedPlatformFallsWithIt) {
    Thing& platform = AddBox(At(0, 0, 0), {2, 1, 2});
    platform.SetPhysicsActive(false);
    platform.SetPhysicsActive(true);
    Thing& box = AddBox(At(0, 1.5f, 0), {0.5f, 0.5f, 0.5f}, 1);
    Run(5);
    EXPECT_NEAR(box.Position().y, 1.5f, 0.05f);
    const RwMatrix away = At(50, 0, 0);
    platform.RespotCollisionObjects(&away);
    Run(1);
    EXPECT_LT(box.Position().y, -1);
}

TEST_F(RigidBodyTest, NoNumberThatIsNoneReachesTheWorld) {
    Thing& ball = AddSphere(At(0, 10, 0), 1, 1);
    const RwV3d bad{std::numeric_limits<float>::quiet_NaN(), 0, 0}, good{0, 0, 3};
    ball.SetVelocity(&bad);
    ball.ApplyForce(&bad);
    ball.SetLocalScale(&bad);
    ball.Body()->SetGravity(&bad);
    ball.Body()->Respot(At(kInfinity, 0, 0));
    Run(0.5f);
    EXPECT_LT(ball.Position().y, 9);
    ball.SetVelocity(&good);
    Run(1);
    EXPECT_NEAR(ball.Position().z, 3, 0.01f);
}

TEST_F(RigidBodyTest, AScaleOfNothingCanBeUndone) {
    Thing& box = AddBox(At(0, 0, 0), {1, 1, 1});
    for (const RwV3d scale : {RwV3d{0, 0, 0}, RwV3d{2, 1, 3}}) box.SetLocalScale(&scale);
    EXPECT_TRUE(Near(box.GetBoundingBoxSize(), {4, 2, 6}, kMargin));
}

TEST_F(RigidBodyTest, AFrameFollowsItsBody) {
    RwFrame* frame = RwFrameCreate();
    RwMatrix attachment = At(0, 0, 2);
    Thing& box = AddBox(At(1, 2, 3), {1, 1, 1});
    box.Body()->AttachFrame(frame, &attachment);
    RwMatrix turned = At(1, 2, 3);
    RwMatrixRotate(&turned, &(const RwV3d&)RwV3d{0, 1, 0}, 90, rwCOMBINEPRECONCAT);
    box.Body()->Respot(turned);
    World().Update(kTick);
    EXPECT_TRUE(Near(RwFrameGetMatrix(frame)->pos, {3, 2, 3}, kMargin));
    EXPECT_TRUE(Near(RwFrameGetLTM(frame)->at, {1, 0, 0}, kMargin));
    box.DestroyAllPhysicsObjects();
    RwFrameDestroy(frame);
}

TEST_F(RigidBodyTest, MassAndGroupDecideWhatItIs) {
    const auto make = [&](float mass, int16_t group) {
        return World().CreateRigidBodySphere(At(0, 50, 0), 1, mass, 0, group, 0);
    };
    EXPECT_FALSE(make(1, eCollisionFilterDefault)->CanBlockCharacter());
    EXPECT_TRUE(make(1, eCollisionFilterStatic)->CanBlockCharacter());
    CPhysicsRigidBody *light = make(1e-6f, 1), *fixed = make(1e-8f, 1);
    Run(1);
    EXPECT_LT(light->GetTransform().pos.y, 46);
    EXPECT_EQ(fixed->GetTransform().pos.y, 50);
}

// The world of a level.

TEST_F(RigidBodyTest, ThingsSlideOverALevelWithoutBumps) {
    AddGround(64, 1, [](float, float) { return 0.0f; });
    Thing& box = AddBox(At(-20, 0.5f, 0.3f), {0.5f, 0.5f, 0.5f}, 1);
    const RwV3d velocity{8, 0, 0};
    box.SetVelocity(&velocity);
    float highest = 0;
    Run(4, [&] { highest = std::max(highest, box.Position().y); });
    EXPECT_LT(highest, 0.51f);
    EXPECT_NEAR(box.Position().x, 12, 0.5f);  // nothing rubs
}

TEST_F(RigidBodyTest, ALevelMayHaveManySectorsAndEmptyOnes) {
    RpWorld world;
    EXPECT_FALSE(World().CreateRigidBodyWorld({}, &world, 0, 0, eCollisionFilterStatic, kWorldMask));
    for (const size_t sectors : {size_t{1024}, size_t{1025}, size_t{2100}}) {
        m_things.clear();
        while (world.sectors.size() < sectors) {
            const auto x = static_cast<float>(world.sectors.size());
            auto sector = std::make_unique<RpWorldSector>();
            sector->mesh.vertices = {{x, 0, -1}, {x, 0, 1}, {x + 1, 0, 0}};
            sector->mesh.triangles = {{{0, 1, 2}, 0}};
            world.sectors.push_back(std::move(sector));
            world.sectors.push_back(std::make_unique<RpWorldSector>());
        }
        Keep(World().CreateRigidBodyWorld({}, &world, 0, 0, eCollisionFilterStatic, kWorldMask));
        const float last = static_cast<float>(sectors / 2 * 2 - 2) + 0.3f;
        Thing& ball = AddSphere(At(last, 1, 0), 0.3f, 1);
        Run(0.5f);
        EXPECT_NEAR(ball.Position().y, 0.3f, 0.05f) << sectors;
    }
}

}  // namespace
