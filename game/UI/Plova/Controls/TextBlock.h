// A text in a box: one of the string table, or one that the game sets. What is too long can roll up or run sideways.
#pragma once

#include <optional>
#include <string>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/UI/Plova/Controls/Rectangle.h"

namespace Plova {

class TextBlock : public Rectangle {
public:
    void LoadProps(const XAMLElement& xml) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;
    TextBlock* GetAsTextBlock() override { return this; }

    const char16_t* GetText() const { return m_pUserText ? m_pUserText->c_str() : m_pText; }
    void SetText(const char16_t* text);  // it is copied; null brings back that of the file
    const Font::CFont* GetFont() const { return m_pFont ? m_pFont : Font::FindFont(nullptr); }
    float GetFontSize() const { return m_fontSize; }  // the height of a line
    bool IsTicker() const { return mbScrollIfTooLong; }

    void CalcScrollOffset();                         // back to its first line
    bool IncrementScrollOffset(float dx, float dy);  // false when its last line has been seen

    RwV2d mScrollOffset{0, 0};
    float mScrollSpeed = 0;  // only kept for the game

private:
    void ShowFirstLine(const Font::CFont& font, const char16_t* text);
    void MoveTicker(const Font::CFont& font, const char16_t* text);

    std::optional<std::u16string> m_pUserText;
    const char16_t* m_pText = nullptr;
    float m_fontSize = 10;
    const Font::CFont* m_pFont = nullptr;
    Font::eJustify m_justifyHz = Font::eJustifyLeft;
    Font::eJustifyVertical m_justifyVt = Font::eJustifyVtTop;
    bool mScrollFinished = false;
    bool bScrollOffsetCalcPending = false;
    bool mbScrollIfTooLong = false;
};

}  // namespace Plova
