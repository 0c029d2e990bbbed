// Lines of text on a background that is just large enough for them. All sizes are in pixels.
#pragma once

#include <string>
#include <vector>

#include "game/System/Core/DebugUtils/DebugLib.h"

namespace AI {

class TextBox {
public:
    struct Entry {
        std::string text;
        DebugLib::Col col;
        float size;
    };

    TextBox(float borderSize, DebugLib::Col background) : m_borderSize(borderSize), m_bgCol(background) {}
    void Add(const char* text, DebugLib::Col colour, float size) { m_entries.push_back({text, colour, size}); }
    void Render(RwV2d corner, float strength) const;  // for one picture; strength from 0 to 1

private:
    float m_borderSize;
    DebugLib::Col m_bgCol;
    std::vector<Entry> m_entries;
};

}  // namespace AI
