/*
 * Passes free functions on to the one CFMVPlayer that Init makes and Uninit deletes, and gives the
 * backend its memory. Without a player the playback calls assert and change nothing.
 */
#include "game/FMV/FMV.h"

#include <cstdint>
#include <utility>

#include "game/FMV/CFMVPlayer.h"
#include "game/FMV/MpegPlayer.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "platform/rw/core/RwEngine.h"

namespace FMV {

void Init() {
    RWS_ASSERT(!sInst, "Tried to initialise fmv player twice.");
    if (!sInst) sInst = new CFMVPlayer;
}

void Uninit() { delete std::exchange(sInst, nullptr); }

bool Play(const char* name, unsigned flags) { return CFMVPlayer::GetInstance() && sInst->Play(name, flags); }

void Stop() {
    if (CFMVPlayer::GetInstance()) sInst->Stop();
}

void Pause() {
    if (CFMVPlayer::GetInstance()) sInst->SetPaused(true);
}

void Resume() {
    if (CFMVPlayer::GetInstance()) sInst->SetPaused(false);
}

bool IsPlaying() { return CFMVPlayer::GetInstance() && sInst->IsPlaying(); }

// True also when nothing plays: the backend is asked only while a stream is open.
bool IsReady() { return !IsPlaying() || MpegPlayer::IsReady(); }

void SetOverrideFMVDisableAudio(bool keepSound) {
    if (CFMVPlayer::GetInstance()) sInst->SetOverrideDisableAudio(keepSound);
}

void* MemAlloc(size_t size) { return RwMalloc(size, rwMEMHINTDUR_GLOBAL); }

void MemFree(void* block) { RwFree(block); }

// The alignment must be a power of two. With 16 and a raw block at 0x1003, the sum 0x1012 is
// masked down to 0x1010; the 16 extra bytes make up for that shift.
void MemAlign(size_t alignment, size_t size, void** aligned, void** raw) {
    *raw = MemAlloc(size + alignment);
    *aligned = reinterpret_cast<void*>((reinterpret_cast<uintptr_t>(*raw) + alignment - 1) & ~(alignment - 1));
}

void MemoryInvalidCB() {
    DBG_SECTION(DCS_FMV, "Volatile Memory Freed");
    RegisterRestart();
}

}  // namespace FMV
