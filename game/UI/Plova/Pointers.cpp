/*
 * Polls both remotes once per update and tells which button of the last picture each one points
 * at. Drawing fills the list: BeginPicture empties it, NoteDrawn appends in drawing order, and
 * GetButtonUnder searches it from the end. The list holds plain pointers, so Forget must run
 * before a window's buttons are destroyed.
 */
#include "game/UI/Plova/Pointers.h"

#include <ranges>
#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/PadPresses.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/Window.h"

namespace Plova {

void Pointers::Update(float seconds) {
    mbMouseOverAnyButton = false;
    for (uint32_t remote = 0; remote < kNumRemotes; ++remote) {
        Update(remote, m_pointers[remote], seconds);
        if (GetButtonUnder(remote)) mbMouseOverAnyButton = true;
    }
}

void Pointers::Update(uint32_t remote, Pointer& pointer, float seconds) {
    constexpr float kDoubleClick = 0.5f;
    InputDevices::GetPointerPosition query{remote};
    RWS::SendMsg(InputDevices::GetPointerPositionEvent, &query);
    const uint32_t held = UI::GetHeldButtons(static_cast<int>(remote));
    // A press needs a button that was up at the last poll. The stored state starts with all bits
    // set, so what is already down at the first poll is not one.
    const bool pressed = held & ~std::exchange(pointer.held, held);
    if (pressed) pointer.clicks = query.clicked;
    const bool clicked = pressed && pointer.clicks;
    // A double click's second half isn't meant for what the first one has uncovered.
    pointer.doubleClick -= seconds;
    pointer.LeadingPointer::Update(query.GetSight(), {query.pos.x, query.pos.y}, clicked && pointer.doubleClick <= 0);
    // Withheld clicks restart the time too: with clicks at 0, 0.3 and 0.6 seconds from a pointer
    // that leads, the second and the third both find 0.2 left, and just the first gets through.
    if (clicked && pointer.Leads()) pointer.doubleClick = kDoubleClick;
    // The right stick lets it appear in the middle. What is held by then must not jump.
    const RwV2d place = pointer.GetPlace(), middle{gREVCurrentEFBWidth / 2.0f, gREVCurrentEFBHeight / 2.0f};
    if (!pointer.IsSeen() && place.x == 0 && place.y == 0) pointer.SetPlace(middle);
}

bool Pointers::StaysOn(const Button& button, uint32_t remote) const {
    const Pointer& pointer = m_pointers[remote];
    return !pointer.Leads() || (pointer.IsSeen() && button.CoversPixel(pointer.GetPlace()));
}

Button* Pointers::GetButtonUnder(uint32_t remote) const {
    if (!m_pointers[remote].IsSeen()) return nullptr;
    for (Button* button : m_drawn | std::views::reverse) {
        Window& window = button->GetWindow();
        // A button that fails here does not shield those beneath it; the search goes on down.
        if (button->IsReachable() && window.IsEnabled() && window.GetNavigator().Hears(remote) &&
            button->CoversPixel(GetPosition(remote))) {
            return button;
        }
    }
    return nullptr;
}

void Pointers::BeginPicture() {
    for (Button* button : m_drawn) button->SetDrawn(false);
    m_drawn.clear();
}

void Pointers::NoteDrawn(Button& button) {
    button.SetDrawn(true);
    m_drawn.push_back(&button);
}

void Pointers::Forget(const Window& window) {
    std::erase_if(m_drawn, [&](const Button* button) { return &button->GetWindow() == &window; });
}

}  // namespace Plova
