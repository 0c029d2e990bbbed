/*
 * Keeps a list of bare pointers to child elements, searches it by name and leaves the drawing of
 * visible containers to the derived class.
 */
#include "game/UI/Plova/Controls/LayoutContainer.h"

namespace Plova {

bool LayoutContainer::AddChild(UIObject& object) {
    UIElement* element = object.GetUIElement();
    if (element) m_children.push_back(element);
    return element != nullptr;
}

// AddChild never stores null, so an object without an element removes nothing and gives false.
bool LayoutContainer::DelChild(UIObject& object) { return std::erase(m_children, object.GetUIElement()) > 0; }

UIElement* LayoutContainer::FindChildByName(uint32_t hash) {
    if (Name == hash) return this;
    for (UIElement* child : m_children) {
        if (UIElement* found = child->FindChildByName(hash)) return found;
    }
    return nullptr;
}

void LayoutContainer::Draw(float opacity, PackedMatrix matrix, Window* window) {
    if (IsVisible()) DrawChildren(opacity, matrix, window);
}

}  // namespace Plova
