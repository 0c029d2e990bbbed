#include "game/System/HomeMenu/HomeMenu.h"

#include "game/PauseManager/PauseManager.h"

static uint32_t s_bans = 0;
static bool s_open = false;

void DisableHomeMenu(eHomeMenuBanTypes why) { s_bans |= why; }
void EnableHomeMenu(eHomeMenuBanTypes why) { s_bans &= ~why; }

bool IsHomeMenuOpen() { return s_open; }

void ShowHomeMenu() {
    if (s_open || s_bans) return;
    s_open = true;
    Pause::gPauseManager.SetPaused(Pause::ePC_HomeMenu);
}

void UpdateHomeMenu() {}

void EndHomeMenu() {
    if (!s_open) return;
    s_open = false;
    Pause::gPauseManager.SetUnPaused(Pause::ePC_HomeMenu);
}
