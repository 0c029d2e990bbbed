/*
 * Keeps the objects of a file alive and finds its named elements by hash, with a binary search
 * over a sorted side list.
 */
#include "game/UI/Plova/XAML/ObjectList.h"

#include <algorithm>
#include <utility>

#include "game/UI/Plova/UIElement.h"

namespace Plova {

void ObjectList::Add(OwnedPtr<UIObject> object) {
    if (UIElement* element = object->GetUIElement(); element && element->Name) {
        // Equal hashes go behind those already there, and the lookup's lower_bound takes the
        // foremost, so the first element in the file wins.
        m_named.insert(std::ranges::upper_bound(m_named, element->Name, {}, &ElementRef::hash),
                       {element->Name, element});
    }
    m_objects.push_back(std::move(object));
}

UIElement* ObjectList::DecodeIntraGraphPointer(uint32_t hash) const {
    const auto named = std::ranges::lower_bound(m_named, hash, {}, &ElementRef::hash);
    return named != m_named.end() && named->hash == hash ? named->element : nullptr;
}

void ObjectList::Link(ElementRef& reference, const UIObject& user) const {
    reference.element = DecodeIntraGraphPointer(reference.hash);
    // A hash of 0 means that no name was given and isn't reported.
    if (reference.hash && !reference.element) user.GetPlace().Warn("it names an element that the window doesn't have");
}

}  // namespace Plova
