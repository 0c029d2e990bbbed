/*
 * Checks the host's clock, its callbacks, frames, watchdog and requests. With virtual time,
 * sleeping moves the clock forward at once, so the tests can expect exact times; with real time
 * they only set lower bounds or wait for something to happen. Alarms, posts and requests are
 * delivered while the program sleeps or calls RunCallbacks, not at the moment they arise. A test
 * has to pair host::start with host::stop, except where a child process ends by itself.
 */
#include <gtest/gtest.h>
#include <signal.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <thread>

#include "platform/host/host.h"

namespace {

constexpr int64_t kMillisecond = 1'000'000, kSecond = 1000 * kMillisecond;

host::Options quiet(bool virtualTime) {
    host::Options options;
    options.nand = testing::TempDir();
    options.virtualTime = virtualTime;
    options.draw = false;
    return options;
}

class VirtualClock : public testing::Test {
protected:
    VirtualClock() { host::start(quiet(true)); }
    ~VirtualClock() override { host::stop(); }

    std::string m_heard;
};

// Mixes two alarms, a post and a post made by a callback, and notes the millisecond at which each
// is heard.
TEST_F(VirtualClock, DeliversAlarmsAndPostsInTheOrderOfTheirTimes) {
    const auto hear = [&](const std::string& what) {
        return [this, what] { m_heard += what + std::to_string(host::now() / kMillisecond) + " "; };
    };
    host::every(40 * kMillisecond, hear("slow"));
    const int fast = host::every(25 * kMillisecond, hear("fast"));
    host::post([&] {
        hear("post")();
        host::post(hear("later"));
    });
    host::sleep(60 * kMillisecond);
    host::cancel(fast);
    host::sleep(30 * kMillisecond);
    // The post made inside a callback has to wait for a later round, at 10 ms. The fast alarm is
    // heard at 25 and 50 ms and would be due again at 75, but it is cancelled at 60, which leaves
    // the slow one at 80.
    EXPECT_EQ(m_heard, "post0 later10 fast25 slow40 fast50 slow80 ");
    EXPECT_EQ(host::now(), 90 * kMillisecond);
}

TEST_F(VirtualClock, ACallbackMaySleepAndHearsNoOther) {
    int alarms = 0;
    host::every(10 * kMillisecond, [&] { ++alarms; });
    host::post([&] {
        host::sleep(100 * kMillisecond);
        // Asking for callbacks from inside one must not start another.
        host::RunCallbacks();
        EXPECT_EQ(alarms, 0);
    });
    // The post's own sleep takes the clock to 100 ms. The alarms due at 10, 20 and so on up to 100
    // ms are made up for once it has returned.
    host::sleep(0);
    host::RunCallbacks();
    EXPECT_EQ(alarms, 10) << "one call for each period that has passed";
}

TEST_F(VirtualClock, FramesKeepTheirDeadlinesWhateverAFrameTakes) {
    int idle = 0;
    host::setIdleFunction([&] { ++idle; });
    for (int i = 0; i < 30; ++i) {
        // Every third frame takes 50 ms, longer than the 33.3 ms it has, and the two after it take
        // none. They catch up, so 30 frames end at exactly one second.
        host::sleep(i % 3 ? 0 : 50 * kMillisecond);
        // Neither value of the argument may change the timing or keep the idle function from
        // running.
        host::nextFrame(i % 2);
    }
    EXPECT_EQ(host::now(), kSecond);
    EXPECT_EQ(host::frame(), 30);
    EXPECT_EQ(idle, 30);

    // This is far more than can be caught up. The next frame ends at once, at 11 s, and the one
    // after it takes a full thirtieth again.
    host::sleep(10 * kSecond);
    host::nextFrame(true);
    host::nextFrame(true);
    EXPECT_EQ(host::now(), 11 * kSecond + kSecond / 30) << "after a stall the frames begin anew, none is made up for";
}

TEST(Clock, FramesTakeAThirtiethOfASecondEach) {
    host::start(quiet(false));
    for (int i = 0; i < 6; ++i) host::nextFrame(true);
    // Six frames of a thirtieth make a fifth of a second. A real clock may run later than that, so
    // there is no upper bound.
    EXPECT_GE(host::now(), kSecond / 5);
    host::stop();
}

TEST(Clock, AnotherThreadsPostEndsTheWait) {
    host::start(quiet(false));
    // A plain bool is enough only if the callback runs on this thread, inside sleep, and not on
    // the one that posts.
    bool delivered = false;
    std::thread other([&] { host::post([&] { delivered = true; }); });
    while (!delivered) host::sleep(kMillisecond);
    other.join();
    host::stop();
}

TEST(Clock, TheWatchdogFiresOnceForEachStall) {
    // Atomic because the watchdog fires while this thread is busy waiting; static so that the
    // lambdas need no capture.
    static std::atomic<int> fired = 0;
    host::start(quiet(false));
    // The long wait is armed first, so that the short one in the loop has to replace it to fire in
    // time.
    host::watchdog(3600 * kSecond, [] { fired = 100; });
    for (int stall = 1; stall <= 2; ++stall) {
        host::watchdog(5 * kMillisecond, [] { ++fired; });
        while (fired < stall) std::this_thread::yield();
        // Four times the limit, long enough for a second firing of the same stall to show.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        EXPECT_EQ(fired, stall);
    }
    host::stop();
}

TEST(Requests, ComeFromTheLastFrameAndFromSignals) {
    static std::string heard;
    host::Options options = quiet(true);
    options.frames = 2;
    host::start(options);
    host::nextFrame(true);
    host::RunCallbacks();
    host::nextFrame(true);
    // The second of the two frames allowed has asked for Power before anyone listens. The request
    // is kept, and it is delivered by RunCallbacks, not by setting the function.
    host::onRequest([](host::Request request) { heard += request == host::Request::Power ? "power " : "reset "; });
    EXPECT_EQ(heard, "");
    host::RunCallbacks();
    host::request(host::Request::Reset);
    host::RunCallbacks();
    // A request is heard once, so this call adds nothing.
    host::RunCallbacks();
    EXPECT_EQ(heard, "power reset ");
    host::stop();
}

TEST(RequestsDeathTest, ASecondSignalEndsTheProgramAtOnce) {
    char name[] = "game", draw[] = "--no-draw", time[] = "--virtual-time";
    char* arguments[] = {name, draw, time, nullptr};
    // EXPECT_EXIT runs this in a child process. One signal becomes a request, whose function exits
    // with 7; a second one kills the child inside the loop, before that function is even set.
    const auto run = [&](int signals) {
        host::start(3, arguments);
        for (int i = 0; i < signals; ++i) raise(SIGINT);
        host::onRequest([](host::Request) { std::_Exit(7); });
        host::RunCallbacks();
    };
    EXPECT_EXIT(run(1), testing::ExitedWithCode(7), "");
    EXPECT_EXIT(run(2), testing::KilledBySignal(SIGINT), "");
}

TEST(RequestsDeathTest, RestartRunsTheProgramAnew) {
    setenv("GTEST_FILTER", "None.*", 1);  // this program, having nothing to do, ends well
    char name[] = "game", draw[] = "--no-draw";
    char* arguments[] = {name, draw, nullptr};
    // The child inherits the filter set above, which matches no test, so the 0 is the exit code of
    // the program's second run.
    EXPECT_EXIT((host::start(2, arguments), host::restart()), testing::ExitedWithCode(0), "");
}

}  // namespace
