/*
 * Turns what each remote does into focus and presses for the buttons of one window. In an update
 * the pad is read by message, the pointer may choose a button, the stick may move the focused one,
 * and new presses either shift the focus or work the focused button. Each remote keeps its last
 * mask, its last button and whether an Accept is under way; when listening stops, the mask and the
 * Accept are reset so that old holds cause nothing later.
 */
#include "game/UI/Plova/UINavigator.h"

#include <cmath>
#include <limits>
#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/UICore/MessageBox.h"

namespace Plova {

namespace {

// The stick's directions lie in the mask of buttons, so many bits above those of the direction pad.
constexpr int kStickShift = 16;

// In the order in which they win over each other.
constexpr struct {
    ENavDir direction;
    uint32_t bit;
    RwV2d onStick;
} kPadDirections[] = {
    {NavDir_Up, EButton_DPad_Up, {0, -1}},
    {NavDir_Down, EButton_DPad_Down, {0, 1}},
    {NavDir_Left, EButton_DPad_Left, {1, 0}},
    {NavDir_Right, EButton_DPad_Right, {-1, 0}},
};

// A stick that rests near the threshold must not press again and again.
uint32_t GetStickBits(RwV2d stick, uint32_t before) {
    constexpr float kPress = 0.8f, kRelease = 0.5f;
    uint32_t bits = 0;
    for (const auto& [direction, padBit, onStick] : kPadDirections) {
        const uint32_t bit = padBit << kStickShift;
        // A new press needs more than 0.8, a standing one lasts above 0.5. A stick going through
        // 0.85, 0.6, 0.45 and 0.6 is pressed, held, let go, and stays up at the second 0.6.
        if (stick.x * onStick.x + stick.y * onStick.y > (before & bit ? kRelease : kPress)) bits |= bit;
    }
    return bits;
}

Pointers& GetPointers() { return UIManager::GetInstance()->GetPointers(); }

}  // namespace

// mButton outlives the focus and counts only while the button itself names this remote as its
// holder. FindFirst reads the field directly, to come back to the last button.
Button* UINavigator::GetButton(uint32_t remote) const {
    Button* button = m_remotes[remote].mButton;
    return button && button->GetFocusPadId() == static_cast<int>(remote) ? button : nullptr;
}

// The old button loses the focus before the new one gets it; null only takes it away. True comes
// back in all cases, so whoever needs the outcome must ask GetButton.
bool UINavigator::SetButton(Button* button, uint32_t remote) {
    RWS_ASSERT(remote < kNumRemotes, "Only 2 pads");
    if (remote >= kNumRemotes) return true;
    Button* previous = GetButton(remote);
    if (previous && previous != button) previous->LoseFocus(button);
    // Whoever heard of that may have given the focus away himself.
    if (button && button->AcceptsFocus() && !button->IsFocused() && !GetButton(remote)) {
        m_remotes[remote].mButton = button;
        button->GetFocus(previous, static_cast<int>(remote));
    }
    return true;
}

void UINavigator::SetQuestion(const UIElement* question) {
    m_question = question;
    for (uint32_t remote = 0; remote < kNumRemotes; ++remote) {
        const Button* button = GetButton(remote);
        if (button && !button->AcceptsFocus()) SetButton(nullptr, remote);
    }
}

bool UINavigator::IsOpenTo(const Button& button) const { return !m_question || button.LiesWithin(*m_question); }

void UINavigator::PerformLinking() {
    mOnCancelEvent = UIEvent::CreateEvent(UIEvent::onCancel, mOnCancelEventString.c_str(), &m_window.GetPlace());
}

void UINavigator::Update(float seconds) {
    if (HUD::UI_Manager::IsFrozen() || MessageBox::IsOpen() || RWS::DebugMenu::IsActive()) return StopListening();
    // A click by one remote can disable the window, so this is tested anew before the next one's
    // turn.
    for (uint32_t remote = 0; remote < kNumRemotes && m_window.IsEnabled(); ++remote) {
        if (Hears(remote)) {
            UpdateRemote(remote, seconds);
        } else {
            StopListening(remote);
        }
    }
}

void UINavigator::StopListening() {
    for (uint32_t remote = 0; remote < kNumRemotes; ++remote) StopListening(remote);
}

void UINavigator::StopListening(uint32_t remote) {
    // Everything counts as held already, so a button still down when listening resumes makes no
    // press until it has been let go. Clearing accepting keeps its release from the button, too.
    m_remotes[remote].m_uiLastPressMask = kAllHeld;
    m_remotes[remote].accepting = false;
    if (Button* button = GetButton(remote)) button->EndGrab();
}

// After each step that speaks to the game, the focus may be elsewhere and the window disabled or removed.
void UINavigator::UpdateRemote(uint32_t remote, float seconds) {
    InputDevices::GetPadButtons pad{remote};
    InputDevices::GetPadStick stick{remote};
    RWS::SendMsg(InputDevices::GetPadButtonsEvent, &pad);
    RWS::SendMsg(InputDevices::GetPadStickEvent, &stick);

    if (GetPointers().Leads(remote)) FollowPointer(remote);
    if (!m_window.IsEnabled()) return;
    Button* button = GetButton(remote);
    if (button) button->StickMove(stick.StickMag.x, stick.StickMag.y, seconds);
    if (!mNavigationEnabled) return StopListening(remote);

    uint32_t& last = m_remotes[remote].m_uiLastPressMask;
    const uint32_t held = pad.buttons | GetStickBits(stick.StickMag, last);
    // Only bits that weren't down before remain: last 0011 and held 0110 give pressed 0100. The
    // stick bits above need the old mask, so it is replaced only here.
    uint32_t pressed = held & ~std::exchange(last, held);
    // Stick bits drop 16 places onto those of the direction pad, bit 19 onto bit 3. For a button
    // that the stick moves they stay apart, or one push would both move it and change the focus.
    if (!button || !button->m_StickMoveable) pressed |= pressed >> kStickShift;
    for (const auto& [direction, bit, onStick] : kPadDirections) {
        // A direction ends the update, so an Accept pressed together with it makes no click, nor
        // in the next update, as last already holds it.
        if (pressed & bit) return Move(remote, direction);
    }
    UseButton(remote, held, pressed);
}

void UINavigator::FollowPointer(uint32_t remote) {
    const Button* focused = GetButton(remote);
    if (focused && focused->m_Grabbed) return;
    Button* under = GetPointers().GetButtonUnder(remote);
    if (CanTake(under, remote)) SetButton(under, remote);
}

void UINavigator::UseButton(uint32_t remote, uint32_t held, uint32_t pressed) {
    Button* button = GetButton(remote);
    bool& accepting = m_remotes[remote].accepting;
    const bool released = accepting && !(held & EButton_Accept);
    if (released) accepting = false;
    if (!button || !(button->IsReachable() || button->m_Grabbed)) return;
    // A remote that clicks by pointing must point at the focused button. Without a new press the
    // test is skipped, so holding and releasing still work after the pointer has slid off.
    if (pressed && GetPointers().Clicks(remote) && GetPointers().GetButtonUnder(remote) != button) return;

    if (pressed & EButton_Accept) {
        accepting = true;
        m_lastPadPressed = remote;
        button->Click(static_cast<int>(remote));
    } else if (released) {
        m_lastPadPressed = remote;
        button->Release();
    } else if (pressed & EButton_Cancel) {
        button->Back();
    }
    // Held for three updates, Accept gives Click and Press, then Press, then Press, and Release in
    // the fourth.
    if (held & EButton_Accept) button->Press();
}

void UINavigator::Move(uint32_t remote, ENavDir direction) {
    Button* from = GetButton(remote);
    Button* to = nullptr;
    if (from && from->IsReachable()) {
        // While the pointer leads, FollowPointer would hand the focus back to the button under it
        // in the next update.
        GetPointers().Yield(remote);
        UIElement* linked = from->Navigate(direction);
        if (GetButton(remote) != from || !m_window.IsEnabled()) return;
        to = linked ? linked->GetAsButton() : nullptr;
        if (!CanTake(to, remote)) to = FindNearest(*from, direction, remote);
    } else {
        to = FindFirst(remote);
    }
    if (!to) return;
    GetPointers().Yield(remote);
    SetButton(to, remote);
}

bool UINavigator::CanTake(const Button* button, uint32_t remote) const {
    return button && &button->GetWindow() == &m_window && button->IsReachable() &&
           (!button->IsFocused() || button == GetButton(remote)) && UIManager::GetInstance()->AllowFocusChange(button);
}

Button* UINavigator::FindFirst(uint32_t remote) const {
    if (CanTake(m_remotes[remote].mButton, remote)) return m_remotes[remote].mButton;
    for (Button* button : GetPointers().GetDrawnButtons()) {
        if (CanTake(button, remote)) return button;
    }
    return nullptr;
}

Button* UINavigator::FindNearest(const Button& from, ENavDir direction, uint32_t remote) const {
    constexpr RwV2d kOnScreen[NavDir_Count] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    constexpr float kBeside = 24;       // units: what is nearer than that stands in the same row or column
    constexpr float kAcrossWeight = 2;  // so that it keeps to its row or column
    constexpr float kOutOfRow = 10000;  // farther than anything in the row
    const RwV2d way = kOnScreen[direction], start = from.GetDrawnCentre();
    Button* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Button* button : GetPointers().GetDrawnButtons()) {
        const RwV2d centre = button->GetDrawnCentre();
        const float x = centre.x - start.x, y = centre.y - start.y;
        const float along = x * way.x + y * way.y, across = std::abs(x * way.y + y * way.x);
        // This also drops the button itself, which lies at 0, and whatever lies behind it.
        if (along < kBeside) continue;
        // What lies rather above or below than to the side comes last.
        const int leavesRow = way.x != 0 && across >= kBeside ? 1 + (across > along) : 0;
        // Sideways, a button 100 along and 10 across costs 100 + 20 = 120. One at 40 and 30 is
        // nearer but out of the row: 40 + 60 + 10000 = 10100. One at 30 and 50 costs 30 + 100 +
        // 20000 = 20130. Up and down add no such penalty: 60 along and 50 across cost 160.
        const float distance = along + kAcrossWeight * across + kOutOfRow * static_cast<float>(leavesRow);
        if (distance < least && CanTake(button, remote)) {
            least = distance;
            nearest = button;
        }
    }
    return nearest;
}

}  // namespace Plova
