// Debug lines, sorted into channels that can be switched on and off one by one.
//
//     DBG_SECTION(DCS_AI, "%s has no target", name);   // with the prefix "[AI] "
//
// Any thread may write. In game_final nothing is written.
#pragma once

#include "game/System/Core/Build.h"
#include "game/System/Core/DebugText.h"

// The sections of the program.
enum : unsigned {
    DCS_RW = 0x2,
    DCS_GFX = 0x4,
    DCS_GUI = 0x8,
    DCS_MEMORY = 0x10,
    DCS_SOUND = 0x20,
    DCS_SYSTEM = 0x40,
    DCS_PLAYER = 0x80,
    DCS_COMBAT = 0x100,
    DCS_AI = 0x200,
    DCS_IO = 0x400,
    DCS_COLLISION = 0x800,
    DCS_FMV = 0x1000,
    DCS_CAMERA = 0x2000,
    DCS_PHYSICS = 0x4000,
    DCS_ANIMATION = 0x8000,
    DCS_ZONE = 0x10000,
    DCS_RESOURCE = 0x20000,
    DCS_WARNING = 0x40000,
    DCS_KESK = 0x80000,
};

// Choose the channels of this thread's next line: group 0 holds those of single developers, 1 the sections.
void __setDbgChannels(int group, unsigned mask);
void __setDbgFilenameAndLine(const char* file, int line);
// Writes one line when one of the chosen channels is on.
void __writeDbgMessage(const char* format, ...) __attribute__((format(printf, 1, 2)));

// 0: off, 2: on, also on the screen, any other: on. Here set 0 holds the sections, 1 those of single developers.
void __setDbgChannelMode(int set, unsigned mask, int mode);

#define DBG_CHANNELS(group, mask, ...)                   \
    do {                                                 \
        if constexpr (kDeveloper) {                      \
            __setDbgChannels(group, mask);               \
            __setDbgFilenameAndLine(__FILE__, __LINE__); \
            __writeDbgMessage(__VA_ARGS__);              \
        }                                                \
    } while (false)
#define DBG_SECTION(mask, ...) DBG_CHANNELS(1, mask, __VA_ARGS__)

namespace RWS {

// The developers' output as a stream; each line is written once it ends: `RWS::cdbg << "loaded " << count << '\n'`.
struct CDebugOutput {
    static void Write(const std::string& text);
    template <class T>
    const CDebugOutput& operator<<(const T& value) const {
        if constexpr (kDeveloper) {
            DebugText text;
            text << value;
            Write(text.GetText());
        }
        return *this;
    }
};
inline constexpr CDebugOutput cdbg;

// Shows lines of channels in mode 2 on the screen. Null removes it.
void SetDbgScreenHook(void (*hook)(const char* text));

}  // namespace RWS
