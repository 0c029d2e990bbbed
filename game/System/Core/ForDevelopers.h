// How everybody can call a developers' tool that game_final doesn't hold.
//
//     FOR_DEVELOPERS(bool, IsOpen(const char* name));
//
// declares the function; in game_final it is an empty one instead that answers 0, so that neither its name nor the
// texts handed to it are left. Its source lies in a folder with "Debug" in its name, which game_final isn't given
// (CMakeLists.txt). All other calls into such folders stand under `if constexpr (kDeveloper)`, or they don't link.
#pragma once

#if GAME_CONFIGURATION == 2
#define FOR_DEVELOPERS(Result, ...) \
    [[gnu::always_inline]] inline Result __VA_ARGS__ { return static_cast<Result>(0); }
#else
#define FOR_DEVELOPERS(Result, ...) Result __VA_ARGS__
#endif
