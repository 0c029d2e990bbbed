// The manager's operations on single elements and storyboards.
#include "game/UI/Plova/Animation/Storyboard.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/Controls/Image.h"
#include "game/UI/Plova/Controls/ImageSequence.h"
#include "game/UI/Plova/Controls/TextBlock.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"
#include "platform/rw/materials/RwTexDictionary.h"

namespace Plova {

namespace {

// False when there is nothing to do it to.
template <class Target, class Action>
bool With(Target* target, Action action) {
    // The answer tells only that the target was there; true doesn't mean that anything changed.
    if (target) action(*target);
    // By now the action may have run a callback that removed the window, so only the pointer's
    // value is compared and nothing is read through it.
    return target != nullptr;
}

TextBlock* AsText(UIElement* element) { return element ? element->GetAsTextBlock() : nullptr; }
Image* AsImage(UIElement* element) { return element ? element->GetAsImage() : nullptr; }
ImageSequence* AsSequence(UIElement* element) { return element ? element->GetAsImageSequence() : nullptr; }
Button* AsButton(UIElement* element) { return element ? element->GetAsButton() : nullptr; }

// The inner With's answer is dropped, so a missing element still gives true. A caller can't notice
// a misspelt element name by the result.
template <class Action>
bool WithText(Window* window, const char* element, Action action) {
    if (window) With(AsText(window->FindChildByName(element)), action);
    return window != nullptr;
}

Storyboard* FindStoryboard(Window* window, const char* name) {
    return window ? window->GetResources().Find(name) : nullptr;
}

}  // namespace

// Both names are looked up anew at each call, so a name goes on working after its window has been
// removed and loaded again. A pointer kept from an earlier call doesn't.
UIElement* UIManager::FindElement(const char* window, const char* element) const {
    Window* found = GetWindow(window);
    return found ? found->FindChildByName(element) : nullptr;
}

bool UIManager::SetElementVisible(const char* window, const char* element, bool visible) {
    return With(FindElement(window, element), [&](UIElement& found) { visible ? found.Show() : found.Hide(); });
}

bool UIManager::IsElementVisible(const char* window, const char* element) const {
    const UIElement* found = FindElement(window, element);
    return found && found->IsVisible();
}

bool UIManager::SetZIndex(const char* window, const char* element, int z) {
    return With(FindElement(window, element), [&](UIElement& found) { found.ZIndex = z; });
}

bool UIManager::SetMargin(const char* window, const char* element, float x, float y) {
    return With(FindElement(window, element), [&](UIElement& found) {
        found.Margin.Left = x;
        found.Margin.Top = y;
        // GetMargin adds this offset to the margin, so it must go to zero here. With a margin of
        // 100 and 30 from dragging GetMargin gives 130; writing that back with the 30 left in
        // place would make it 160.
        found.PositionOffset = {0, 0};
    });
}

// Without the element x and y stay as the caller set them, so they need a value beforehand or a
// look at the answer.
bool UIManager::GetMargin(const char* window, const char* element, float& x, float& y) const {
    return With(FindElement(window, element), [&](const UIElement& found) {
        x = found.Margin.Left + found.PositionOffset.x;
        y = found.Margin.Top + found.PositionOffset.y;
    });
}

bool UIManager::SetWidthHeight(const char* window, const char* element, float width, float height) {
    return With(FindElement(window, element), [&](UIElement& found) {
        found.Width = width;
        found.Height = height;
    });
}

bool UIManager::GetWidthHeight(const char* window, const char* element, float& width, float& height) const {
    return With(FindElement(window, element), [&](const UIElement& found) {
        width = found.Width;
        height = found.Height;
    });
}

bool UIManager::SetTextBlockString(const char* window, const char* element, const char16_t* text) {
    return WithText(GetWindow(window), element, [&](TextBlock& block) { block.SetText(text); });
}

bool UIManager::SetTextBlockScrollSpeed(const char* window, const char* element, float speed) {
    return WithText(GetWindow(window), element, [&](TextBlock& block) { block.mScrollSpeed = speed; });
}

bool UIManager::SetTextBlockScrollOffset(const char* window, const char* element, float x, float y) {
    return WithText(GetWindow(window), element, [&](TextBlock& block) { block.mScrollOffset = {x, y}; });
}

bool UIManager::CalcTextBlockScrollOffset(const char* window, const char* element) {
    return WithText(GetWindow(window), element, [](TextBlock& block) { block.CalcScrollOffset(); });
}

// Unlike the four calls above, this one needs the text block itself. False therefore means the end
// or a missing block, and a loop that scrolls until false stops in both cases.
bool UIManager::IncrementTextBlockScrollOffset(const char* window, const char* element, float dx, float dy) {
    TextBlock* block = AsText(FindElement(window, element));
    return block && block->IncrementScrollOffset(dx, dy);
}

bool UIManager::SetTexture(const char* window, const char* element, RwTexture* texture) {
    return With(AsImage(FindElement(window, element)), [&](Image& image) { image.SetTexture(texture); });
}

bool UIManager::SetFocusTexture(const char* window, const char* element, RwTexture* texture) {
    return With(AsImage(FindElement(window, element)), [&](Image& image) { image.SetFocusTexture(texture); });
}

bool UIManager::SetAnimSequenceFrame(const char* window, const char* element, int frame) {
    return With(AsSequence(FindElement(window, element)),
                [&](ImageSequence& found) { *found.GetDisplayFrame() = frame; });
}

// The two corners have no names because they are ignored; a caller who passes them must have
// filled them in himself.
RwTexture* UIManager::FindImageTexture(const char* name, RwV2d*, RwV2d*) {
    return name ? RwFindTexture(CreateStrippedTextureName(name).c_str()) : nullptr;
}

// True says only that the window exists, not that the element took the focus.
bool UIManager::SetFocus(const char* window, const char* element, uint32_t remote) {
    return With(GetWindow(window), [&](Window& found) { found.SetFocus(element, remote); });
}

// A name that isn't found reaches the navigator as null, just like null itself, and lifts the
// question. A misspelt name therefore opens all buttons again, and the answer is still true.
bool UIManager::SetQuestion(const char* window, const char* element) {
    return With(GetWindow(window),
                [&](Window& found) { found.GetNavigator().SetQuestion(found.FindChildByName(element)); });
}

void UIManager::SetWiimoteFocusDeselection(const char* window, int mode) {
    With(GetWindow(window), [&](Window& found) { found.SetWiimoteFocusDeselection(mode); });
}

// Bits count from the lowest: 1 stands for remote 0 alone, 2 for remote 1 alone and 3 for both.
bool UIManager::SetNavigationPadMask(const char* window, uint32_t mask) {
    return With(GetWindow(window), [&](Window& found) { found.GetNavigator().SetPadMask(mask); });
}

// 0 is also the number of the first remote, so the answer can't show that the window is missing.
// The navigator notes the remote at a click and at a release, not at a direction or Cancel.
uint32_t UIManager::GetLastPadPressed(const char* window) const {
    Window* found = GetWindow(window);
    return found ? found->GetNavigator().GetLastPadPressed() : 0;
}

bool UIManager::IsMouseOver(const char* window, const char* element) const {
    const UIElement* found = FindElement(window, element);
    return found && found->AcceptsFocus() && found->MouseOverRect;
}

bool UIManager::SetButtonGrabbable(const char* window, const char* element, bool grabbable) {
    return With(AsButton(FindElement(window, element)), [&](Button& button) { button.m_Grabbable = grabbable; });
}

bool UIManager::SetButtonStickMovable(const char* window, const char* element, bool movable) {
    return With(AsButton(FindElement(window, element)), [&](Button& button) { button.m_StickMoveable = movable; });
}

bool UIManager::SetForgroundIfGrabbed(const char* window, const char* element, bool foreground) {
    return With(AsButton(FindElement(window, element)),
                [&](Button& button) { button.m_ForegroundIfGrabbed = foreground; });
}

// Reads the button's own flag. The m_GrabbedElement that SetButtonGrabbed keeps is a second
// record, and neither function touches the other's.
bool UIManager::IsButtonGrabbed(const char* window, const char* element) const {
    const Button* button = AsButton(FindElement(window, element));
    return button && button->m_Grabbed;
}

// The manager holds one element at most. Once it has one, a further call gives false even for the
// same element; null must come between. Null itself is accepted even when nothing is held.
bool UIManager::SetButtonGrabbed(UIElement* element) {
    if (element && m_GrabbedElement) return false;
    m_GrabbedElement = element;
    return true;
}

// While an element is held, it alone may take the focus, so that no other button gets it during
// the drag. UINavigator::CanTake asks this last of a candidate.
bool UIManager::AllowFocusChange(const UIElement* element) const {
    return element && element->AcceptsFocus() && (!m_GrabbedElement || m_GrabbedElement == element);
}

bool UIManager::StartAnimation(const char* window, const char* storyboard, EAnimPlayMode mode, bool loop, float speed,
                               AnimCallback callback, void* user, float offset) {
    return StartAnimation(window, storyboard, AnimPlayback{mode, loop, speed, callback, user, offset});
}

bool UIManager::StartAnimation(const char* window, const char* storyboard, const AnimPlayback& playback) {
    return With(FindStoryboard(GetWindow(window), storyboard), [&](Storyboard& found) { found.StartAnim(playback); });
}

// Takes no callback and no offset, unlike StartAnimation; whoever needs those must start the
// storyboard anew, which ends the earlier run with `stopped`.
bool UIManager::ModifyAnimation(const char* window, const char* storyboard, EAnimPlayMode mode, bool loop, float speed,
                                bool rewind) {
    return With(FindStoryboard(GetWindow(window), storyboard), [&](Storyboard& found) {
        found.SetPlayMode(mode, loop, rewind);
        found.SetPlaySpeed(speed);
    });
}

bool UIManager::PauseAnimation(const char* window, const char* storyboard, float position) {
    return With(FindStoryboard(GetWindow(window), storyboard), [&](Storyboard& found) { found.PauseAnim(position); });
}

// True for a storyboard that was found, playing or not, whereas StopAnimations is true only when
// something was playing.
bool UIManager::StopAnimation(const char* window, const char* storyboard) {
    return With(FindStoryboard(GetWindow(window), storyboard), [](Storyboard& found) { found.StopAnim(); });
}

bool UIManager::StopAnimations(const char* window) {
    Window* found = GetWindow(window);
    return found && found->GetResources().StopAnimations();
}

uint32_t UIManager::GetNumberOfAnimationsPlaying(const char* window, const char* storyboard) const {
    const Storyboard* found = FindStoryboard(GetWindow(window), storyboard);
    return found ? found->GetNumberPlaying() : 0;
}

// A missing storyboard gives 0 seconds, so test the result before dividing by it.
float UIManager::GetMaxAnimTime(const char* window, const char* storyboard) const {
    const Storyboard* found = FindStoryboard(GetWindow(window), storyboard);
    return found ? found->GetMaxAnimTime() : 0;
}

void UIManager::EnumerateWindowAnimations(const char* window, EnumAnimCallback callback) {
    With(GetWindow(window), [&](const Window& found) { found.EnumerateAnimations(window, callback); });
}

}  // namespace Plova
