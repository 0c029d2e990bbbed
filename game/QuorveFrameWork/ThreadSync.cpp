/*
 * Recognises the main thread by comparing with the one noted at start-up, and sleeps in system
 * ticks.
 */
#include "game/QuorveFrameWork/ThreadSync.h"

namespace {

const void* const mainThread = OSGetCurrentThread();  // static initialisation runs on it

}

bool ThreadSync::IsMainThread() { return OSGetCurrentThread() == mainThread; }

void ThreadSync::Sleep(uint32_t milliseconds) { OSSleepTicks(kOSTicksPerSecond / 1000 * milliseconds); }
