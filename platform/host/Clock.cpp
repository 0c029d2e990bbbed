#include <algorithm>
#include <atomic>
#include <chrono>
#include <thread>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

using Steady = std::chrono::steady_clock;

constexpr int64_t kFramesPerSecond = 30;
constexpr int64_t kEpoch = 946'684'800;        // 2000-01-01 in the system's seconds
constexpr int64_t kVirtualDate = 315'619'200;  // 2010-01-01
constexpr int64_t kStall = kSecond / 10;       // frames later than this are not caught up
constexpr int64_t kPollPeriod = kSecond / 100;

const std::thread::id s_mainThread = std::this_thread::get_id();
Steady::time_point s_start = Steady::now();
std::atomic<int64_t> s_virtualNow = 0;
int64_t s_startDate = 0;

int s_frame = 0;
int64_t s_origin = 0, s_beats = 0;  // the frame's deadline is so many thirtieths of a second behind the origin
std::function<void()> s_idle;

// Nothing but the main thread moves the virtual clock.
void waitUntil(int64_t time) {
    if (!options().virtualTime) {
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
    s_origin = s_beats = 0;
    s_idle = nullptr;
}

bool onMainThread() { return std::this_thread::get_id() == s_mainThread; }

int64_t now() {
    if (options().virtualTime) return s_virtualNow;
    return std::chrono::duration_cast<std::chrono::nanoseconds>(Steady::now() - s_start).count();
}

int64_t startDate() { return s_startDate; }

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
    ++s_beats;
    const int64_t deadline = s_origin + s_beats * kSecond / kFramesPerSecond;
    const bool paced = fixedRate || options().virtualTime;
    sleep(paced ? deadline - now() : 0);
    if (!paced || now() > deadline + kStall) {
        s_origin = now();
        s_beats = 0;
    }
    if (s_idle) s_idle();

    ++s_frame;
    swingRemotes();
    runScript(s_frame);
    if (s_frame == options().frames) request(Request::Power);
}

void setIdleFunction(std::function<void()> function) { s_idle = std::move(function); }

}  // namespace host
