/*
 * Draws a textured box that can switch to another texture while it has the focus. Both classes
 * load the properties of their base first, then their own, and draw only when BeginDraw agrees.
 * The button variant also records its corners for the cursor pick that it inherits from Rectangle.
 */
#include "game/UI/Plova/Controls/Image.h"

#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

void Image::LoadProps(const XAMLElement& xml) {
    Rectangle::LoadProps(xml);
    // What is bound to data keeps its default.
    const auto read = [&](auto serialise, AttributeName name, auto& value) {
        if (!IsMarkupExtension(xml, name)) serialise(xml, name, value);
    };
    read(SerialiseImageSource, "Source", m_pTexture);
    read(SerialiseImageSource, "FocusSource", m_pFocusTexture);
    read(SerialiseVector2d, "MinUV", m_minUV);
    read(SerialiseVector2d, "MaxUV", m_maxUV);
    read(SerialiseVector2d, "FocusMinUV", m_focusMinUV);
    read(SerialiseVector2d, "FocusMaxUV", m_focusMaxUV);
}

void Image::Draw(float opacity, PackedMatrix matrix, Window* window) {
    if (!BeginDraw(opacity, matrix, window)) return;
    // With the same texture for both states the normal UVs stay in use, focused or not.
    const bool other = IsFocused() && m_pFocusTexture != m_pTexture;
    Render::DrawTexturedRect(TopLeft, BottomRight, matrix, *GetFillColour(), opacity,
                             other ? m_pFocusTexture : m_pTexture, other ? m_focusMinUV : m_minUV,
                             other ? m_focusMaxUV : m_maxUV);
}

void ButtonImage::LoadProps(const XAMLElement& xml) {
    Image::LoadProps(xml);
    SerialiseImageSource(xml, "InFocusSource", m_pInFocusTexture);
}

void ButtonImage::Draw(float opacity, PackedMatrix matrix, Window* window) {
    if (!BeginDraw(opacity, matrix, window)) return;
    // CheckForCursorPick compares the pixel with these corners, so they are renewed with each
    // picture drawn.
    Render::ProcessCursorPickCorners(TopLeft, BottomRight, m_topLt, m_botRt);
    // The empty matrix is the identity: scale 1, no shift, no rotation.
    Render::DrawTexturedRect(TopLeft, BottomRight, {}, InitRwRGBA(0, 255, 0, 255), opacity,
                             IsFocused() ? m_pInFocusTexture : m_pTexture, m_minUV, m_maxUV);
}

}  // namespace Plova
