/*
 * Loads the two colours of a box, draws it in the one that fits its focus, and tests whether the
 * cursor is on it.
 */
#include "game/UI/Plova/Controls/Rectangle.h"

#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

void Rectangle::LoadProps(const XAMLElement& xml) {
    UIElement::LoadProps(xml);
    const bool hasFocusTint = SerialiseRGBA(xml, "FocusTint", m_focusColour);
    // Tint is read only when there is no Fill. With FocusTint alone, both states get that colour.
    if (!SerialiseRGBA(xml, "Fill", m_otherColour) && !SerialiseRGBA(xml, "Tint", m_otherColour) && hasFocusTint) {
        m_otherColour = m_focusColour;
    }
}

void Rectangle::Draw(float opacity, PackedMatrix matrix, Window* window) {
    if (BeginDraw(opacity, matrix, window)) Render::DrawRect(TopLeft, BottomRight, matrix, *GetFillColour(), opacity);
}

UIElement* Rectangle::CheckForCursorPick(RwV2d pixel) {
    const bool inside = pixel.x >= m_topLt.x && pixel.x <= m_botRt.x && pixel.y >= m_topLt.y && pixel.y <= m_botRt.y;
    // Only a focused element can be picked; pixels on the edges count as inside.
    return IsFocused() && IsVisible() && AcceptsFocus() && inside ? this : nullptr;
}

}  // namespace Plova
