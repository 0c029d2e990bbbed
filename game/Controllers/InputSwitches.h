// Whether the players' controls count now, and whether a lost remote is reported.
#pragma once

namespace InputDevices {

inline bool bInputEnabled = true;
inline bool g_padDisconnectEnabled = true;

inline void EnableInput(bool enable) { bInputEnabled = enable; }
inline bool IsEnabled() { return bInputEnabled; }

inline void EnablePadDisconnect(bool enable) { g_padDisconnectEnabled = enable; }
inline bool IsPadDisconnectEnabled() { return g_padDisconnectEnabled; }

}  // namespace InputDevices
