#include "game/UI/Plova/Pointers.h"

#include <cmath>
#include <ranges>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/Window.h"

namespace Plova {

void Pointers::Update() {
    constexpr float kTremble = 4;  // pixels
    mbMouseOverAnyButton = false;
    for (uint32_t remote = 0; remote < kNumRemotes; ++remote) {
        InputDevices::GetPointerPosition query{remote};
        RWS::SendMsg(InputDevices::GetPointerPositionEvent, &query);
        Pointer& pointer = m_pointers[remote];
        pointer.points = query.pos.z != -1;
        if (!pointer.points) {
            pointer.leads = false;
            // The right stick lets it appear in the middle. What is held by then must not jump.
            const RwV2d middle{gREVCurrentEFBWidth / 2.0f, gREVCurrentEFBHeight / 2.0f};
            if (pointer.position.x == 0 && pointer.position.y == 0) pointer.position = middle;
            continue;
        }
        pointer.position = {query.pos.x, query.pos.y};
        if (std::hypot(pointer.position.x - pointer.rest.x, pointer.position.y - pointer.rest.y) > kTremble) {
            pointer.leads = true;
        }
        if (pointer.leads) pointer.rest = pointer.position;
        if (GetButtonUnder(remote)) mbMouseOverAnyButton = true;
    }
}

void Pointers::Yield(uint32_t remote) { m_pointers[remote].leads = false; }

Button* Pointers::GetButtonUnder(uint32_t remote) const {
    if (!m_pointers[remote].points) return nullptr;
    for (Button* button : m_drawn | std::views::reverse) {
        Window& window = button->GetWindow();
        if (button->IsReachable() && window.IsEnabled() && window.GetNavigator().Hears(remote) &&
            button->CoversPixel(m_pointers[remote].position)) {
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
