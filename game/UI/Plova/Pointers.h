// The pointers of the two remotes, and the buttons that they can meet: those of the last picture, as they were drawn.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "game/System/Types/LeadingPointer.h"

namespace Plova {

class Button;
class Window;

inline constexpr uint32_t kNumRemotes = 2;

class Pointers {
public:
    void Update(float seconds);  // asks the remotes

    // In pixels of the frame buffer; where it was last when it doesn't point.
    RwV2d GetPosition(uint32_t remote) const { return m_pointers[remote].GetPlace(); }
    void SetPosition(uint32_t remote, RwV2d position) { m_pointers[remote].SetPlace(position); }

    // One that leads takes the focus along.
    bool Leads(uint32_t remote) const { return m_pointers[remote].Leads(); }
    void Yield(uint32_t remote) { m_pointers[remote].Yield(); }
    // Whether the newest press is its own: that means what lies under it, and beside the buttons nothing.
    bool Clicks(uint32_t remote) const { return m_pointers[remote].clicks; }
    // Whether a button that has the focus is pointed at. One that a pointer has left keeps the focus.
    bool StaysOn(const Button& button, uint32_t remote) const;

    Button* GetButtonUnder(uint32_t remote) const;  // the topmost that this remote may use
    bool IsOverAnyButton() const { return mbMouseOverAnyButton; }

    void BeginPicture();
    void NoteDrawn(Button& button);
    std::span<Button* const> GetDrawnButtons() const { return m_drawn; }  // the topmost last
    void Forget(const Window& window);

private:
    struct Pointer : LeadingPointer {
        uint32_t held = ~0u;
        bool clicks = false;
        float doubleClick = 0;  // seconds that are left for the second half of one
    };
    static void Update(uint32_t remote, Pointer& pointer, float seconds);

    Pointer m_pointers[kNumRemotes];
    std::vector<Button*> m_drawn;
    bool mbMouseOverAnyButton = false;
};

}  // namespace Plova
