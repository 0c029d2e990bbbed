/*
 * Captures what the debug layer would show on screen and compares it with the expected text. The
 * hooks are plain functions without user data, so the text gathers in a static string that each
 * test starts empty; the destructor takes the hooks out again, as they would outlive the test.
 * File output is checked through the size of what lands on disk.
 */
#include "game/System/Core/Debug.h"

#include <algorithm>

#include "game/System/Core/DebugChannels.h"
#include "game/System/Core/HostIO.h"
#include "tests/Machine.h"

class DebugOutput : public Machine {
protected:
    static inline std::string s_shown;
    static void Show(const char* text) { s_shown += std::string(text) + "|"; }
    DebugOutput() { s_shown.clear(); }
    ~DebugOutput() override {
        RWS::SetOnscreenAssertHook(nullptr);
        RWS::SetDbgScreenHook(nullptr);
    }
};

// Once for as long as it fails, and anew when it fails again.
TEST_F(DebugOutput, AssertionsReportOnce) {
    RWS::SetOnscreenAssertHook(Show);
    for (const bool holds : {true, false, false, true, false}) RWS_ASSERT(holds, "number " << 7);
    // The report names the line of the assertion, so that must stay directly above this one. Of
    // the five values the second and the fifth start a failure, hence two reports.
    const std::string one = "ASSERT: DebugOutputTest.cpp(" + std::to_string(__LINE__ - 1) + "): number 7|";
    EXPECT_EQ(s_shown, one + one);

    s_shown.clear();
    RWS::SetOnscreenAssertHook([](const char* text) {
        Show(text);
        // Fails while another report is being shown; it must be dropped, or the hook would be
        // entered again from within itself.
        RWS_ASSERT(false, "while it is shown");
    });
    RWS_ASSERT(s_shown == "", "fine");
    RWS_ASSERT(s_shown != "", "wrong");
    EXPECT_EQ(std::ranges::count(s_shown, '|'), 1);
}

TEST_F(DebugOutput, ChannelsAreSwitched) {
    RWS::SetDbgScreenHook(Show);
    const auto write = [] {
        __setDbgChannels(1, DCS_AI);
        __setDbgFilenameAndLine(nullptr, 0);
        __writeDbgMessage("%s\n", "line");
    };
    __setDbgChannelMode(0, DCS_AI | DCS_GFX, 2);
    write();
    __setDbgChannelMode(1, DCS_AI, 0);  // a developer's channel of the same bit
    write();
    __setDbgChannelMode(0, DCS_AI, 0);
    write();
    // Mode 5 doesn't bring the channel back after 0 has silenced it, so the two expected lines are
    // those of the first two writes.
    __setDbgChannelMode(0, DCS_AI, 5);
    write();
    EXPECT_EQ(s_shown, "[AI] line|[AI] line|");
}

TEST_F(DebugOutput, FilesStayInTheirFolder) {
    RWS::Utils::DebugIO::HostIO file;
    // Climbing up, an absolute path, the bare parent, an empty name and a backslash are all
    // refused.
    for (const char* name : {"host0:../Save001", "host0:/tmp/x", "host0:..", "", "a\\b"}) EXPECT_FALSE(file.Open(name));
    ASSERT_TRUE(file.Open("host0:Data.txt"));
    file.Write("text", 4);
    file.Close();
    EXPECT_EQ(std::filesystem::file_size(nandPath("Debug/Data.txt")), 4u);
}
