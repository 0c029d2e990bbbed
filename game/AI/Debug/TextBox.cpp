#include "game/AI/Debug/TextBox.h"

#include <algorithm>

#include "game/AI/Debug/Screen.h"
#include "game/QuorveFrameWork/Font/CFont.h"

namespace AI {

void TextBox::Render(RwV2d corner, float strength) const {
    const Font::CFont* font = Font::FindFont("SmallFont");
    if (!font) return;
    const float left = corner.x + m_borderSize;
    float right = left, bottom = corner.y + m_borderSize;
    for (const auto& [text, colour, size] : m_entries) {
        DebugLib::PrintXY(left, bottom, Faded(colour, strength), static_cast<unsigned>(size), "%s", text.c_str());
        right = std::max(right, left + font->GetStringWidth(text.c_str(), size));
        bottom += size;
    }
    FillOnScreen(corner, {right + m_borderSize, bottom + m_borderSize}, Faded(m_bgCol, strength));
}

}  // namespace AI
