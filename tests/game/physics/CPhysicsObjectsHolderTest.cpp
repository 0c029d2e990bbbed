#include "game/System/Physics/CPhysicsObjectsHolder.h"

#include "tests/game/PhysicsWorld.h"

using namespace Physics;

namespace {

class HolderTest : public PhysicsTest {
protected:
    CPhysicsRigidBody* Box(float x) {
        return World().CreateRigidBodyBox(At(x, 0, 0), {0.5f, 0.5f, 0.5f}, 0, 0, eCollisionFilterStatic,
                                          eCollisionFilterAll);
    }
};

TEST_F(HolderTest, ObjectsStandWhereTheEntityIs) {
    Thing thing;
    const RwMatrix offset = At(0, 0, 2);
    thing.AddPhysicsObject(Box(0), nullptr);
    thing.AddPhysicsObject(Box(0), &offset);
    RwMatrix entity = At(10, 0, 0);
    RwMatrixRotate(&entity, &(const RwV3d&)RwV3d{0, 1, 0}, 90, rwCOMBINEPRECONCAT);
    thing.RespotCollisionObjects(&entity);
    EXPECT_NEAR(thing.GetPhysicsObject(0)->GetTransform().pos.x, 10, 1e-4f);
    EXPECT_NEAR(thing.GetPhysicsObject(1)->GetTransform().pos.x, 12, 1e-4f);
    EXPECT_NEAR(thing.GetBoundingBoxSize().x, 3, 1e-2f);
    EXPECT_TRUE(thing.IsIn({12.4f, 0, 0}));
    EXPECT_FALSE(thing.IsIn({11, 0, 0}));
    EXPECT_EQ(thing.GetPhysicsObject(2), nullptr);
    EXPECT_EQ(thing.GetPhysicsObjectLocalTransform(2), nullptr);
}

TEST_F(HolderTest, ARayFindsTheFirstOfItsObjectsNotTheNearest) {
    Thing thing;
    CPhysicsRigidBody *far = Box(10), *near = Box(5);
    thing.AddPhysicsObject(far, nullptr);
    thing.AddPhysicsObject(near, nullptr);
    SRayCastResult result;
    EXPECT_TRUE(thing.RayCast({0, 0, 0}, {20, 0, 0}, &result, true));
    EXPECT_EQ(result.m_physicsObject, far);
    far->SetNoContactResponse(true);
    EXPECT_TRUE(thing.RayCast({0, 0, 0}, {20, 0, 0}, &result, true));
    EXPECT_EQ(result.m_physicsObject, near);
    EXPECT_FALSE(thing.RayCast({0, 5, 0}, {20, 5, 0}, &result, false));
    EXPECT_EQ(result.m_physicsObject, nullptr);
}

TEST_F(HolderTest, NewPropertiesKeepWhatWasSwitched) {
    Thing door;
    door.SetPhysicsActive(false);
    door.SetCanLandOn(false);
    door.AddPhysicsObject(Box(0), nullptr);
    auto* character = World().CreateCharacterController(At(0, 20, 0), 0.4f, 1, 1);
    door.AddPhysicsObject(character, nullptr);
    door.GetPhysicsObject(0)->SetNoContactResponse(true);
    const CPhysicsObject* old = door.GetPhysicsObject(0);
    door.ChangePhysicsProperties(2, eCollisionFilterDefault, eCollisionFilterAll);
    CPhysicsObject* body = door.GetPhysicsObject(0);
    EXPECT_NE(body, old);
    EXPECT_EQ(body->GetHolder(), &door);
    EXPECT_EQ(body->GetCollisionFilter(), eCollisionFilterDefault);
    EXPECT_FALSE(body->IsActive());
    EXPECT_FALSE(body->CanLandOn());
    EXPECT_FALSE(body->HasContactResponse());
    EXPECT_EQ(door.GetPhysicsObject(1), character);
    EXPECT_EQ(World().GetNumRigidBodies(), 1u);
    SRayCastResult result;
    EXPECT_FALSE(World().RayCast({-5, 0, 0}, {5, 0, 0}, result, -1, -1, false));
}

TEST_F(HolderTest, AnObjectHasOneHolder) {
    CPhysicsRigidBody* box = Box(0);
    Thing second;
    {
        Thing first(box);
        second.AddPhysicsObject(box, nullptr);
        EXPECT_EQ(first.GetPhysicsObjectsCount(), 0u);
    }
    EXPECT_EQ(box->GetHolder(), &second);
    second.RemovePhysicsObject(box);
    EXPECT_EQ(box->GetHolder(), nullptr);
}

}  // namespace
