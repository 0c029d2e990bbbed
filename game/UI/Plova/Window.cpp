/*
 * Passes what a running window is asked on to the parts that do it: the navigator takes the focus
 * and the remotes, the resources take the storyboards, and the single content element takes layout
 * and drawing. The builder fills the window in a fixed order: LoadProps, then AddComponent and
 * AddChild as it reads the children, then LinkupRefProps, then PerformLinking. The parts added are
 * only pointed at, as the file's ObjectList owns them.
 */
#include "game/UI/Plova/Window.h"

#include <utility>

#include "game/UI/Plova/Animation/Storyboard.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/XAML/ObjectList.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

void Window::LoadProps(const XAMLElement& xml) {
    UIElement::LoadProps(xml);
    m_pNavInitialSelection = EncodeIntraGraphRef(xml, "NavInitialButton");
    if (const char* event = xml.GetAttribute("NavOnCancel")) m_Navigator.SetCancelEventString(event);
}

void Window::LinkupRefProps(const ObjectList& objects) { objects.Link(m_pNavInitialSelection, *this); }

// Only now the focus: a track that is linked to a focused element's colour would move the wrong one of its two.
void Window::PerformLinking() {
    m_Navigator.PerformLinking();
    // The element is taken out of the reference as it is used, so a second call wouldn't pull the
    // focus back.
    if (UIElement* initial = std::exchange(m_pNavInitialSelection.element, nullptr)) SetFocus(initial, 0);
}

bool Window::AddChild(const XAMLElement& xml, UIObject& object) {
    if (m_pChildElement) xml.GetPlace().Warn("a window shows only its last child: put them into a Grid");
    // An earlier child stays in the ObjectList, but nothing lays it out or draws it from here any
    // more.
    m_pChildElement = object.GetUIElement();
    return true;
}

bool Window::AddComponent(const XAMLElement& xml, UIObject& object) {
    if (xml.GetName() == "Window.Resources" || xml.GetName() == "PlovaCustomControls:PlovaWindow.Resources") {
        // The cast holds because the builder picks the type by the word behind the dot:
        // "Resources" makes WindowResources and "Triggers" makes WindowTriggers.
        m_pResources = static_cast<WindowResources*>(&object);
    } else if (xml.GetName() == "Window.Triggers") {
        m_pTriggers = static_cast<WindowTriggers*>(&object);
    } else {
        return false;
    }
    return true;
}

UIElement* Window::FindChildByName(uint32_t hash) {
    if (Name == hash) return this;
    return m_pChildElement ? m_pChildElement->FindChildByName(hash) : nullptr;
}

UIElement* Window::FindChildByName(const char* name) { return name ? FindChildByName(HashName(name)) : nullptr; }

void Window::EnumerateAnimations(const char* name, EnumAnimCallback callback) const {
    // The caller's name goes to each call unchanged; it doesn't select among the storyboards.
    for (const Storyboard* storyboard : m_pResources->GetStoryboards()) callback(name, storyboard->GetNameString());
}

void Window::StartLayout(float x0, float y0, float x1, float y1) {
    SetBounds({x0, y0}, {x1, y1});
    Layout(this);
}

void Window::Layout(Window*) {
    if (!m_pChildElement) return;
    m_pChildElement->SetBounds(TopLeft, BottomRight);
    if (m_WiimoteFocusDeselect == 1) KillFocusIfNoMouseCollision();
    m_pChildElement->Layout(this);
}

void Window::Draw(float opacity, PackedMatrix matrix, Window*) {
    if (m_pChildElement) m_pChildElement->Draw(opacity * GetOpacity(), matrix, this);
}

void Window::SetEnabled(bool enabled) {
    m_enabled = enabled;
    // Update doesn't look at m_enabled, so leaving the updates out is up to the caller.
    if (!enabled) m_Navigator.StopListening();
}

void Window::Update(float seconds) {
    m_Navigator.Update(seconds);
    m_pResources->Update(seconds);
}

void Window::SetFocus(UIElement* element, uint32_t remote) {
    // An element that is no button counts as null and takes the focus away.
    Button* button = element ? element->GetAsButton() : nullptr;
    if (button && remote < kNumRemotes) UIManager::GetInstance()->GetPointers().Yield(remote);
    // A button that is only shown here still belongs to the window of its own file.
    Window& owner = button ? button->GetWindow() : *this;
    // Otherwise this window would keep its own focused button while another window's button has
    // the same remote's focus.
    if (&owner != this) m_Navigator.SetButton(nullptr, remote);
    owner.m_Navigator.SetButton(button, remote);
}

// A focus that the pad or the game gave stays, or keys could press nothing here.
void Window::KillFocusIfNoMouseCollision() {
    const Pointers& pointers = UIManager::GetInstance()->GetPointers();
    const Button* button = m_Navigator.GetButton(0);
    // Only remote 0 is looked at. A grabbed button keeps the focus even when the pointer has left
    // it.
    if (button && !button->m_Grabbed && pointers.Leads(0) && !button->CoversPixel(pointers.GetPosition(0))) {
        m_Navigator.SetButton(nullptr, 0);
    }
}

}  // namespace Plova
