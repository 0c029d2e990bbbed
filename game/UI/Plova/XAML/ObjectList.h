// Owns all objects of one window's file, in the order in which they were made.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "game/UI/Plova/Animation/AnimatedProperty.h"
#include "game/UI/Plova/UIObject.h"
#include "platform/rw/core/OwnedPtr.h"

namespace Plova {

class ObjectList {
public:
    explicit ObjectList(const char* file) : m_file(file) {}
    ObjectList(const ObjectList&) = delete;  // the objects' places point at its name
    ObjectList& operator=(const ObjectList&) = delete;

    const char* GetFile() const { return m_file.c_str(); }
    void Add(OwnedPtr<UIObject> object);
    std::span<const OwnedPtr<UIObject>> GetObjects() const { return m_objects; }

    // The first element of that name; null for 0 and for a name that isn't there.
    UIElement* DecodeIntraGraphPointer(uint32_t hash) const;
    // The same; a name that isn't there is reported at its user's place.
    void Link(ElementRef& reference, const UIObject& user) const;

private:
    std::string m_file;
    std::vector<OwnedPtr<UIObject>> m_objects;
    std::vector<ElementRef> m_named;  // sorted by hash
};

}  // namespace Plova
