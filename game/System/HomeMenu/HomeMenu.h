// The system menu behind the HOME button: go on, rumble, restart, quit.
//
// While it is open the game is paused and the interface frozen. Whoever must not be interrupted bans it for as long; a
// refused press shows an icon instead. Main thread only.
#pragma once

#include <cstdint>

enum eHomeMenuBanTypes : uint32_t {
    eHBB_LoadSave = 0x1,
    eHBB_BootSequence = 0x2,
    eHBB_HUD = 0x4,
    eHBB_FMV = 0x8,
    eHBB_Fade = 0x10,
    eHBB_UIScreen = 0x20,
};

void DisableHomeMenu(eHomeMenuBanTypes why);
void EnableHomeMenu(eHomeMenuBanTypes why);

bool IsHomeMenuOpen();
void ShowHomeMenu();    // unless it is banned
void UpdateHomeMenu();  // one step: the open menu in a camera update of its own, the icon within the present one
void EndHomeMenu();
