#include "game/System/ResourceDebug/ResourceItem.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Types/VideoMode.h"

namespace ResourceDebug {

const char* ID2String(std::span<const sTransTable> table, int id) {
    const auto row = std::ranges::find(table, id, &sTransTable::mID);
    return row == table.end() ? nullptr : row->mName;
}

RWS::DebugMenu::CEntry* AddFolder(const char* name) { return RWS::DebugMenu::Add(name, RWS::DebugMenu::Add("Debug")); }

std::string GetLabel(int serialNumber) {
    char label[16];
    std::snprintf(label, sizeof label, "[%04d]", serialNumber);
    return label;
}

void Caption::Add(const char* format, ...) {
    constexpr float kLeft = 20, kRight = 600, kSize = 12;
    constexpr int kAboveBottom = 30, kLineHeight = 20;
    constexpr RwRGBA kWhite{255, 255, 255, 255};
    const Font::CFont* font = Font::FindFont(nullptr);
    if (!font) return;
    char text[128];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    const auto top = static_cast<float>(gREVCurrentEFBHeight - kAboveBottom - kLineHeight * m_lines++);
    const Font::BBox box{kLeft, top, kRight - kLeft, kLineHeight};
    font->Print(text, &box, kSize, &kWhite);
}

void Caption::AddQuoted(const char* what, const char* value) {
    if (value) Add("%s \"%s\"", what, value);
}

}  // namespace ResourceDebug
