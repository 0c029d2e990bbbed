/*
 * Tells the time, waits and counts frames, either by the steady clock or by a virtual one that
 * stands still until the main thread waits. Both count nanoseconds from startClock. All waiting of
 * the main thread goes through sleep, which keeps sound and callbacks going meanwhile; nextFrame
 * uses it to reach the deadline of s_pace before it moves the frame counter on.
 */
#include <algorithm>
#include <atomic>
#include <chrono>
#include <thread>
#include <utility>

#include "platform/host/Modules.h"
#include "platform/host/Pace.h"
#include "platform/host/host.h"

namespace host {
namespace {

using Steady = std::chrono::steady_clock;

constexpr int64_t kEpoch = 946'684'800;        // 2000-01-01 in the system's seconds
// Counted from kEpoch: ten years with three leap days are 3653 days of 86400 seconds.
constexpr int64_t kVirtualDate = 315'619'200;  // 2010-01-01
constexpr int64_t kPollPeriod = kSecond / 100;

// Set while the program's globals are initialised, which happens on the main thread.
const std::thread::id s_mainThread = std::this_thread::get_id();
Steady::time_point s_start = Steady::now();
std::atomic<int64_t> s_virtualNow = 0;
int64_t s_startDate = 0;

int s_frame = 0;
Pace s_pace;
bool s_hasPicture = false;  // the frame
bool s_pictureIsLeftOut = false;
std::function<void()> s_idle;

// Nothing but the main thread moves the virtual clock.
void waitUntil(int64_t time) {
    if (!options().virtualTime) {
        // This may return early because of a post, so sleep looks at the time again after each
        // wait.
        waitForPost(time - now());
    } else if (time > s_virtualNow) {
        s_virtualNow = time;
    }
}

}  // namespace

void startClock() {
    s_start = Steady::now();
    s_virtualNow = 0;
    const auto date = std::chrono::system_clock::now().time_since_epoch();
    s_startDate =
        options().virtualTime ? kVirtualDate : std::chrono::duration_cast<std::chrono::seconds>(date).count() - kEpoch;
    s_frame = 0;
    s_pace = {};
    s_hasPicture = s_pictureIsLeftOut = false;
    s_idle = nullptr;
}

bool onMainThread() { return std::this_thread::get_id() == s_mainThread; }

int64_t now() {
    if (options().virtualTime) return s_virtualNow;
    return std::chrono::duration_cast<std::chrono::nanoseconds>(Steady::now() - s_start).count();
}

int64_t startDate() { return s_startDate; }

// Other threads sleep in real time, even when the clock is virtual. On the main thread the loop
// runs at least once, so a length of zero or less still delivers callbacks.
void sleep(int64_t nanoseconds) {
    if (!onMainThread()) {
        std::this_thread::sleep_for(std::chrono::nanoseconds(nanoseconds));
        return;
    }
    const int64_t end = now() + nanoseconds;
    while (true) {
        advanceSound();
        RunCallbacks();
        const int64_t time = now();
        if (time >= end) return;
        // Within a callback no other one is delivered, so there is nothing to wake up for.
        waitUntil(deliveringCallbacks() ? end : std::min({end, std::max(nextAlarm(), time), time + kPollPeriod}));
    }
}

int frame() { return s_frame; }

void nextFrame(bool fixedRate) {
    const bool paced = fixedRate || options().virtualTime;
    s_pace.spread = displayIsEven();
    sleep(paced ? s_pace.deadline() - now() : 0);
    paced ? s_pace.begin(now()) : s_pace.restart(now());
    s_hasPicture = false;
    // The idle function runs before the counter moves, so frame() still gives it the old number.
    if (s_idle) s_idle();

    ++s_frame;
    swingRemotes();
    runScript(s_frame);
    if (s_frame == options().frames) request(Request::Power);
}

// Of several pictures in one frame, as while a place is loaded, only the first one is left out.
void nextPicture(int64_t shown) {
    // The tests stand in this order so that takesPicture is asked once a frame at most, and not at
    // all in virtual time.
    s_pictureIsLeftOut = !options().virtualTime && !std::exchange(s_hasPicture, true) && !s_pace.takesPicture(shown);
}

bool pictureIsLeftOut() { return s_pictureIsLeftOut; }

void setIdleFunction(std::function<void()> function) { s_idle = std::move(function); }

}  // namespace host
