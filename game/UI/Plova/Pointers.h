// The pointers of the two remotes, and the buttons that they can meet: those of the last picture, as they were drawn.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/rw/math/RwTypes.h"

namespace Plova {

class Button;
class Window;

inline constexpr uint32_t kNumRemotes = 2;

class Pointers {
public:
    void Update();  // asks the remotes

    // In pixels of the frame buffer; where it was last when it doesn't point.
    RwV2d GetPosition(uint32_t remote) const { return m_pointers[remote].position; }
    void SetPosition(uint32_t remote, RwV2d position) { m_pointers[remote].position = position; }

    // A pointer leads its remote's focus from when it moves until somebody else says where the focus is.
    bool Leads(uint32_t remote) const { return m_pointers[remote].leads; }
    void Yield(uint32_t remote);

    Button* GetButtonUnder(uint32_t remote) const;  // the topmost that this remote may use
    bool IsOverAnyButton() const { return mbMouseOverAnyButton; }

    void BeginPicture();
    void NoteDrawn(Button& button);
    std::span<Button* const> GetDrawnButtons() const { return m_drawn; }  // the topmost last
    void Forget(const Window& window);

private:
    struct Pointer {
        RwV2d position{}, rest{};  // it has moved when it is far enough from where it rested
        bool points = false, leads = false;
    };

    Pointer m_pointers[kNumRemotes];
    std::vector<Button*> m_drawn;
    bool mbMouseOverAnyButton = false;
};

}  // namespace Plova
