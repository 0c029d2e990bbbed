// The backend of FMV.h, which is empty on this machine.
#pragma once

#include <cstddef>

namespace MpegPlayer {

enum Progress { kGoesOn = 0, kOver = 2 };

inline void* Open(const char* /*path*/, unsigned /*flags*/) { return nullptr; }
inline void Close(void* /*stream*/) {}
inline Progress Update(bool) { return kOver; }
inline void Restart() {}
inline void Suspend(bool) {}
inline bool IsReady() { return true; }
inline void* MpegAlloc(size_t) { return nullptr; }
inline void* MpegIopAlloc(size_t) { return nullptr; }
inline void MpegFree(void*) {}
inline void MpegIopFree(void*) {}

}  // namespace MpegPlayer
