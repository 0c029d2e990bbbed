// A window's focus, one for each remote, and what the remotes' buttons do to the button that has it.
//
// The focus follows whoever spoke last: the pointer once it has moved, else the direction pad, the stick or the game.
// - Under a pointer that leads, the topmost button gets it. Beside them the last one keeps it, but a click does
// nothing.
// - The second half of a double click doesn't take it back from the game, which has answered the first.
// - A direction follows the file's link, or else goes to the nearest button that way. A link to itself holds the focus.
// Left and right stay in a row as long as there is something.
// - While nobody has it, the first direction gives it to the button that had it last, or to the first one.
// - While a question is open, only the buttons within it can have the focus.
// Only buttons that were seen in the last picture can be reached and pressed. What is held down already when a window
// begins to listen is no press.
#pragma once

#include <cstdint>
#include <string>

#include "game/UI/Plova/Pointers.h"
#include "game/UI/Plova/UIElement.h"
#include "game/UI/Plova/UIEvent.h"

namespace Plova {

class UINavigator {
public:
    explicit UINavigator(Window& window) : m_window(window) {}

    bool SetButton(Button* button, uint32_t remote);  // null takes the focus away
    Button* GetButton(uint32_t remote) const;         // that has the remote's focus now

    void SetQuestion(const UIElement* question);  // an element of this window's file; null: there is none
    bool IsOpenTo(const Button& button) const;

    void SetNavigationEnabled(bool enabled) { mNavigationEnabled = enabled; }
    void SetPadMask(uint32_t mask) { mPadMask = mask; }
    uint32_t GetPadMask() const { return mPadMask; }
    bool Hears(uint32_t remote) const { return mPadMask >> remote & 1; }
    uint32_t GetLastPadPressed() const { return m_lastPadPressed; }
    void SetCancelEventString(const char* text) { mOnCancelEventString = text; }
    void PerformLinking();

    void Update(float seconds);
    void StopListening();  // updates are going to be left out

private:
    static constexpr uint32_t kAllHeld = ~0u;

    struct Remote {
        Button* mButton = nullptr;  // that has the focus or had it last
        uint32_t m_uiLastPressMask = kAllHeld;
        bool accepting = false;  // this window saw accept go down
    };

    void UpdateRemote(uint32_t remote, float seconds);
    void FollowPointer(uint32_t remote);
    void UseButton(uint32_t remote, uint32_t held, uint32_t pressed);
    void StopListening(uint32_t remote);
    void Move(uint32_t remote, ENavDir direction);
    bool CanTake(const Button* button, uint32_t remote) const;
    Button* FindFirst(uint32_t remote) const;
    Button* FindNearest(const Button& from, ENavDir direction, uint32_t remote) const;

    Window& m_window;
    Remote m_remotes[kNumRemotes];
    const UIElement* m_question = nullptr;
    std::string mOnCancelEventString;
    OwnedPtr<UIEvent> mOnCancelEvent;  // nothing cancels a window
    bool mNavigationEnabled = true;
    uint32_t m_lastPadPressed = 0;
    uint32_t mPadMask = 1;
};

}  // namespace Plova
