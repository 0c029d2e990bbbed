// Full-screen movies. None can be opened yet.
#pragma once

namespace FMV {

inline bool Play(const char*, unsigned) { return false; }
inline void Stop() {}
inline bool IsPlaying() { return false; }

}  // namespace FMV
