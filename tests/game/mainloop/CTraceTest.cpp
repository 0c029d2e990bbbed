/*
 * Runs a host on virtual time without drawing, sends messages by hand and compares the trace's
 * text with the exact lines expected. The trace listens only while its object lives, so each test
 * keeps it in an inner block and reads the file after that block.
 */
#include "game/System/startup/CTrace.h"

#include <gtest/gtest.h>

#include <iterator>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/host/host.h"

namespace {

// A file that cannot be opened reads as an empty text, so a missing trace fails the comparison.
std::string Read(const std::string& file) {
    std::ifstream lines(file);
    return {std::istreambuf_iterator<char>(lines), {}};
}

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
            // A message is written when the frame before did not have it. Tick is new in frame 0
            // and written for both sendings, then silent as it comes in every frame. Door is
            // missing in frame 2, so frame 3 writes it twice again.
            RWS::SendMsg(tick);
            if (frame == 1 || frame == 3) RWS::SendMsg(door);
            if (frame == 3) RWS::SendMsg(door);
            if (frame < 2) RWS::SendMsg(tick);
            host::nextFrame(true);
        }
        RWS::DoOnscreenAssert(__FILE__, __LINE__, "no door");
    }
    // Sent after the trace has gone, so it must leave no line.
    RWS::SendMsg(door);
    EXPECT_EQ(Read(file), "0 iMsgTick\n0 iMsgTick\n1 iMsgDoor\n3 iMsgDoor\n3 iMsgDoor\n5 ASSERT no door\n");
    host::stop();
}

TEST(CTrace, SaysEvery30FramesWhereTheBodiesAre) {
    host::Options options;
    options.nand = testing::TempDir();
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::CEventHandler::RegisterMsg(RWS::iMsgFrameEnd, "iMsgFrameEnd");
    Physics::CBulletPhysics::Create();
    RwMatrix place;
    // Places are written with two decimals: 1234.567 becomes 1234.57, and -0.001 must become 0.00,
    // without the minus sign that printf would keep.
    place.pos = {1234.567f, -0.001f, -2};
    Physics::CBulletPhysics::GetInstance()->CreateRigidBodySphere(place, 1, 0, 1, 1, 1);
    const std::string file = testing::TempDir() + "trace";
    {
        const RWS::CTrace trace(file);
        for (int frame = 0; frame < 31; ++frame) {
            // Frame 0 goes without it, so the message is new in frame 1 and gives a single line
            // though it is sent up to frame 30.
            if (frame != 0) RWS::SendMsg(RWS::iMsgFrameEnd);
            host::nextFrame(true);
        }
    }
    Physics::CBulletPhysics::Release();
    RWS::CEventHandler::UnRegisterMsg(RWS::iMsgFrameEnd);
    EXPECT_EQ(Read(file), "1 iMsgFrameEnd\n30 BODY 1234.57 0.00 -2.00\n");
    host::stop();
}

}  // namespace
