/*
 * Checks the file that a CTrace writes. One test runs a bare host on virtual time and sends the
 * messages itself; the other opens the whole game with a floor and a ball in it. Both keep the
 * trace in an inner block and read the file behind it, once the trace has been destroyed.
 */
#include "game/System/startup/CTrace.h"

#include <gtest/gtest.h>

#include <iterator>

#include "game/QuorveFrameWork/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "platform/host/host.h"
#include "tests/game/Game.h"
#include "tests/game/PhysicsWorld.h"

namespace {

TEST(CTrace, WritesWhatIsNewInAFrame) {
    host::Options options;
    options.nand = testing::TempDir();
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    const std::string file = testing::TempDir() + "trace";
    RWS::CEventId tick, door;
    RWS::CEventHandler::RegisterMsg(tick, "iMsgTick");
    RWS::CEventHandler::RegisterMsg(door, "iMsgDoor");
    {
        const RWS::CTrace trace(file);
        for (int frame = 0; frame < 5; ++frame) {
            RWS::SendMsg(tick);
            if (frame == 1 || frame == 3) RWS::SendMsg(door);
            // Both doors of frame 3 get a line, though frame 1 had one already, because frame 2
            // had none. The tick comes in every frame, so its lines end with frame 0.
            if (frame == 3) RWS::SendMsg(door);
            if (frame < 2) RWS::SendMsg(tick);
            host::nextFrame(true);
        }
        RWS::DoOnscreenAssert(__FILE__, __LINE__, "no door");
    }
    RWS::SendMsg(door);
    std::ifstream lines(file);
    const std::string text{std::istreambuf_iterator<char>(lines), {}};
    EXPECT_EQ(text, "0 iMsgTick\n0 iMsgTick\n1 iMsgDoor\n3 iMsgDoor\n3 iMsgDoor\n5 ASSERT no door\n");
    host::stop();
}

}  // namespace

class TraceOfBodies : public Game {};

TEST_F(TraceOfBodies, SaysWhereTheyAreEverySecond) {
    Open();
    const std::string file = testing::TempDir() + "trace";
    {
        const RWS::CTrace trace(file);
        auto* physics = Physics::CBulletPhysics::GetInstance();
        const Thing floor(physics->CreateRigidBodyBox(At(0, 0, 0), {9, 1, 9}, 0, 0, Physics::eCollisionFilterStatic,
                                                      Physics::eCollisionFilterAll));
        // Coordinates are expected with two decimals at most and no minus before a zero: -0.001
        // becomes 0, and 2.346 becomes 2.35.
        const Thing ball(physics->CreateRigidBodySphere(
            At(-0.001f, 1.5f, 2.346f), 0.5f, 1, 0, Physics::eCollisionFilterDefault, Physics::eCollisionFilterAll));
        // Frames 0 to 30, so the line of frame 30 is just reached.
        Frames(31);
    }
    std::ifstream lines(file);
    std::string bodies;
    for (std::string line; std::getline(lines, line);) {
        if (line.find(" BODY ") != line.npos) bodies += line + "\n";
    }
    EXPECT_EQ(bodies, "0 BODY 1 0 1.5 2.35\n30 BODY 1 0 1.5 2.35\n");
}
