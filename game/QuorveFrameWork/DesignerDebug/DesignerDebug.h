// The level designers' log: who heard and who sent what. It shows why a gate stays shut.
//
// The newest lines stand on the screen, or go to the console, when the debug menu's "Designer Debug" says so. Only
// game_debug has it; in the other programs a call leaves nothing behind.
#pragma once

#include <cstdarg>
#include <span>

#include "game/System/Core/Build.h"

namespace DesignerDebug {

// By custom green is a message that was heard, blue one that was sent, red a value that changed.
enum eColor { Black, Red, Green, Yellow, Blue, Pink, Cyan, White };

struct sEntry {
    eColor mColor;
    char mMsg[1024];
};

inline bool bEnable = false, bReset = false, g_logToOutputWindow = false;

void Init();  // adds the switches to the debug menu, which draws and clears the log from then on
void Render();
void Reset();
std::span<const sEntry> GetEntries();  // the oldest first

void Write(eColor colour, const char* format, va_list arguments);

__attribute__((format(printf, 2, 3))) inline void Output(eColor colour, const char* format, ...) {
    if constexpr (kDebug) {
        va_list arguments;
        va_start(arguments, format);
        Write(colour, format, arguments);
        va_end(arguments);
    }
}

__attribute__((format(printf, 1, 2))) inline void Message(const char* format, ...) {
    if constexpr (kDebug) {
        va_list arguments;
        va_start(arguments, format);
        Write(Black, format, arguments);
        va_end(arguments);
    }
}

}  // namespace DesignerDebug
