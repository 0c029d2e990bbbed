// Whether the players' controls count now.
#pragma once

namespace InputDevices {

inline bool bInputEnabled = true;

inline void EnableInput(bool enable) { bInputEnabled = enable; }
inline bool IsEnabled() { return bInputEnabled; }

}  // namespace InputDevices
