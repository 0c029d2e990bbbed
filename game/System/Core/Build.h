// Which of the three programs this is. Code asks with `if constexpr`, so that every line is compiled in each of them.
//
//   game_debug    kDebug      fatal assertions, developer tools
//   game_release              reporting assertions, developer tools
//   game_final                neither
#pragma once

inline constexpr bool kDebug = GAME_CONFIGURATION == 0;
inline constexpr bool kDeveloper = GAME_CONFIGURATION != 2;
