/*
 * Checks the rigid bodies that entities build from their data: collision groups and masks, shapes
 * taken from the model or from a resource, and how model and body move each other. Entities are
 * opened from packets whose sections address the different base classes, and the result is read
 * from the body that Bullet simulates. Later tests cover sleeping bodies and the invisible wall,
 * which remembers its state, closes navigation cells and filters characters. Run() lets simulated
 * time pass, and messages switch bodies on and off.
 */
#include "game/Objects/Physics/CCollisionObject.h"

#include "btBulletDynamicsCommon.h"
#include "game/AI/Manager.h"
#include "game/Objects/Clumps/CClumpWithCollision.h"
#include "game/Objects/Physics/CInvisibleCollisionObject.h"
#include "game/PersistantData/SaveDataValue.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/ClumpWorld.h"
#include "tools/assets/NavigationWriter.h"
#include "tools/assets/ShapeWriter.h"

using namespace Physics;
using ClumpBehaviour::CClumpWithCollision;

namespace {

// Adds access to the Bullet side of an entity and comparisons with a tolerance, since simulated
// positions are not exact.
class CollisionObjectTest : public ClumpWorld {
protected:
    // The index has to be below GetPhysicsObjectsCount(), and the cast relies on the holder's
    // objects being rigid bodies, as they are in these tests.
    static CPhysicsRigidBody* Body(const CPhysicsObjectsHolder* holder, uint32_t index = 0) {
        return static_cast<CPhysicsRigidBody*>(holder->GetPhysicsObject(index));
    }
    // Reads the mask from the broadphase proxy, because that is the copy by which Bullet filters
    // pairs.
    static int Mask(const CPhysicsRigidBody* body) {
        return body->GetBulletRigidBody()->getBroadphaseProxy()->m_collisionFilterMask;
    }
    static RwMatrix Scaled(const RwV3d& position, const RwV3d& scale) {
        RwMatrix matrix;
        matrix.right.x = scale.x;
        matrix.up.y = scale.y;
        matrix.at.z = scale.z;
        matrix.pos = position;
        return matrix;
    }
    static void ExpectNear(const RwV3d& value, const RwV3d& wanted, float error = 1e-3f) {
        EXPECT_NEAR(value.x, wanted.x, error);
        EXPECT_NEAR(value.y, wanted.y, error);
        EXPECT_NEAR(value.z, wanted.z, error);
    }
};

// Without a group of its own, a body is static at mass 0 and default with a mass. Command 14
// overrides that: 0 takes the override back, and an unknown 9 leaves the earlier choice of 1
// standing.
TEST_F(CollisionObjectTest, DataChoosesGroupsAndMasks) {
    constexpr int16_t kDefault = eCollisionFilterDefault, kStatic = eCollisionFilterStatic;
    const struct {
        const char* what;
        float mass;
        std::initializer_list<std::pair<uint32_t, uint32_t>> commands;
        int group, mask;
    } cases[] = {
        {"nothing", 0, {}, kStatic, 0},
        {"characters and loose things", 0, {{6, 1}, {9, 1}, {7, 0}}, kStatic, 0x21},
        {"everything", 2, {{6, 1}, {7, 1}, {8, 1}, {9, 1}, {10, 1}, {11, 1}, {12, 1}}, kDefault, 0x367},
        {"a group of its own", 2, {{14, 3}}, kStatic, 0},
        {"taken back", 2, {{14, 3}, {14, 0}}, kDefault, 0},
        {"no such group", 2, {{14, 1}, {14, 9}}, eCollisionFilterCharacter, 0},
    };
    for (const auto& [what, mass, commands, group, mask] : cases) {
        EmbedModel("crate.dff");
        Packet crate = Entity("CClumpWithCollision", {"crate.dff"});
        crate.Section("CCollisionObject").Real(2, mass);
        // The order matters: "taken back" and "no such group" depend on the later command 14 being
        // read after the earlier one.
        for (const auto& [command, value] : commands) crate.U32(command, value);
        const CPhysicsRigidBody* body = Body(Open<CClumpWithCollision>(crate));
        EXPECT_EQ(body->GetCollisionFilter(), group) << what;
        EXPECT_EQ(Mask(body), mask) << what;
        Close();
    }
}

// Without a shape resource, the body is a box around the model, multiplied by the scale of the
// entity: {1, 2, 3} by {2, 1, 4} is {2, 2, 12}.
TEST_F(CollisionObjectTest, TheBoxIsAsLargeAsTheModel) {
    EmbedModel("crate.dff", {1, 2, 3});
    auto* crate = Open<CClumpWithCollision>(Entity("CClumpWithCollision", {"crate.dff"})
                                                .Place(Scaled({5, 0, 0}, {2, 1, 4}))
                                                .Section("CCollisionObject")
                                                .U32(1, 1)
                                                .Text(4, "CrateOn")
                                                .Text(5, "CrateOff"));
    ASSERT_EQ(crate->GetPhysicsObjectsCount(), 1u);
    CPhysicsRigidBody* body = Body(crate);
    ExpectNear(body->GetBoundingBoxSize(), {2, 2, 12}, 0.2f);
    // Comes from command 1 of the collision section: the body exists and can be switched, but
    // pushes nothing away.
    EXPECT_FALSE(body->HasContactResponse());
    Send("CrateOff");
    EXPECT_FALSE(body->IsActive());
    Send("CrateOn");
    EXPECT_TRUE(body->IsActive());

    // Placing the entity moves its body, in one piece; animating the model doesn't.
    crate->SetPosition(NVec3(8, 0, 0));
    ExpectNear(body->GetTransform().pos, {8, 0, 0});
    crate->GetMatrix()->pos.x = 9;
    crate->FrameSyncObjects();
    ExpectNear(body->GetTransform().pos, {8, 0, 0});
    // With one matrix, Respot() sends model and body to the same place, the body without the
    // scale: its right axis stays 1 long, not 3. With a second matrix the two part, the model
    // going to the first and the body to the second.
    const RwMatrix place = Scaled({1, 2, 3}, {3, 3, 3}), bodyPlace = At(3, 2, 1);
    crate->Respot(&place);
    ExpectNear(body->GetTransform().pos, {1, 2, 3});
    EXPECT_NEAR(body->GetTransform().right.x, 1, 1e-5f);
    crate->Respot(&place, &bodyPlace);
    ExpectNear(body->GetTransform().pos, {3, 2, 1});
    ExpectNear(crate->GetMatrix()->pos, {1, 2, 3});
}

// A model without atomics has no extent to build a box from, so the entity must end up without a
// body instead of with an empty one.
TEST_F(CollisionObjectTest, ModelsWithoutShapeGetNoBox) {
    EmbedModel("empty.dff", {1, 1, 1}, 0);
    EXPECT_EQ(Open<CClumpWithCollision>(Entity("CClumpWithCollision", {"empty.dff"}))->GetPhysicsObjectsCount(), 0u);
}

// A shape resource takes the place of the box around the model, and each shape becomes a body. The
// offset within the resource is added to the entity's place: {10, 0, 0} and {0, 3, 0} make {10, 3,
// 0}.
TEST_F(CollisionObjectTest, ShapesComeFromResources) {
    assets::ShapeWriter shapes;
    shapes.Add(At(0, 0, 0), assets::ShapeWriter::Sphere(1));
    shapes.Add(At(0, 3, 0), assets::ShapeWriter::Box({1, 1, 1}));
    Embed("crate.bdyn", "BDYN", shapes.Take());
    EmbedModel("crate.dff");
    Packet entity = Entity("CClumpWithCollision", {"crate.bdyn", "crate.dff"}).Place(At(10, 0, 0));
    entity.Section("CCollisionObject").Real(2, 5).U32(8, 1);
    auto* crate = Open<CClumpWithCollision>(entity);
    ASSERT_EQ(crate->GetPhysicsObjectsCount(), 2u);
    ExpectNear(Body(crate, 1)->GetTransform().pos, {10, 3, 0});
    EXPECT_EQ(Body(crate)->GetCollisionFilter(), eCollisionFilterDefault);
    EXPECT_EQ(Mask(Body(crate)), eCollisionFilterStatic);
}

// Command 0 ahead of the collision section attaches the model to its body, so that it falls along
// while keeping its own scale.
TEST_F(CollisionObjectTest, AttachedModelsFollowTheirBody) {
    // A scale below 1 is lost, which levels are built around.
    for (const auto& [scale, shown] : {std::pair{0.5f, 1.f}, {1.f, 1.f}, {2.f, 2.f}}) {
        EmbedModel("ball.dff", {1, 1, 1});
        EmbedModel("ball@flat.dff", {1, 1, 1});
        Packet entity = Entity("CClumpWithCollision", {"ball.dff", "ball@flat.dff"});
        entity.Place(Scaled({0, 100, 0}, {scale, scale, scale})).U32(0, 1).Section("CCollisionObject").Real(2, 1);
        auto* ball = Open<CClumpWithCollision>(entity);
        // The body does take the small scale: at 0.5 it is half as large as the model drawn at 1.
        EXPECT_NEAR(Body(ball)->GetBoundingBoxSize().x, scale, 0.2f);
        EXPECT_NEAR(ball->GetMatrix()->right.x, shown, 1e-4f);
        Run(1);
        ExpectNear(*ball->GetPosition(), Body(ball)->GetTransform().pos);
        EXPECT_LT(ball->GetPosition()->y, 97);
        EXPECT_NEAR(ball->GetMatrix()->right.x, shown, 1e-4f);

        // The physics properties change while another state is shown. After the return, the
        // default model must still follow the body, falling more than 3 units in the next second,
        // and must keep its scale.
        ball->SetClumpState("flat");
        ball->ChangePhysicsProperties(2, eCollisionFilterDefault, 0);
        ball->SetDefaultClumpState();
        const float before = ball->GetPosition()->y;
        Run(1);
        EXPECT_LT(ball->GetPosition()->y, before - 3);
        EXPECT_NEAR(ball->GetMatrix()->right.x, shown, 1e-4f);
        Close();
    }
}

// The shape sits 3 above the entity's origin. Following the body must keep that distance instead
// of pulling the model onto it, and the scale of 2 must not stretch it: the body is at 3, not 6.
TEST_F(CollisionObjectTest, AttachedModelsKeepTheirPlaceBesideTheBody) {
    assets::ShapeWriter shapes;
    shapes.Add(At(0, 3, 0), assets::ShapeWriter::Box({1, 1, 1}));
    Embed("sign.bdyn", "BDYN", shapes.Take());
    EmbedModel("sign.dff");
    auto* sign = Open<CClumpWithCollision>(
        Entity("CClumpWithCollision", {"sign.dff", "sign.bdyn"}).Place(Scaled({7, 0, 0}, {2, 2, 2})).U32(0, 1));
    Run(0.1f);
    ExpectNear(*sign->GetPosition(), {7, 0, 0});
    ExpectNear(Body(sign)->GetTransform().pos, {7, 3, 0});
    EXPECT_NEAR(sign->GetMatrix()->up.y, 2, 1e-4f);
}

// A pushed crate has to slow down and fall asleep, while a sphere with the same push and no entity
// of this kind rolls on at its speed.
TEST_F(CollisionObjectTest, LooseThingsComeToRestOnTheSmoothGround) {
    AddGround(48, 3, [](float, float) { return 0.0f; });
    EmbedModel("crate.dff");
    Packet entity = Entity("CClumpWithCollision", {"crate.dff"}).Place(At(0, 0.5f, 0));
    entity.Section("CCollisionObject").Real(2, 5).U32(8, 1).U32(9, 1);
    auto* crate = Open<CClumpWithCollision>(entity);
    Thing& shot = AddSphere(At(0, 0.5f, 9), 0.5f, 1);
    const RwV3d push{2, 0, 0};
    crate->SetVelocity(&push);
    shot.SetVelocity(&push);
    Run(20);
    EXPECT_FALSE(Body(crate)->GetBulletRigidBody()->isActive());
    EXPECT_NEAR(shot.Body()->GetVelocity().x, 2, 0.05f) << "nothing else is slowed";

    // What sleeps on a fixed body falls when that goes, in whatever way.
    const RwMatrix away = At(9, 9, 9);
    const std::function<void(Thing&)> ways[] = {
        [&](Thing& table) { table.RespotCollisionObjects(&away); },
        [](Thing& table) { table.SetPhysicsActive(false); },
        [](Thing& table) { table.SetSensorOnly(true); },
        [](Thing& table) { table.DestroyAllPhysicsObjects(); },
    };
    // The table's top is at 1 and the load is 0.3 from centre to side, so at 1.3 it rests exactly
    // on it and falls asleep. Bullet doesn't move sleeping bodies, so each way of removing the
    // table has to wake the load; otherwise it would hang in the air and never get below 0.
    for (const auto& takeAway : ways) {
        m_things.clear();
        Thing &table = AddBox(At(-9, 0, 0), {1, 1, 1}), &load = AddBox(At(-9, 1.3f, 0), {0.3f, 0.3f, 0.3f}, 1);
        Run(3);
        EXPECT_FALSE(load.Body()->GetBulletRigidBody()->isActive());
        takeAway(table);
        Run(1);
        EXPECT_LT(load.Position().y, 0);
    }
    m_things.clear();
}

// A wall 4 wide that stops enemies and closes the cells beneath it. The fixed GUID lets a test
// find the entity in its stream, and the flag decides whether on and off outlast the entity.
assets::PacketWriter Wall(bool remembers) {
    assets::PacketWriter wall("CInvisibleCollisionObject", assets::NameGUID("entity"));
    RwMatrix place;
    place.right.x = 4;
    wall.Place(place).Section("CInvisibleCollisionObject").U32(0, 1).U32(1, remembers);
    wall.Section("CCollisionObject").U32(6, 1).U32(9, 1).Text(4, "WallOn").Text(5, "WallOff");
    wall.Section("CCharacterFilter").U32(2, 1);  // enemies
    return wall;
}

// Switched off and closed, the wall must come back switched off. The opening in between, without
// the flag, shows that such a wall ignores what was remembered; switching on has to be remembered
// as well.
TEST_F(CollisionObjectTest, TheInvisibleWallRemembersWhetherItIsOn) {
    auto* wall = Open<CInvisibleCollisionObject>(Wall(true));
    ExpectNear(Body(wall)->GetBoundingBoxSize(), {4, 1, 1}, 0.2f);
    EXPECT_TRUE(Body(wall)->IsActive());
    Send("WallOff");
    EXPECT_FALSE(Body(wall)->IsActive());
    Close();
    EXPECT_TRUE(Body(Open<CInvisibleCollisionObject>(Wall(false)))->IsActive());
    Close();
    wall = Open<CInvisibleCollisionObject>(Wall(true));
    EXPECT_FALSE(Body(wall)->IsActive());
    Send("WallOn");
    Close();
    EXPECT_TRUE(Body(Open<CInvisibleCollisionObject>(Wall(true)))->IsActive());
}

// A cell is closed only while the wall is on and its blocking is enabled, whichever of the two
// changed last.
TEST_F(CollisionObjectTest, TheInvisibleWallOpensTheCellsThatItHasClosed) {
    assets::NavigationWriter navigation;
    navigation.meshes = {{"yard", {}}};
    for (const float x : {0.0f, 10.0f}) {  // under the wall, and far from it
        // The wall covers x from -2 to 2, so it overlaps the first triangle, from 0 to 2, and
        // never the second, from 10 to 12.
        navigation.meshes[0].cells.push_back({{NVec3(x, 0, -1), NVec3(x, 0, 1), NVec3(x + 2, 0, 1)}});
    }
    const std::vector<uint8_t> file = navigation.Write();
    AIHeader* world = AI::ReadAIWorld(std::span(file).subspan(12));
    ASSERT_TRUE(world);
    AINavCell* cells = world->p_navMeshHead->p_navCells;
    // One digit for each cell, the one under the wall first: "10" means that only this one is
    // closed.
    const auto closed = [&] {
        return std::to_string(cells[0].IsBlocked(nullptr)) + std::to_string(cells[1].IsBlocked(nullptr));
    };
    const auto change = [](CInvisibleCollisionObject* wall, bool blocks) {
        Packet packet = Entity("CInvisibleCollisionObject", {});
        wall->HandleAttributes(*RWS::CAttributePacket::Create(packet.U32(0, blocks).Write().Take(), "Test"));
    };
    // Has to come before the wall is loaded, which closes its cell as it is created.
    AI::Manager::Instance()->SetAIData(world);
    assets::StreamWriter stream;
    stream.Create(Wall(false));
    auto* wall = static_cast<CInvisibleCollisionObject*>(
        LoadStream("Walls", stream.Write())->FindEntity(assets::NameGUID("entity")));
    EXPECT_EQ(closed(), "10");

    // Each step sets the blocking first and then sends its message. In the fourth, the wall is on
    // but doesn't block, so the cell stays open; the last enables both again and closes it.
    const struct {
        bool blocks;
        const char *message, *closed;
    } steps[] = {{true, "WallOff", "00"},
                 {true, "WallOn", "10"},
                 {false, "WallOff", "00"},
                 {false, "WallOn", "00"},
                 {true, "WallOn", "10"}};
    for (const auto& step : steps) {
        change(wall, step.blocks);
        Send(step.message);
        EXPECT_EQ(closed(), step.closed) << "step " << &step - steps;
    }
    // The wall is still on and its cell closed at this point; disabling the blocking must open it,
    // and closing the stream must not shut it again.
    change(wall, false);
    Close();
    EXPECT_EQ(closed(), "00");
    // The manager has to let go of the world before it is destroyed, or it would keep a dangling
    // pointer.
    AI::Manager::Instance()->ClearAIData();
    AI::DestroyAIWorld(world);
}

// The filter names enemies and judges only characters: a plain object, or none at all, is always
// stopped, while the hero passes through.
TEST_F(CollisionObjectTest, TheInvisibleWallStopsWhomItsFilterNames) {
    auto* wall = Open<CInvisibleCollisionObject>(Wall(false));
    BareCharacter enemy(BareCharacter::kEnemy), hero(BareCharacter::kAir);
    Thing thing;
    EXPECT_TRUE(wall->WantsCollision(nullptr));
    EXPECT_TRUE(wall->WantsCollision(&thing));
    EXPECT_TRUE(wall->WantsCollision(&enemy));
    EXPECT_FALSE(wall->WantsCollision(&hero));
}

}  // namespace
