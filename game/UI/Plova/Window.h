// The root of a file: one content element, which fills the screen, with its storyboards, triggers and focus.
#pragma once

#include "game/UI/Plova/Animation/AnimPlayback.h"
#include "game/UI/Plova/Animation/WindowResources.h"
#include "game/UI/Plova/Animation/WindowTriggers.h"
#include "game/UI/Plova/UIElement.h"
#include "game/UI/Plova/UINavigator.h"

namespace Plova {

// Root element that ties one file's content, resources, triggers and focus together. It owns its
// navigator and an empty set of resources; the other parts belong to the ObjectList, which must
// therefore outlive any use of the window.
class Window : public UIElement {
public:
    void LoadProps(const XAMLElement& xml) override;
    void LinkupRefProps(const ObjectList& objects) override;
    void PerformLinking() override;
    bool AddChild(const XAMLElement& xml, UIObject& object) override;
    bool AddComponent(const XAMLElement& xml, UIObject& object) override;

    UIElement* GetChild() const { return m_pChildElement; }
    UIElement* FindChildByName(uint32_t hash) override;
    UIElement* FindChildByName(const char* name);
    WindowResources& GetResources() { return *m_pResources; }  // empty when the file has none
    WindowTriggers* GetTriggers() const { return m_pTriggers; }
    UINavigator& GetNavigator() { return m_Navigator; }
    void EnumerateAnimations(const char* name, EnumAnimCallback callback) const;

    void StartLayout(float x0, float y0, float x1, float y1);
    void Layout(Window*) override;
    void Draw(float opacity, PackedMatrix matrix, Window* window) override;

    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled);
    void Update(float seconds);

    // A null or unknown name finds nothing and so takes the focus away.
    void SetFocus(const char* element, uint32_t remote) { SetFocus(FindChildByName(element), remote); }
    void SetFocus(UIElement* element, uint32_t remote);
    void SetWiimoteFocusDeselection(int mode) { m_WiimoteFocusDeselect = mode; }
    void KillFocusIfNoMouseCollision();

private:
    UIElement* m_pChildElement = nullptr;
    // Stands in until the file's own resources are added. So m_pResources is never null, and
    // Update and EnumerateAnimations use it unchecked.
    WindowResources m_noResources;
    WindowResources* m_pResources = &m_noResources;
    WindowTriggers* m_pTriggers = nullptr;
    // Holds only a hash until LinkupRefProps; PerformLinking empties its element again.
    ElementRef m_pNavInitialSelection;
    UINavigator m_Navigator{*this};
    // Only 1 has an effect: each Layout then calls KillFocusIfNoMouseCollision.
    int m_WiimoteFocusDeselect = 0;
    bool m_enabled = true;
};

}  // namespace Plova
