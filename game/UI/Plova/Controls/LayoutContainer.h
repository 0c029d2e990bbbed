// An element with any number of children, and no look of its own.
#pragma once

#include <span>
#include <vector>

#include "game/UI/Plova/UIElement.h"

namespace Plova {

class LayoutContainer : public UIElement {
public:
    bool AddChild(const XAMLElement&, UIObject& object) override { return AddChild(object); }
    bool AddChild(UIObject& object) override;
    bool DelChild(UIObject& object) override;
    UIElement* FindChildByName(uint32_t hash) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;
    std::span<UIElement* const> GetChildren() const { return m_children; }

protected:
    virtual void DrawChildren(float opacity, PackedMatrix matrix, Window* window) = 0;

    std::vector<UIElement*> m_children;
};

}  // namespace Plova
