#include "game/System/startup/CTrace.h"

#include <gtest/gtest.h>

#include <iterator>

#include "game/QuorveFrameWork/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "platform/host/host.h"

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
