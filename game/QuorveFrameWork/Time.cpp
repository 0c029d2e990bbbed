/*
 * Turns the host's nanoseconds into milliseconds, keeping the low 32 bits.
 */
#include "game/QuorveFrameWork/Time.h"

#include "platform/host/host.h"

uint32_t RWS::Time::GetTime() { return static_cast<uint32_t>(host::now() / 1'000'000); }
