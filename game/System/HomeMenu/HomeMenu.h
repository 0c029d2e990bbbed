// The system menu behind the HOME button: go on, rumble, begin anew, quit.
//
// While it is open the game is paused. Whoever must not be interrupted bans it for as long; a refused press shows an
// icon instead. A window that has lost the focus holds the game in the same way: then it counts as open, unseen. Main
// thread only.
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
void AllowRenderBanIcon(bool allow);

bool IsHomeMenuOpen();
bool IsHomeMenuSeen();        // it has a pointer of its own
void ShowHomeMenu();          // unless it is banned
void CheckHomeButtonInput();  // for pictures that are drawn while no tick runs: opens it when HOME is pressed
void EndHomeMenu();
void FollowWindowFocus();                    // for every frame
void HomeMenuSetUIFreezeState(bool frozen);  // in which it leaves the interface, which it freezes while it is open

// One step. Open, it draws itself over the finished picture; closed, only the icon, within the present camera update.
void UpdateHomeMenu();
