// Everything that a window's file makes: elements, storyboards and their tracks, triggers, transforms.
//
// The file's ObjectList owns them all; trees, resources and triggers only point. The operations here are the builder's.
#pragma once

#include "game/UI/Plova/XAML/XAMLPlace.h"

namespace Plova {

class ObjectList;
class UIElement;
class Window;
class XAMLElement;

class UIObject {
public:
    UIObject() = default;
    UIObject(const UIObject&) = delete;
    UIObject& operator=(const UIObject&) = delete;
    virtual ~UIObject() = default;

    virtual void LoadProps(const XAMLElement&) {}
    virtual void LoadAttachedProps(const XAMLElement&, UIObject& /*child*/) {}  // what this one defines on its children
    virtual void LinkupRefProps(const ObjectList&) {}                           // names become elements
    virtual void PerformLinking() {}                                            // when all have done that

    // What an object refuses is dropped with all that is inside it.
    virtual bool CanAddData(const XAMLElement&) const { return false; }
    virtual void AddData(const XAMLElement&) {}
    virtual bool AddChild(const XAMLElement&, UIObject&) { return false; }
    virtual bool AddComponent(const XAMLElement& xml, UIObject& object) { return AddChild(xml, object); }
    // While the window lives.
    virtual bool AddChild(UIObject&) { return false; }
    virtual bool DelChild(UIObject&) { return false; }

    void SetParent(UIObject* parent) { Parent = parent; }
    bool LiesWithin(const UIObject& ancestor) const {  // true also for itself
        return this == &ancestor || (Parent && Parent->LiesWithin(ancestor));
    }
    virtual UIElement* GetUIElement() { return nullptr; }
    virtual int GetType() const { return 0; }  // 1 for elements

    // The window of its own file, wherever it is shown.
    Window& GetWindow() const { return *m_pWindow; }
    const XAMLPlace& GetPlace() const { return m_place; }
    void SetOrigin(Window& window, const XAMLPlace& place) {
        m_pWindow = &window;
        m_place = place;
    }

    UIObject* Parent = nullptr;

private:
    Window* m_pWindow = nullptr;
    XAMLPlace m_place;
};

}  // namespace Plova
