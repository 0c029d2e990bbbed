/*
 * Gives a box the behaviour of a button: focus, neighbours, clicks, dragging and moving by stick.
 * Draw stores the matrix from which CoversPixel and GetDrawnCentre later work, so both speak of
 * the last visible drawing. A click needs the focus and may begin a grab; Press then moves the
 * button with the pointer until Release or the loss of focus ends it. The button and the UIManager
 * both record the grab, and EndGrab clears the two together.
 */
#include "game/UI/Plova/Controls/Button.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Plova/XAML/ObjectList.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

namespace {

// In the order of ENavDir.
constexpr struct {
    AttributeName link, event;
    UIEvent::Type type;
    EAnimatableProps property;
} kDirections[NavDir_Count] = {
    {"NavLeft", "OnNavLeft", UIEvent::onNavLt, EAnimProp_NavLeft},
    {"NavRight", "OnNavRight", UIEvent::onNavRt, EAnimProp_NavRight},
    {"NavUp", "OnNavUp", UIEvent::onNavUp, EAnimProp_NavUp},
    {"NavDown", "OnNavDown", UIEvent::onNavDn, EAnimProp_NavDown},
};

void PlayButtonSound(const std::string& own, const char* usual) {
    UIManager::GetInstance()->PlaySound(own.empty() ? usual : own.c_str(), nullptr, Audio::Channel::Free, false, true);
}

void TriggerIfAny(const OwnedPtr<UIEvent>& event) {
    if (event) event->Trigger();
}

}  // namespace

void Button::LoadProps(const XAMLElement& xml) {
    Rectangle::LoadProps(xml);
    const auto event = [&](AttributeName name, UIEvent::Type type) {
        return UIEvent::CreateEvent(type, xml.GetAttribute(name), &GetPlace());
    };
    for (int direction = 0; direction < NavDir_Count; ++direction) {
        m_nav[direction] = EncodeIntraGraphRef(xml, kDirections[direction].link);
        m_onNavEvents[direction] = event(kDirections[direction].event, kDirections[direction].type);
    }
    m_onClickEvent = event("OnClick", UIEvent::onClick);
    m_onReleaseEvent = event("OnRelease", UIEvent::onRelease);
    m_onBackEvent = event("OnBack", UIEvent::onBack);
    SerialiseString(xml, "OnClick", m_onClickEventString);
    SerialiseString(xml, "AudioHover", m_audioHover);
    SerialiseString(xml, "AudioClick", m_audioClick);
}

void Button::LinkupRefProps(const ObjectList& objects) {
    for (ElementRef& neighbour : m_nav) objects.Link(neighbour, *this);
}

bool Button::AddChild(const XAMLElement& xml, UIObject& object) {
    if (m_pChild) xml.GetPlace().Warn("a button shows only its last child: put them into a Grid");
    m_pChild = object.GetUIElement();
    return true;
}

bool Button::DelChild(UIObject& object) {
    if (&object != m_pChild) return false;
    m_pChild = nullptr;
    return true;
}

UIElement* Button::FindChildByName(uint32_t hash) {
    if (Name == hash) return this;
    return m_pChild ? m_pChild->FindChildByName(hash) : nullptr;
}

AnimatedProperty Button::GetAnimatedProperty(EAnimatableProps property) {
    // Storyboards get the address of the link itself, so they can change where a direction leads
    // while the window is in use.
    for (int direction = 0; direction < NavDir_Count; ++direction) {
        if (kDirections[direction].property == property) return &m_nav[direction];
    }
    return Rectangle::GetAnimatedProperty(property);
}

void Button::Layout(Window* window) {
    if (!m_pChild) return;
    m_pChild->SetBounds(TopLeft, BottomRight);
    m_pChild->Layout(window);
}

void Button::Draw(float opacity, PackedMatrix matrix, Window* window) {
    // This comes before the test, so it also happens when BeginDraw declines.
    Render::ProcessCursorPickCorners(TopLeft, BottomRight, m_topLt, m_botRt);
    if (!BeginDraw(opacity, matrix, window)) return;
    // At zero opacity the button keeps its old matrix and isn't reported to the pointers, but its
    // child is still drawn.
    if (opacity > 0) {
        m_drawnMatrix = matrix;
        Pointers& pointers = UIManager::GetInstance()->GetPointers();
        MouseOverRect = IsFocused() && pointers.StaysOn(*this, static_cast<uint32_t>(GetFocusPadId()));
        pointers.NoteDrawn(*this);
    }
    if (m_pChild) m_pChild->Draw(opacity, matrix, window);
}

bool Button::CoversPixel(RwV2d pixel) const {
    RwV2d point;
    // The pixel is taken back through the drawing matrix into the button's own coordinates and
    // compared there. If that can't be done, the button covers nothing.
    return Render::ToPixels(m_drawnMatrix).Undo(pixel, point) && IsPointInRect(point);
}

RwV2d Button::GetDrawnCentre() const {
    return m_drawnMatrix.Apply({(TopLeft.x + BottomRight.x) / 2, (TopLeft.y + BottomRight.y) / 2});
}

bool Button::AcceptsFocus() const { return m_AllowFocus && GetWindow().GetNavigator().IsOpenTo(*this); }

void Button::GetFocus(UIElement* previous, int pad) {
    if (!AcceptsFocus()) return;
    // This is noted before the base class changes it, so the sound comes when the focus arrives
    // and not when it is given again.
    const bool hadFocus = IsFocused();
    Rectangle::GetFocus(previous, pad);
    MouseOverRect = true;
    if (m_pChild) m_pChild->GetFocus(previous, pad);
    if (!hadFocus) PlayButtonSound(m_audioHover, "AFX_UI_menu/AFX_UI_CC_Highlight");
}

void Button::LoseFocus(UIElement* next) {
    // A second call stops here, so the release event isn't triggered again for a focus that has
    // already gone.
    if (!IsFocused()) return;
    Rectangle::LoseFocus(next);
    MouseOverRect = false;
    EndGrab();
    if (m_pChild) m_pChild->LoseFocus(next);
    TriggerIfAny(m_onReleaseEvent);  // last: whoever hears it may move the focus
}

UIElement* Button::Navigate(ENavDir direction) {
    if (direction >= NavDir_Count) return nullptr;
    // The event is triggered even if no neighbour lies that way.
    TriggerIfAny(m_onNavEvents[direction]);
    UIElement* neighbour = m_nav[direction].element;
    // A hidden neighbour ends the search: the one beyond it is not tried.
    return neighbour && neighbour->IsVisible() ? neighbour : nullptr;
}

void Button::Click(int pad) {
    if (!IsFocused() || pad != GetFocusPadId()) return;
    UIManager& manager = *UIManager::GetInstance();
    PlayButtonSound(m_audioClick, "AFX_UI_menu/AFX_UI_CC_Select");
    // A button that can be grabbed doesn't trigger its click event; the click begins a grab
    // instead.
    if (m_onClickEvent && !m_Grabbable) {
        m_onClickEvent->Trigger();
        manager.SetButtonGrabbed(nullptr);
    }
    if (m_Grabbable && pad == 0 && IsFocused() && manager.SetButtonGrabbed(this)) {
        const RwV2d pointer = manager.GetCursorPosition(0), moved = Render::ToPixels().TurnVector(PositionOffset);
        // This is where the pointer would be if the offset were zero. With the pointer at 300 and
        // an offset worth 40 pixels it is 260; when the pointer moves to 320, Press finds an
        // offset of 60 pixels. The button so doesn't jump when it is grabbed.
        m_GrabbedCursorPosition = {pointer.x - moved.x, pointer.y - moved.y};
        m_Grabbed = true;
    }
}

void Button::Press() {
    if (!m_Grabbed) return;
    PackedMatrix offsetToPointer = Render::ToPixels();
    // With the grab's origin as the translation, Undo turns the pointer's distance from it back
    // into the units of PositionOffset.
    offsetToPointer.Translate = m_GrabbedCursorPosition;
    offsetToPointer.Undo(UIManager::GetInstance()->GetCursorPosition(0), PositionOffset);
}

void Button::Release() {
    TriggerIfAny(m_onReleaseEvent);
    EndGrab();
}

void Button::EndGrab() {
    // Only a button that holds a grab clears the manager's record; otherwise one that merely loses
    // the focus would end another's grab. Calling this twice does no harm.
    if (std::exchange(m_Grabbed, false)) UIManager::GetInstance()->SetButtonGrabbed(nullptr);
}

void Button::Back() { TriggerIfAny(m_onBackEvent); }

void Button::StickMove(float x, float y, float seconds) {
    constexpr float kDeadZone = 0.01f;
    if (!m_StickMoveable) return;
    // The offset moves against x and along y, in proportion to time: at a speed of 200, an x of
    // 0.5 held for 0.1 s takes 10 from it. Each axis has its own dead zone.
    if (std::abs(x) > kDeadZone) PositionOffset.x -= m_StickMoveSpeed * x * seconds;
    if (std::abs(y) > kDeadZone) PositionOffset.y += m_StickMoveSpeed * y * seconds;
    if (m_ClampOffScreen && m_pChild) KeepScreenCovered();
}

void Button::KeepScreenCovered() {
    const RwV2d screen = UIManager::GetInstance()->GetScreenDimensions();
    // The diagonals are compared: a child whose diagonal is no longer than the screen's may move
    // freely.
    if (std::hypot(m_pChild->Width, m_pChild->Height) <= std::hypot(screen.x, screen.y)) return;
    const auto keep = [](float& offset, float spare) {
        // A child 1000 wide on a screen of 800 has 200 to spare and may move by 100 either way.
        // Where the child is the smaller, the reach is 0 and the offset is held at 0; a negative
        // reach would give clamp its limits in the wrong order.
        const float reach = std::max(spare / 2, 0.0f);
        offset = std::clamp(offset, -reach, reach);
    };
    keep(PositionOffset.x, m_pChild->Width - screen.x);
    keep(PositionOffset.y, m_pChild->Height - screen.y);
}

}  // namespace Plova
