/*
 * Puts the game's system calls onto the host layer and standard atomics. OSGetTime and
 * OSSleepTicks convert between ticks and nanoseconds by one ratio, in opposite directions. A
 * semaphore is nothing but the caller's atomic counter, so waiting and signalling share no other
 * state.
 */
#include "platform/console/os.h"

#include <string>

#include "platform/host/host.h"

namespace {

// 3 ticks take 50 nanoseconds.
constexpr int64_t kTicks = 3, kNanoseconds = 50;
static_assert(kOSTicksPerSecond * kNanoseconds == 1'000'000'000 * kTicks);

// Code points below 0x100 need two bytes at most: 0xE9 becomes 0xC3 0xA9. The uint8_t matters,
// because a signed char would make accented letters negative and pass them off as ASCII.
std::string utf8(const char* western) {
    std::string text;
    for (; *western; ++western) {
        const uint8_t character = *western;
        if (character < 0x80) {
            text += char(character);
        } else {
            text += char(0xC0 | character >> 6);
            text += char(0x80 | (character & 0x3F));
        }
    }
    return text;
}

}  // namespace

OSTime OSGetTime() { return host::startDate() * kOSTicksPerSecond + host::now() * kTicks / kNanoseconds; }

// Rounds up, so that a sleep is never asked for too short: one tick becomes 52 / 3 = 17 ns,
// whereas 16 ns would still count as 0 ticks.
void OSSleepTicks(OSTime ticks) { host::sleep((ticks * kNanoseconds + kTicks - 1) / kTicks); }

void OSInitSemaphore(OSSemaphore* semaphore, int32_t count) { semaphore->count = count; }

void OSWaitSemaphore(OSSemaphore* semaphore) {
    int32_t count = semaphore->count;
    while (true) {
        if (count <= 0) {
            semaphore->count.wait(count);
            // Another waiter may have taken the signal already, so the count is read and tested
            // again. A failed exchange below refreshes count by itself.
            count = semaphore->count;
        } else if (semaphore->count.compare_exchange_weak(count, count - 1)) {
            return;
        }
    }
}

void OSSignalSemaphore(OSSemaphore* semaphore) {
    ++semaphore->count;
    semaphore->count.notify_one();
}

const void* OSGetCurrentThread() {
    static thread_local char thread;
    return &thread;
}

void OSSetIdleFunction(void (*function)(void*), void* parameter, void*, uint32_t) {
    if (function) {
        host::setIdleFunction([=] { function(parameter); });
    } else {
        host::setIdleFunction(nullptr);
    }
}

void OSFatal(uint32_t, uint32_t, const char* text) { host::fatal(utf8(text)); }

void OSPanic(const char* file, int line, const char* text) {
    host::fatal(std::string(file) + ":" + std::to_string(line) + ": " + text);
}

void OSReturnToDataManager() { host::request(host::Request::Power); }

uint8_t OSf32tou8(float value) {
    // Written as a negation so that NaN gives 0 too; converting it to an integer would be
    // undefined.
    if (!(value > 0)) return 0;
    return value < 255 ? uint8_t(value) : 255;
}
