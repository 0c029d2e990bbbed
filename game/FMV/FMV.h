// The older way to play a full-screen movie. Its backend has nothing to open on this machine, so Play always fails;
// game/UI/MoviePlayer is what plays the disc's films. Between Init and Uninit; main thread only.
#pragma once

#include <cstddef>

namespace FMV {

enum TransistionType : unsigned {
    TransistionType_SyncFade,
    TransistionType_NormalFade,
    TransistionType_None,
    TransistionType_Mirror,
    TransistionType_LoadingScreen,
    TransistionType_Mask = 0xFF,
    TransistionType_Flag_NoASync = 0x200,
};

void Init();
void Uninit();

bool Play(const char* name, unsigned flags);  // whether it began; then "Ended" follows
void Stop();
void Pause();
void Resume();
bool IsPlaying();
bool IsReady();
void SetOverrideFMVDisableAudio(bool keepSound);
inline void SetVolume(float) {}
inline void RegisterRestart() {}

// For the backend.
void* MemAlloc(size_t size);
void MemFree(void* block);
void MemAlign(size_t alignment, size_t size, void** aligned, void** raw);  // it is the raw one that is freed
void MemoryInvalidCB();

}  // namespace FMV
