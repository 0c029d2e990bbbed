// Full-screen movies. None can be opened yet.
#pragma once

namespace FMV {

inline bool Play(const char*, unsigned) { return false; }
inline void Stop() {}
inline void Pause() {}
inline bool IsPlaying() { return false; }

}  // namespace FMV
