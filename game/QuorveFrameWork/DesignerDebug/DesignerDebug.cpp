/*
 * Keeps the latest formatted lines in a fixed array and, if asked to, also sends each one to the
 * debug stream as it is written. Write takes its slot from GetEntry, and Render draws what
 * GetEntries yields, a line at a time down the screen. A reset asked for through bReset waits
 * until Render has drawn.
 */
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"

#include <algorithm>
#include <cstdio>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Core/DebugChannels.h"

namespace DesignerDebug {

namespace {

constexpr size_t kMostEntries = 15;
constexpr RwV2d StartPos{32, 48};
constexpr float FontSize = 10, kLineHeight = 1.5f * FontSize;
// Light tints; black couldn't be read at all.
constexpr RwRGBA ColorTable[] = {
    {255, 255, 255, 255}, {255, 127, 127, 255}, {127, 255, 127, 255}, {255, 255, 127, 255},
    {127, 127, 255, 255}, {255, 127, 255, 255}, {127, 255, 255, 255}, {255, 255, 255, 255},
};
constexpr const char* AnsiColorTable[] = {"\33[30m", "\33[31m", "\33[32m", "\33[33m",
                                          "\33[34m", "\33[35m", "\33[36m", "\33[37m"};

sEntry sMsgList[kMostEntries];
size_t sListSize = 0;

sEntry& GetEntry(eColor colour) {
    // With all 15 slots in use, entries 1 to 14 move to 0 to 13 and the count drops to 14, so the
    // new line gets slot 14 and the oldest is lost.
    if (sListSize == kMostEntries) std::copy(sMsgList + 1, sMsgList + sListSize--, sMsgList);
    sEntry& entry = sMsgList[sListSize++];
    entry.mColor = colour;
    return entry;
}

}  // namespace

void Write(eColor colour, const char* format, va_list arguments) {
    sEntry& entry = GetEntry(colour);
    // A longer text is cut to 1023 characters and its terminator.
    std::vsnprintf(entry.mMsg, sizeof entry.mMsg, format, arguments);
    if (g_logToOutputWindow) RWS::cdbg << AnsiColorTable[colour] << entry.mMsg << AnsiColorTable[Black] << '\n';
}

void Render() {
    if constexpr (!kDebug) return;
    if (const Font::CFont* font = bEnable ? Font::FindFont(nullptr) : nullptr) {
        RwV2d position = StartPos;
        for (const sEntry& entry : GetEntries()) {
            font->Print(entry.mMsg, &position, FontSize, &ColorTable[entry.mColor]);
            position.y += kLineHeight;
        }
    }
    if (bReset) Reset();
}

void Reset() {
    sListSize = 0;
    Output(White, "Designer Debug");
    bReset = false;
}

std::span<const sEntry> GetEntries() { return {sMsgList, sListSize}; }

}  // namespace DesignerDebug
