/*
 * Checks that the designers' log keeps the newest fifteen lines, cuts long ones and returns to its
 * header on a reset.
 */
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"

#include "tests/game/triggers/TriggerStage.h"

using DesignersLog = TriggerStage;

TEST_F(DesignersLog, HoldsTheNewestLines) {
    Begin("CMessageRelay 0:go 1:a [CBaseBehaviour] 1:door");
    Play("go");
    auto lines = DesignerDebug::GetEntries();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_STREQ(lines[0].mMsg, "Designer Debug");
    EXPECT_STREQ(lines[2].mMsg, "CMessageRelay[door]: Sends a");

    // A played message adds two lines, so the header, seven messages and the long line make 16,
    // one more than fit, and the oldest goes.
    Play("go go go go go go");
    DesignerDebug::Message("%s", std::string(2000, 'x').c_str());
    lines = DesignerDebug::GetEntries();
    ASSERT_EQ(lines.size(), 15u);
    EXPECT_EQ(lines.front().mColor, DesignerDebug::Green) << "the header has gone";
    EXPECT_EQ(std::string(lines.back().mMsg), std::string(1023, 'x'));

    DesignerDebug::bReset = true;
    // The flag is only a request; the frame that follows carries it out.
    Frames();
    EXPECT_EQ(DesignerDebug::GetEntries().size(), 1u);
}
