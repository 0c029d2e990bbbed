/*
 * Draws a text in a box and works out its scroll offset. CalcScrollOffset only resets the state
 * and leaves a request; the next Draw measures the text, when font and box are at hand. The font
 * code reports through mScrollFinished that the end was reached, and IncrementScrollOffset
 * consumes that report. A ticker instead moves its horizontal offset in each Draw.
 */
#include "game/UI/Plova/Controls/TextBlock.h"

#include <utility>

#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

void TextBlock::LoadProps(const XAMLElement& xml) {
    Rectangle::LoadProps(xml);
    (IsMarkupExtension(xml, "Text") ? SerialiseTextBinding : SerialiseLocalisedText)(xml, "Text", m_pText);
    // A size of 16 becomes 12; without the attribute the default stays unscaled.
    if (SerialiseFloat(xml, "FontSize", m_fontSize)) m_fontSize *= 72.0f / 96;  // points from pixels
    SerialiseFont(xml, "FontFamily", m_pFont);
    SerialiseFontAlignment(xml, "TextAlignment", m_justifyHz);
    SerialiseFontAlignment(xml, "VerticalAlignment", m_justifyVt);
    // Read after the base class, so Foreground wins over Fill and Tint.
    SerialiseRGBA(xml, "Foreground", m_otherColour);
    SerialiseBool(xml, "AllowTickerTape", mbScrollIfTooLong);
}

void TextBlock::SetText(const char16_t* text) {
    if (!text) {
        m_pUserText.reset();
    } else if (m_pUserText != text) {
        m_pUserText = text;
    }
}

void TextBlock::CalcScrollOffset() {
    mScrollOffset = {0, 0};
    mScrollFinished = false;  // that was the former text
    bScrollOffsetCalcPending = m_justifyVt == Font::eJustifyVtCenter;
}

bool TextBlock::IncrementScrollOffset(float dx, float dy) {
    // Reading the flag clears it, so one report refuses one step; the call after it scrolls again
    // unless a Draw has set the flag anew.
    if (std::exchange(mScrollFinished, false)) return false;
    mScrollOffset = {mScrollOffset.x + dx, mScrollOffset.y + dy};
    return true;
}

void TextBlock::Draw(float opacity, PackedMatrix matrix, Window* window) {
    const Font::CFont* font = GetFont();
    if (!BeginDraw(opacity, matrix, window) || !font) return;
    const char16_t* text = GetText() ? GetText() : u"NONE";
    if (std::exchange(bScrollOffsetCalcPending, false)) ShowFirstLine(*font, text);
    if (mbScrollIfTooLong) MoveTicker(*font, text);
    Render::DrawText(text, font, m_fontSize, TopLeft, BottomRight, matrix, *GetFillColour(), {m_justifyHz, m_justifyVt},
                     opacity, &mScrollFinished, &mScrollOffset);
}

// A centred text that is too high stands out above as well as below.
void TextBlock::ShowFirstLine(const Font::CFont& font, const char16_t* text) {
    const Font::TransformScope inUnits;
    float height = 0;
    font.CalcExtents(text, m_fontSize, nullptr, &height, BottomRight.x - TopLeft.x);
    const float room = BottomRight.y - TopLeft.y;
    // A height of 100 in a room of 60 stands out by 20 at either end, so the offset becomes 20.
    if (height > room) mScrollOffset.y = (height - room) / 2;
}

void TextBlock::MoveTicker(const Font::CFont& font, const char16_t* text) {
    constexpr float kStep = 4;         // units a picture
    constexpr float kOffZero = 0.01f;  // at 0 the font would take it for a text at rest, and wrap it
    const Font::TransformScope inUnits;
    const float room = BottomRight.x - TopLeft.x;
    float width = font.GetStringWidth(text, m_fontSize);
    float& x = mScrollOffset.x;
    if (width <= room) {
        x = 0;
        return;
    }
    const bool isCentred = m_justifyHz == Font::eJustifyCentre;  // the font moves its middle, which has farther to go
    // Width 300 in room 200: centred, the offset restarts at 250 once it is below -250; otherwise
    // it restarts at 200 once below -300.
    if (isCentred) width = (width + room) / 2;
    x = x < -width ? (isCentred ? width : room) : x - kStep;
    if (x == 0) x = kOffZero;
}

}  // namespace Plova
