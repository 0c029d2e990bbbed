// The operating system as the game calls it: time, waiting, semaphores, and the ways to end.
//
// Any thread may ask for the time, sleep and use semaphores. On the main thread OSSleepTicks also delivers the
// callbacks of disc, saved files and remotes: the loops that wait for one of them rely on it. All else belongs to the
// main thread.
#pragma once

#include <atomic>
#include <cstdint>

using OSTime = int64_t;  // ticks since 2000-01-01 UTC
inline constexpr OSTime kOSTicksPerSecond = 60'000'000;

OSTime OSGetTime();
void OSSleepTicks(OSTime ticks);

// A counting semaphore. OSInitSemaphore also drops signals that nobody has waited for yet.
struct OSSemaphore {
    std::atomic<int32_t> count{0};
};
void OSInitSemaphore(OSSemaphore* semaphore, int32_t count);
void OSWaitSemaphore(OSSemaphore* semaphore);
void OSSignalSemaphore(OSSemaphore* semaphore);

// Who is calling: never null, and another one for each thread.
const void* OSGetCurrentThread();

// Called once a frame on the main thread and has to return. The stack is not used; a null function removes it.
void OSSetIdleFunction(void (*function)(void* parameter), void* parameter, void* stackTop, uint32_t stackSize);

// The fatal-error screen, with text in the 8-bit Western character set (ISO 8859-1).
[[noreturn]] void OSFatal(uint32_t textColour, uint32_t backgroundColour, const char* text);
// Stops the program in every configuration.
[[noreturn]] void OSPanic(const char* file, int line, const char* text);
// Leaves the game: the main loop closes in its own order and the program ends with status 0.
void OSReturnToDataManager();

uint8_t OSf32tou8(float value);  // with saturation

// The graphics layer copies what it is given, so that no cache needs flushing.
inline void DCFlushRange(void*, uint32_t) {}
