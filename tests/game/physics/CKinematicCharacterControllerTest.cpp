/*
 * Drives a kinematic character through a small course: it settles on the floor, climbs a low step,
 * stops at a wall and jumps once. The controller runs as an action of the Bullet world, so each
 * simulated step moves it, and contacts are reported to the owner set as its user pointer.
 */
#include "game/System/Physics/Characters/CKinematicCharacterController.h"

#include "btBulletDynamicsCommon.h"
#include "tests/game/PhysicsWorld.h"

using namespace Physics;

namespace {

class KinematicCharacterTest : public PhysicsTest {};

TEST_F(KinematicCharacterTest, WalksStepsUpAndLands) {
    AddBox(At(0, -1, 0), {50, 1, 50});
    AddBox(At(8, 0, 0), {4, 0.1f, 5});
    AddBox(At(14, 2, 0), {1, 2, 5});
    // Whoever has the controller is known by an object with a holder.
    Thing& owner = Keep(World().CreateRigidBodySphere(At(0, 99, 0), 1, 0, 0, eCollisionFilterCharacter, 0));
    // Half of 1.2 plus the radius 0.4 puts the centre 1 above the ground: about 1 on the floor,
    // 1.1 on the step, and 2 at the top of a jump of 1.
    btCapsuleShape shape(0.4f, 1.2f);
    btDiscreteDynamicsWorld* world = World().GetDynamicsWorld();
    CKinematicCharacterController hero(btTransform(btMatrix3x3::getIdentity(), {0, 1.2f, 0}), &shape, 0.35f, world, 1);
    int hits = 0;
    owner.m_onHit = [&](const SHitInfo&) { ++hits; };
    hero.setCDUserPointer(owner.Body());
    world->addAction(&hero);
    const auto position = [&] { return hero.getWorldTransform().getOrigin(); };

    hero.setWalkDirection({0, 0, 0});
    Run(1);
    EXPECT_TRUE(hero.onGround());
    EXPECT_NEAR(position().y(), 1, 0.1f);

    hero.setWalkDirection({0.05f, 0, 0});  // 3 units a second
    Run(2.5f);
    EXPECT_NEAR(position().x(), 7.5f, 0.2f);
    EXPECT_NEAR(position().y(), 1.12f, 0.04f);
    Run(4);
    EXPECT_NEAR(position().x(), 13 - 0.4f, 0.1f);  // the wall
    hits = 0;
    hero.preStep(world);
    EXPECT_GT(hits, 0) << "what it touches is reported";

    int landings = 0;
    hero.setJumpLandedCB([](void* count) { ++*static_cast<int*>(count); }, &landings);
    hero.setMaxJumpHeight(1);
    hero.setWalkDirection({0, 0, 0});
    hero.jump();
    float top = 0;
    Run(2, [&] { top = std::max(top, position().y()); });
    EXPECT_NEAR(top, 2, 0.2f);
    EXPECT_EQ(landings, 1);
    EXPECT_NEAR(position().y(), 1, 0.1f);
    // The controller is a local variable, and the world would otherwise keep a pointer to it.
    world->removeAction(&hero);
}

}  // namespace
