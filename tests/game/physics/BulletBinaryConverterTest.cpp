#include "libs/bullet/Extras/BulletBinaryConverter/BulletBinaryConverter.h"

#include "btBulletCollisionCommon.h"
#include "game/System/Physics/CCollisionShapeRefCounter.h"
#include "game/misc/ByteOrder.h"
#include "libs/bullet/Extras/BulletBinaryConverter/BulletObjectsHandler.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/PhysicsWorld.h"
#include "tools/assets/ShapeWriter.h"

using namespace Physics;
using assets::Bytes;
using assets::ShapeWriter;

namespace {

constexpr size_t kFirstShape = 28 + 48;  // behind the header and the first transform

ShapeWriter::MeshPart Square(float height, bool shortIndices) {
    return {{{-1, height, -1}, {-1, height, 1}, {1, height, 1}, {1, height, -1}}, {0, 1, 2, 0, 2, 3}, shortIndices};
}

class ShapeFileTest : public PhysicsTest {
protected:
    // The bodies of a resource in a holder.
    Thing& Read(const std::vector<uint8_t>& file, float mass = 0) {
        Thing& thing = Keep(nullptr);
        World().ReadObject(mass, {1, 1, 1}, file.data(), static_cast<uint32_t>(file.size()), eCollisionFilterDefault,
                           eCollisionFilterAll, &thing, "crate.bdyn");
        return thing;
    }
    Thing& Read(const Bytes& shape) {
        ShapeWriter writer;
        writer.Add({}, shape);
        return Read(writer.Take());
    }
};

TEST_F(ShapeFileTest, EveryShapeHasItsSizeAndStopsARay) {
    const std::vector<ShapeWriter::PlacedShape> pair = {{At(-2, 0, 0), ShapeWriter::Sphere(1)},
                                                        {At(0, 3, 0), ShapeWriter::Box({1, 1, 1})}};
    const std::vector<ShapeWriter::PlacedShape> nested = {{At(0, 1, 0), ShapeWriter::Compound(pair, {2, 2, 2})}};
    const struct {
        Bytes shape;
        RwV3d min, max;
        float hit;  // the height where a ray from above meets it at x = 0.2, z = 0.1
    } kCases[] = {
        {ShapeWriter::Box({1, 2, 3}), {-1, -2, -3}, {1, 2, 3}, 2},
        {ShapeWriter::Box({1, 2, 3}, {2, 1, 1}), {-2, -2, -3}, {2, 2, 3}, 2},
        {ShapeWriter::ConvexHull({{-1, 2, -1}, {1, 2, -1}, {0, 2, 1}, {0, 0, 0}}), {-1, 0, -1}, {1, 2, 1}, 2},
        {ShapeWriter::Sphere(2), {-2, -2, -2}, {2, 2, 2}, std::sqrt(3.95f)},
        {ShapeWriter::Capsule(0.5f, 2), {-0.5f, -1.5f, -0.5f}, {0.5f, 1.5f, 0.5f}, 1 + std::sqrt(0.2f)},
        {ShapeWriter::Cylinder(1, 2), {-1, -2, -1}, {1, 2, 1}, 2},
        {ShapeWriter::TriangleMesh({Square(1, true), Square(3, false)}), {-1, 1, -1}, {1, 3, 1}, 3},
        {ShapeWriter::TriangleMesh({Square(1, true)}, {1, 2, 5}), {-1, 2, -5}, {1, 2, 5}, 2},
        {ShapeWriter::GImpactMesh({Square(1, true)}), {-1, 1, -1}, {1, 1, 1}, 1},
        {ShapeWriter::Compound(pair), {-3, -1, -1}, {1, 4, 1}, 4},
        {ShapeWriter::Compound(nested), {-6, -1, -2}, {2, 9, 2}, 9},
        {ShapeWriter::GImpactCompound(pair, {2, 2, 2}), {-6, -2, -2}, {2, 8, 2}, 8},
    };
    for (const auto& test : kCases) {
        SCOPED_TRACE(&test - kCases);
        const Thing& thing = Read(test.shape);
        ASSERT_EQ(thing.GetPhysicsObjectsCount(), 1u);
        RwV3d min, max;
        thing.Body()->GetBoundingBox(min, max);
        const float margin = 0.09f;  // Bullet's own around some shapes
        EXPECT_NEAR(min.x, test.min.x, margin);
        EXPECT_NEAR(min.y, test.min.y, margin);
        EXPECT_NEAR(min.z, test.min.z, margin);
        EXPECT_NEAR(max.x, test.max.x, margin);
        EXPECT_NEAR(max.y, test.max.y, margin);
        EXPECT_NEAR(max.z, test.max.z, margin);
        SRayCastResult ray;
        EXPECT_TRUE(thing.Body()->RayCast({0.2f, 20, 0.1f}, {0.2f, -20, 0.1f}, ray));
        EXPECT_NEAR(ray.m_hitPosition.y, test.hit, 0.05f);
    }
}

TEST_F(ShapeFileTest, ThingsLandOnFilesOfEveryKind) {
    const std::vector<ShapeWriter::PlacedShape> box = {{At(0, -1, 0), ShapeWriter::Box({9, 1, 9})}};
    for (const Bytes& floor :
         {ShapeWriter::Plane({0, 1, 0}, 0), ShapeWriter::Compound(box),
          ShapeWriter::Compound({{{}, ShapeWriter::Plane({0, 1, 0}, 0)}}), ShapeWriter::GImpactCompound(box),
          ShapeWriter::TriangleMesh({Square(0, true)}, {9, 1, 9})}) {
        m_things.clear();
        Read(floor);
        Thing& ball = AddSphere(At(0, 2, 0), 0.5f, 1);
        Run(3);
        EXPECT_NEAR(ball.Position().y, 0.5f, 0.1f);
    }
}

TEST_F(ShapeFileTest, BodiesKeepTheirPlacesInTheEntity) {
    ShapeWriter writer;
    RwMatrix turned = At(1, 2, 3);
    RwMatrixRotate(&turned, &(const RwV3d&)RwV3d{0, 1, 0}, 90, rwCOMBINEPRECONCAT);
    writer.Add(turned, ShapeWriter::Box({1, 1, 3}));
    writer.Add(At(0, 9, 0), ShapeWriter::Sphere(1));
    Thing& thing = Read(writer.Take());
    ASSERT_EQ(thing.GetPhysicsObjectsCount(), 2u);
    EXPECT_NEAR(thing.GetPhysicsObjectLocalTransform(0u)->at.x, 1, 1e-5f);
    EXPECT_EQ(thing.Body()->GetStreamNameHash(), thing.Body(1)->GetStreamNameHash());
    EXPECT_NE(thing.Body()->GetStreamNameHash(), 0u);
    const RwMatrix entity = At(10, 0, 0);
    thing.RespotCollisionObjects(&entity);
    RwV3d min, max;
    thing.Body()->GetBoundingBox(min, max);
    EXPECT_NEAR(max.x, 14, 0.01f);
    EXPECT_NEAR(thing.Body(1)->GetTransform().pos.y, 9, 1e-5f);
}

TEST_F(ShapeFileTest, TheBasisIsStoredLastElementFirst) {
    Bytes file;
    for (int i = 0; i < 5; ++i) file.U32(0xAAAAAAAA);
    file.U32(616).U32(1);
    for (const float element : {0, 0, 1, 0, 1, 0, 1, 0, 0}) file.Real(element);
    file.Real(4).Real(5).Real(6);
    file.U32(8).Real(1).Real(1).Real(1).Real(0.5f);
    const RwMatrix place = Read(file.Data()).Body()->GetTransform();
    EXPECT_EQ(place.right.z, 1);
    EXPECT_EQ(place.at.x, 1);
    EXPECT_EQ(place.right.x, 0);
    EXPECT_EQ(place.pos.x, 4);

    file.SetU32(20, 615);
    EXPECT_EQ(Read(file.Data()).GetPhysicsObjectsCount(), 0u);
}

// A damaged shape is left out and reading goes on behind it. Where the place in the file is lost, it ends.
TEST_F(ShapeFileTest, DamageCostsAsLittleAsPossible) {
    const std::vector<ShapeWriter::PlacedShape> mixed = {{{}, ShapeWriter::Sphere(1)},
                                                         {{}, ShapeWriter::TriangleMesh({Square(0, true)})}};
    const float kNaN = std::nanf("");
    ShapeWriter::MeshPart badIndex = Square(0, true);
    badIndex.indices[4] = 4;
    ShapeWriter::MeshPart hugeIndex = Square(0, false);
    hugeIndex.indices[4] = 0x7FFFFFFF;
    Bytes smallStride = ShapeWriter::TriangleMesh({Square(0, true)});
    smallStride.SetU32(16 + 4 + 12, 8);
    Bytes unknownType = ShapeWriter::Sphere(1), manyPoints = ShapeWriter::ConvexHull({{0, 0, 0}});
    unknownType.SetU32(0, 30);
    manyPoints.SetU32(16, 0x40000000);
    Bytes negative = ShapeWriter::Compound(mixed);
    negative.SetU32(16, 0xFFFFFFFF);
    Bytes deep = ShapeWriter::Sphere(1);
    for (int i = 0; i < 20; ++i) deep = ShapeWriter::Compound({{{}, deep}});

    const struct {
        Bytes shape;
        uint32_t bodies;  // of this one and the sound ones around it
    } kCases[] = {
        {ShapeWriter::Sphere(1), 3},
        {ShapeWriter::GImpactCompound(mixed), 3},
        {ShapeWriter::Compound({}), 3},
        {ShapeWriter::Sphere(kNaN), 2},
        {ShapeWriter::Sphere(1e9f), 2},
        {ShapeWriter::Box({1, 1, 1}, {1, 0, 1}), 2},
        {ShapeWriter::Plane({0, 0, 0}, 0), 2},
        {ShapeWriter::ConvexHull({}), 2},
        {ShapeWriter::TriangleMesh({}), 2},
        {ShapeWriter::TriangleMesh({badIndex}), 2},
        {ShapeWriter::TriangleMesh({Square(0, true), hugeIndex}), 2},
        {smallStride, 2},
        {ShapeWriter::GImpactCompound({{{}, ShapeWriter::Sphere(kNaN)}}), 2},
        {unknownType, 1},
        {manyPoints, 1},
        {negative, 1},
        {deep, 1},
    };
    for (const auto& test : kCases) {
        SCOPED_TRACE(&test - kCases);
        ShapeWriter writer;
        writer.Add({}, ShapeWriter::Sphere(1));
        writer.Add({}, test.shape);
        writer.Add({}, ShapeWriter::Sphere(1));
        EXPECT_EQ(Read(writer.Take()).GetPhysicsObjectsCount(), test.bodies);
    }
}

std::vector<uint8_t> EveryKindOfShape() {
    const std::vector<ShapeWriter::PlacedShape> convex = {{At(1, 0, 0), ShapeWriter::Box({1, 1, 1})},
                                                          {At(0, 1, 0), ShapeWriter::Capsule(0.5f, 1)}};
    const std::vector<ShapeWriter::PlacedShape> all = {
        {At(0, 0, 1), ShapeWriter::Compound(convex)},
        {At(0, 0, 2), ShapeWriter::TriangleMesh({Square(1, true), Square(2, false)})},
        {At(0, 0, 3), ShapeWriter::ConvexHull({{-1, 0, -1}, {1, 0, -1}, {0, 0, 1}, {0, 2, 0}})},
        {At(0, 0, 4), ShapeWriter::Plane({0, 1, 0}, -9)}};
    ShapeWriter writer;
    writer.Add(At(0, 1, 0), ShapeWriter::Compound(all));
    writer.Add(At(0, 2, 0), ShapeWriter::GImpactCompound(convex));
    writer.Add(At(0, 3, 0), ShapeWriter::GImpactMesh({Square(0, true)}));
    writer.Add(At(0, 4, 0), ShapeWriter::Plane({0, 1, 0}, 0));
    writer.Add(At(0, 5, 0), ShapeWriter::Cylinder(1, 1));
    writer.Add(At(0, 6, 0), ShapeWriter::Sphere(1));
    return writer.Take();
}

// Bullet has no sanitizers in it, so every triangle is walked here.
void Walk(const btCollisionShape& shape) {
    if (shape.isCompound()) {
        const auto& compound = static_cast<const btCompoundShape&>(shape);
        for (int i = 0; i < compound.getNumChildShapes(); ++i) Walk(*compound.getChildShape(i));
    }
    if (shape.getShapeType() != TRIANGLE_MESH_SHAPE_PROXYTYPE) return;
    struct : btInternalTriangleIndexCallback {
        void internalProcessTriangleIndex(btVector3* triangle, int, int) override {
            for (int i = 0; i < 3; ++i) ASSERT_TRUE(std::isfinite(triangle[i].length2()));
        }
    } callback;
    static_cast<const btBvhTriangleMeshShape&>(shape).getMeshInterface()->InternalProcessAllTriangles(&callback, {},
                                                                                                      {});
}

TEST_F(ShapeFileTest, NoDamageBringsTheWorldDown) {
    const std::vector<uint8_t> sound = EveryKindOfShape();
    for (uint32_t seed = 0; seed < GetFuzzRounds(300); ++seed) {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        std::vector<uint8_t> file = sound;
        Damage(file, 24, random, PutLE32);
        m_things.clear();
        Thing& thing = Read(file, static_cast<float>(seed % 2));
        for (uint32_t i = 0; i < thing.GetPhysicsObjectsCount(); ++i) Walk(*thing.Body(i)->GetBulletCollisionShape());
        Thing& ball = AddSphere(At(0.3f, 8, 0.2f), 0.5f, 1);
        AddBox(At(0, 0, 0.2f), {0.5f, 0.5f, 0.5f}, 1);
        SRayCastResult ray;
        World().RayCast({0, 10, 0}, {1, -10, 1}, ray, -1, -1, false);
        Run(0.3f);
        const RwV3d scale{2, 1, 0.5f};
        thing.SetLocalScale(&scale);
        Run(0.3f);
        ASSERT_TRUE(std::isfinite(ball.Position().y));
    }
}

}  // namespace
