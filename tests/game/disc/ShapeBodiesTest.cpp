#include "tests/game/PhysicsWorld.h"
#include "tools/discgen/shapes/Shape.h"
#include "tools/discgen/shapes/Solids.h"

using discgen::Body;

class ShapeBodies : public PhysicsTest {};

// What is built standing on the ground turns around its middle all the same, and stays where it was built.
TEST_F(ShapeBodies, TurnAroundTheirMiddle) {
    const Body left{Body::kHull, {}, discgen::MakeBox({2, 4, 2}, 0), At(-3, 0, 0)};
    const Body right{Body::kBox, {2, 4, 2}, {}, At(3, 2, 0)};
    const struct {
        std::vector<Body> bodies;
        float low, high;  // to the left and to the right
    } cases[] = {{{left}, -4, -2}, {{right}, 2, 4}, {{left, right}, -4, 4}};
    for (const auto& [bodies, low, high] : cases) {
        const std::vector<uint8_t> file = discgen::WriteBodies(bodies);
        Thing& thing = Keep(nullptr);
        World().ReadObject(5, {1, 1, 1}, file.data(), static_cast<uint32_t>(file.size()),
                           Physics::eCollisionFilterDefault, Physics::eCollisionFilterAll, &thing, "thing.bdyn");
        EXPECT_NEAR(thing.Position().x, (low + high) / 2, 1e-4f);
        EXPECT_NEAR(thing.Position().y, 2, 1e-4f);
        RwV3d min, max;
        thing.Body()->GetBoundingBox(min, max);
        EXPECT_NEAR(min.x, low, 0.1f);
        EXPECT_NEAR(max.x, high, 0.1f);
        EXPECT_NEAR(min.y, 0, 0.1f);
    }
}
