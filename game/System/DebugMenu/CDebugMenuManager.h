// What the debug menu knows while it runs: its tree, which line is selected, and which buttons are held.
#pragma once

#include <vector>

#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/DebugMenu/HeldButton.h"
#include "platform/rw/math/RwTypes.h"

struct RwCamera;

namespace RWS::DebugMenu {

class CDebugMenuManager {
public:
    static CDebugMenuManager& GetInst();

    // The menu and what is written beside it, into the camera's picture. For the end of each frame.
    void Render(RwCamera* camera);

    CEntry& GetRoot() { return m_root; }
    void Remove(CEntry* entry);
    static void RemoveOverlaysOf(const void* object, size_t size);  // those whose switch lies in it
    void Reset();                                                   // as it was before anybody used it

    bool IsActive() const { return m_active; }
    void SetActive(bool active);
    void SetPauseHook(void (*hook)(bool paused)) { m_pauseHook = hook; }
    void PadInput(ButtonID button, float value);

    // The entries that are on the screen when there is room for all, from the top.
    std::vector<CEntry*> GetVisible();
    CEntry* GetSelected();  // null when the menu is empty

private:
    void DrawEntries();
    void Press(ButtonID button);
    void Move(int lines);

    CEntry m_root{"", nullptr};
    CEntry* m_selected = nullptr;
    bool m_active = false;
    void (*m_pauseHook)(bool paused) = nullptr;
    HeldButton m_buttons[kButtonCount];
    RwV2d m_shift;
};

}  // namespace RWS::DebugMenu
