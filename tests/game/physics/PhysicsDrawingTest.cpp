#include "btBulletDynamicsCommon.h"
#include "game/System/Physics/Drawing/DebugSwitches.h"
#include "tests/game/PhysicsWorld.h"
#include "tests/platform/SceneFixture.h"

using namespace Physics;

namespace {

class PhysicsDrawingTest : public SceneFixture {
protected:
    PhysicsDrawingTest() { CBulletPhysics::Create(); }
    ~PhysicsDrawingTest() override {
        CBulletPhysics::Release();
        g_debugShowPhysics = g_debugShowCollisionObjects = g_drawTriangleMesh = false;
    }
    // Whether there is a line where the front of a box from -1 to 1, 4 before the camera, ends at the left.
    bool SeesTheBox() {
        const RwRGBA black{0, 0, 0, 255};
        RwCameraClear(camera, &black, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        RwCameraBeginUpdate(camera);
        CBulletPhysics::GetInstance()->DebugDraw();
        RwCameraEndUpdate(camera);
        for (int x = 0; x < 320; ++x) {
            if (pixel(x, 200).r > 100) return true;
        }
        return false;
    }
};

TEST_F(PhysicsDrawingTest, TheSwitchesAndTheModeSayWhatIsSeen) {
    CBulletPhysics& physics = *CBulletPhysics::GetInstance();
    Thing box(physics.CreateRigidBodyBox(At(0, 0, 5), {1, 1, 1}, 0, 0, eCollisionFilterStatic, 0));
    g_debugShowCollisionObjects = true;
    EXPECT_FALSE(SeesTheBox());
    g_debugShowPhysics = true;
    EXPECT_TRUE(SeesTheBox());
    btIDebugDraw& drawer = *physics.GetDynamicsWorld()->getDebugDrawer();
    const int mode = drawer.getDebugMode();
    drawer.setDebugMode(btIDebugDraw::DBG_DrawContactPoints);
    EXPECT_FALSE(SeesTheBox());
    drawer.setDebugMode(btIDebugDraw::DBG_DrawAabb);
    EXPECT_TRUE(SeesTheBox());
    drawer.setDebugMode(mode);
    g_debugShowCollisionObjects = false;
    EXPECT_FALSE(SeesTheBox());

    box.DestroyAllPhysicsObjects();
    const auto ground = MakeGround(16, 1, [](float, float) { return -1.0f; });
    Thing floor(physics.CreateRigidBodyWorld(At(0, 1.5f, 0), ground.get(), 0, 0, eCollisionFilterStatic, 0));
    g_debugShowCollisionObjects = true;
    EXPECT_FALSE(SeesTheBox());
    g_drawTriangleMesh = true;
    EXPECT_TRUE(SeesTheBox());
}

}  // namespace
