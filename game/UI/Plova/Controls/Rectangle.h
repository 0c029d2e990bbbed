// A filled box, and the base of all controls that have one colour at rest and another while they have the focus.
#pragma once

#include "game/UI/Plova/Brush.h"
#include "game/UI/Plova/UIElement.h"

namespace Plova {

class Rectangle : public UIElement {
public:
    static constexpr int kNoPad = -1;

    void LoadProps(const XAMLElement& xml) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;
    void GetFocus(UIElement*, int pad) override { m_isInFocus = pad; }
    void LoseFocus(UIElement* = nullptr) override { m_isInFocus = kNoPad; }
    UIElement* CheckForCursorPick(RwV2d pixel) override;
    RwRGBA* GetFillColour() override { return IsFocused() ? &m_focusColour : &m_otherColour; }

    int GetFocusPadId() const { return m_isInFocus; }
    bool IsFocused() const { return m_isInFocus != kNoPad; }

protected:
    RwV2d m_topLt{0, 0}, m_botRt{0, 0};  // in pixels, as a button was drawn last
    int m_isInFocus = kNoPad;
    RwRGBA m_focusColour = kWhite, m_otherColour = kWhite;
};

}  // namespace Plova
