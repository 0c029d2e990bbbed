/*
 * Runs host::Pace against a simulated clock, so a minute of play takes no real waiting. Each turn
 * of the loop is one step of the game: it pays for the picture that the turn before decided to
 * draw, asks whether to draw again, and moves the time to the end of the work or to the deadline,
 * whichever is later.
 */
#include "platform/host/Pace.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

constexpr int64_t kMillisecond = 1'000'000, kSecond = 1000 * kMillisecond;

struct Machine {
    const char* name;
    int64_t step, picture;   // what they take; a picture is shown in the frame behind its own
    double speed, pictures;  // of the game, and a second
    bool spread = false;
};

class Paces : public testing::TestWithParam<Machine> {};

TEST_P(Paces, KeepTheGamesSpeedAsLongAsItsStepsAreQuick) {
    const Machine& machine = GetParam();
    host::Pace pace;
    pace.spread = machine.spread;
    int64_t time = 0, steps = 0, pictures = 0;
    for (bool drawn = false; time < 60 * kSecond; ++steps) {
        const int64_t shown = drawn ? machine.picture : 0;
        drawn = pace.takesPicture(shown);
        pictures += drawn;
        time = std::max(time + shown + machine.step, pace.deadline());
        pace.begin(time);
    }
    // 30 steps a second for 60 seconds are 1800 steps, a speed of 1. Steps of 40 ms allow only 25
    // a second, which gives 25/30.
    EXPECT_NEAR(double(steps) / 30 / 60, machine.speed, 0.01);
    EXPECT_NEAR(double(pictures) / 60, machine.pictures, 0.3);
}
// The machines' names become test names, so they can't hold spaces.
INSTANTIATE_TEST_SUITE_P(, Paces,
                         testing::Values(Machine{"Quick", 2 * kMillisecond, 5 * kMillisecond, 1, 30},
                                         Machine{"SpreadPictures", 2 * kMillisecond, 5 * kMillisecond, 1,
                                                 30 * 499 / 500.0, true},
                                         Machine{"Television", 0, kSecond / 24, 1, 24},
                                         Machine{"HiddenWindow", 1 * kMillisecond, 167 * kMillisecond, 1, 5.8},
                                         Machine{"SlowPictures", 2 * kMillisecond, 44 * kMillisecond, 1, 21.2},
                                         Machine{"SlowSteps", 40 * kMillisecond, 0, 25 / 30.0, 14.7}),
                         [](const auto& info) { return info.param.name; });

TEST(Pace, MakesUpForNoStall) {
    host::Pace pace;
    pace.begin(pace.deadline());
    // The next deadline counts from this late beginning, one thirtieth of a second on, so the lost
    // time is not made up by hurried steps.
    pace.begin(10 * kSecond);
    EXPECT_TRUE(pace.takesPicture(0));
    EXPECT_EQ(pace.deadline(), 10 * kSecond + kSecond / 30);
}

}  // namespace
