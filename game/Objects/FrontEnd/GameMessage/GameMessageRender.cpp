// GameMessage: what is seen of it. Box and arrow are laid out for a screen of 512 pixels, which lies in the middle of
// the picture; the band behind them runs from edge to edge.
#include "game/Objects/FrontEnd/GameMessage/GameMessage.h"
#include "game/System/Core/Debug.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/UICore/Utils.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/materials/RwTexDictionary.h"

namespace HUD {

namespace {

constexpr float kLayoutSize = 512;
constexpr RwRGBA kTextColour{255, 255, 255, 255}, kUnselectedColour{155, 155, 155, 255}, kBandColour{32, 32, 32, 127};

// On a picture 640 wide this is 64.
float GetLayoutLeft() { return (static_cast<float>(gREVCurrentEFBWidth) - kLayoutSize) / 2; }

void RenderBox(const Font::BBox& box, RwRGBA colour, RwTexture* texture) {
    RwIm2DVertex corners[4];
    UI::Utils::InitailiseIM2DBox(corners, box.x, box.y, box.w, box.h, RwIm2DGetNearScreenZ(), 1, colour, 0, 0, 1, 1,
                                 false);
    UI::Utils::SetTextureRaster(texture);
    UI::Utils::RenderIM2DBox(corners, 4);
}

}  // namespace

// The bottom edge is fixed, so more lines make the box grow upwards. Three lines of 14 with a gap
// scalar of 1 give a height of 42 and a top at 374.
void GameMessage::PlaceBox() {
    constexpr float kWidth = 340, kBottom = 416;
    const float height = kTextSize * static_cast<float>(mLineMax) * Font::GetGapScalar();
    mMsgBBox = {GetLayoutLeft() + (kLayoutSize - kWidth) / 2, kBottom - height, kWidth, height};
}

void GameMessage::Render() {
    RWS_ASSERT(mFont, "Font not Set");
    if (!mFont) return;
    // The lines are counted once, as soon as the font's check succeeds. Until then the count stays
    // zero, nothing is drawn, and the next picture tries again.
    if (mLineCount == 0 && mFont->CacheCheck(m_pwcMessageBoxText)) {
        mLineCount = mFont->CountLines(m_pwcMessageBoxText, &mMsgBBox, kTextSize);
        mCurrentLine = 0;
    }
    if (mLineCount == 0) return;
    const float top = mMsgBBox.y - (mLineCount > 2 ? kTextSize : 0);
    RenderBox({0, top, static_cast<float>(gREVCurrentEFBWidth), kLayoutSize - mMsgBBox.y}, kBandColour, nullptr);
    // Print returns where the next page begins, or null at the end of the text. Accept and Select
    // work with this result, so paging depends on the drawing.
    mNextPage = RenderTextOnScreen(mCurrentPage, &kTextColour, kTextSize, m_FontJustficationType);
    mNextPage ? RenderArrow() : RenderYesNo();
    RenderAccept();
}

const char16_t* GameMessage::RenderTextOnScreen(const char16_t* text, const RwRGBA* colour, float size,
                                                Font::eJustify justification) const {
    constexpr float kCentredLineHeight = 16;
    RWS_ASSERT(text, "Bad text string for rendering text on game screen");
    const auto lines = static_cast<float>(mLineMax);
    const float lineHeight = size * Font::GetGapScalar();
    // The height of the lines that the last page leaves empty: one line of text in a box of three,
    // at 14 a line, leaves 28. While more lines remain than fit, it is negative, which is why the
    // bottom alignment below is kept to texts of a single page.
    const float spare = (lines - static_cast<float>(mLineCount - mCurrentLine)) * lineHeight;
    // Moved as a copy, because the band is placed by the member.
    Font::BBox box = mMsgBBox;
    if (m_bVAlign) {
        box.h = lines * lineHeight;
        // With a height of 480 and that same single line, the box starts at (480 - 48 + 28) / 2 =
        // 230.
        box.y = (static_cast<float>(gREVCurrentEFBHeight) - kCentredLineHeight * lines + spare) / 2;
    } else if (mBottomAlign && mLineCount <= mLineMax) {
        box.y += spare;
    }
    return mFont->Print(text, &box, size, colour ? colour : &kTextColour, justification);
}

void GameMessage::RenderArrow() {
    RwTexture* arrow = RwFindTexture("ContinueArrow");
    RWS_ASSERT(arrow, "Arrow texture missing");
    if (arrow) RenderBox({GetLayoutLeft() + 408, 420, 32, 20}, kTextColour, arrow);
}

// The button that turns the pages and closes it.
void GameMessage::RenderAccept() const {
    const RwV2d place{GetLayoutLeft() + 444, 420};
    mFont->Print(u"Ⓐ", &place, kTextSize, &kTextColour);
}

// Yes ends 30 left of the middle and no begins 30 right of it, so the gap stays the same in every
// language. A yes 40 wide starts at 250 and ends at 290, and no starts at 350.
void GameMessage::RenderYesNo() const {
    constexpr float kMiddle = 320, kGap = 30, kLine = 423;
    if (!m_bHasYesNoOption) return;
    const RwV2d yes{kMiddle - kGap - mFont->GetStringWidth(sYesString, kTextSize), kLine}, no{kMiddle + kGap, kLine};
    mFont->Print(sYesString, &yes, kTextSize, m_bYesActive ? &kTextColour : &kUnselectedColour);
    mFont->Print(sNoString, &no, kTextSize, m_bYesActive ? &kUnselectedColour : &kTextColour);
}

}  // namespace HUD
