#include "game/System/Core/DebugChannels.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <string>

#include "game/QuorveFrameWork/ThreadSync.h"
#include "game/System/Core/Debug.h"
#include "platform/host/host.h"

namespace {

enum Group { kDevelopers, kSections, kGroupCount };

struct Modes {
    std::atomic<unsigned> output, onScreen;
};
// Who plays game_release wants a quiet terminal; its developers switch on what they need.
Modes modes[kGroupCount] = {{{0}, {0}}, {{kDebug ? ~0u : 0}, {0}}};
void (*screenHook)(const char* text) = nullptr;  // main thread only

// What the next line belongs to.
struct Selection {
    int group = kSections;
    unsigned mask = DCS_SYSTEM;
    const char* file = nullptr;
    int line = 0;
};
thread_local Selection selection;

std::string Prefix(const Selection& chosen) {
    static constexpr const char* kNames[] = {"RW",        "GFX",  "GUI",      "MEMORY",    "SOUND", "SYSTEM", "PLAYER",
                                             "COMBAT",    "AI",   "IO",       "COLLISION", "FMV",   "CAMERA", "PHYSICS",
                                             "ANIMATION", "ZONE", "RESOURCE", "WARNING",   "KESK"};
    std::string prefix;
    for (size_t i = 0; i < std::size(kNames) && chosen.group == kSections; ++i) {
        if (chosen.mask >> (i + 1) & 1) {
            prefix = "[" + std::string(kNames[i]) + "] ";
            break;
        }
    }
    return chosen.file ? prefix + RWS::FormatPlace(chosen.file, chosen.line) : prefix;
}

}  // namespace

void __setDbgChannels(int group, unsigned mask) {
    selection.group = group == 1 ? kSections : kDevelopers;
    selection.mask = mask;
}

void __setDbgFilenameAndLine(const char* file, int line) {
    selection.file = file;
    selection.line = line;
}

void __writeDbgMessage(const char* format, ...) {
    if constexpr (!kDeveloper) return;
    const Modes& mode = modes[selection.group];
    if (!(mode.output & selection.mask)) return;

    char text[1024];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    std::string line = Prefix(selection) + text;
    while (!line.empty() && line.back() == '\n') line.pop_back();
    host::log(line);
    if (screenHook && mode.onScreen & selection.mask && ThreadSync::IsMainThread()) screenHook(line.c_str());
}

void __setDbgChannelMode(int set, unsigned mask, int mode) {
    Modes& modes = ::modes[set == 0 ? kSections : kDevelopers];
    modes.output &= ~mask;
    modes.onScreen &= ~mask;
    if (mode) modes.output |= mask;
    if (mode == 2) modes.onScreen |= mask;
}

void RWS::CDebugOutput::Write(const std::string& text) {
    thread_local std::string line;
    for (const char c : text) {
        if (c != '\n') {
            line += c;
            continue;
        }
        host::log(line);
        line.clear();
    }
}

void RWS::SetDbgScreenHook(void (*hook)(const char* text)) { screenHook = hook; }
