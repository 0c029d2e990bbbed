/*
 * Opens, runs and closes the HOME menu and holds the game meanwhile. The game is held for two
 * reasons, an open menu or a lost window focus; the first to come calls HoldGame and the last to
 * go calls ReleaseGame, so the saved state is neither overwritten nor restored too early. Bans
 * block both from starting, and an attempt to open the menu then shows an icon for a while.
 * UpdateHomeMenu passes the menu's choice to Choose, which may close the menu.
 */
#include "game/System/HomeMenu/HomeMenu.h"

#include <optional>

#include "game/Objects/Settings/Options.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Manager.h"
#include "game/System/HomeMenu/CHomeMenu.h"
#include "game/System/Types/MenuPainter.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/MenuUtils.h"
#include "platform/console/pad.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwTexture.h"

namespace {

constexpr int64_t kIconTime = 2'000'000'000;  // nanoseconds

// One bit for each reason. Bans aren't counted: a reason set twice is lifted by a single
// EnableHomeMenu.
uint32_t s_bans = 0;
bool s_iconAllowed = true;
bool s_frozenWithoutMenu = false;
int64_t s_iconEnd = 0;
std::optional<CHomeMenu> s_menu;
bool s_forsaken = false;  // the game is held because the window has lost the focus
int64_t s_soundEnd = 0;   // of the menu's own sound; 0: none plays

float s_masterVolume = 1;
const Audio::MixerSettings* s_levelsSavedMixer = nullptr;  // the manager saves one mixer, and a level may need that

void HoldSound() {
    Audio::Manager& audio = *Audio::Manager::Instance();
    s_masterVolume = Audio::System::GetInstance()->GetMasterVolume();
    // Must be fetched before SaveMixerSettings, which takes the manager's only place. ReleaseSound
    // goes the other way: it restores the menu's save first and then hands the level's back.
    s_levelsSavedMixer = audio.GetSavedMixer();
    audio.SaveMixerSettings();
    audio.SetHomeMenuMixerSettings();
    audio.TurnOffWiiController();
    audio.PauseGame(Audio::FrozenPause);
}

void ReleaseSound() {
    // Continuing plays a confirm sound just before the release. Without this reset its end would
    // still be pending when the menu is next opened.
    s_soundEnd = 0;
    Audio::Manager& audio = *Audio::Manager::Instance();
    audio.ResumeGame(Audio::FrozenPause);
    audio.TurnOnWiiController();
    audio.RestoreMixerSettings();
    audio.SetSavedMixer(s_levelsSavedMixer);
    Audio::System::GetInstance()->SetMasterVolume(s_masterVolume);
}

void HoldGame() {
    // Read before the freeze below, or the interface would stay frozen after the menu.
    // HomeMenuSetUIFreezeState can change it in the meantime.
    s_frozenWithoutMenu = HUD::UI_Manager::IsFrozen();
    HUD::UI_Manager::FreezeUI(true);
    Pause::gPauseManager.SetPaused(Pause::ePC_HomeMenu);
    HoldSound();
}

void ReleaseGame() {
    HUD::UI_Manager::FreezeUI(s_frozenWithoutMenu);
    ReleaseSound();
    Pause::gPauseManager.SetUnPaused(Pause::ePC_HomeMenu);
}

void DrawBanIcon() {
    if (!s_iconAllowed || host::now() >= s_iconEnd) return;
    const RwTexture* icon = RWS::Utils::FindTexture("HomeButtonBan");
    if (icon) MenuPainter().Picture(RwTextureGetRaster(icon), {40, 32, 64, 64});
}

// The interface is as silent as the game: it is let through for as long as one of the menu's own sounds takes.
void PlaySound(const char* name) {
    constexpr int64_t kLongest = 500'000'000;  // nanoseconds
    Audio::Manager::Instance()->PauseCategory(Audio::Categories::UI, false);
    UI::PlayMenuSound(name);
    s_soundEnd = host::now() + kLongest;
}

void EndSound() {
    if (s_soundEnd == 0 || host::now() < s_soundEnd) return;
    s_soundEnd = 0;
    Audio::Manager::Instance()->PauseCategory(Audio::Categories::UI, true);
}

void Choose(CHomeMenu::eChoice choice) {
    // Comes before the choice is carried out, since eContinue ends the hold on the sound, and that
    // clears s_soundEnd.
    if (choice != CHomeMenu::eNothing) PlaySound("AFX_UI_menu/AFX_UI_menu_confirm");
    switch (choice) {
        case CHomeMenu::eNothing:
            break;
        case CHomeMenu::eContinue:
            EndHomeMenu();
            break;
        case CHomeMenu::eRumble:
            host::rumbleEnabled() = !host::rumbleEnabled();
            break;
        // The menu stays until a profile that is being written is complete.
        case CHomeMenu::eRestart:
            host::request(host::Request::Reset);
            break;
        case CHomeMenu::eQuit:
            host::request(host::Request::Close);
            break;
    }
}

}  // namespace

void DisableHomeMenu(eHomeMenuBanTypes why) { s_bans |= why; }
void EnableHomeMenu(eHomeMenuBanTypes why) { s_bans &= ~why; }
void AllowRenderBanIcon(bool allow) { s_iconAllowed = allow; }
void HomeMenuSetUIFreezeState(bool frozen) { s_frozenWithoutMenu = frozen; }

bool IsHomeMenuOpen() { return s_menu || s_forsaken; }
bool IsHomeMenuSeen() { return s_menu.has_value(); }

void ShowHomeMenu() {
    if (s_menu) return;
    if (s_bans) {
        s_iconEnd = host::now() + kIconTime;
        return;
    }
    // Asked before the menu exists, as it would count as open itself. If the lost focus already
    // holds the game, only the menu is added.
    if (!IsHomeMenuOpen()) HoldGame();
    s_menu.emplace();
}

void CheckHomeButtonInput() {
    host::pollDevices();  // nobody else does while a zone loads
    KPADStatus status;
    if (KPADRead(0, &status, 1) && (status.hold & WPAD_BUTTON_HOME)) ShowHomeMenu();
}

void EndHomeMenu() {
    if (!s_menu) return;
    s_menu.reset();
    // Without the focus the game stays held, and FollowWindowFocus releases it later.
    if (!s_forsaken) ReleaseGame();
    Settings::Options::RestoreGameSettings();
    Settings::Options::LoadSystemSettings();
}

// What bans the menu, like saving and loading, goes on first.
void FollowWindowFocus() {
    const bool forsaken = host::isForsaken();
    // While a ban lasts, s_forsaken stays unchanged, so the next call sees the difference again
    // and holds the game once the ban is lifted.
    if (forsaken == s_forsaken || (forsaken && s_bans)) return;
    if (!IsHomeMenuOpen()) HoldGame();
    s_forsaken = forsaken;
    // The flag is set between the two questions, so each sees the state on its side of the change.
    // With the menu open, neither holds nor releases anything.
    if (!IsHomeMenuOpen()) ReleaseGame();
}

void UpdateHomeMenu() {
    if (s_forsaken && !s_menu) return;
    if (!s_menu) return DrawBanIcon();
    EndSound();
    const int selected = s_menu->GetSelected();
    const CHomeMenu::eChoice choice = s_menu->Update();
    if (s_menu->GetSelected() != selected) PlaySound("AFX_UI_menu/AFX_UI_CC_Highlight");
    if (RwCamera* camera = RwCameraBeginUpdate(RWS::MainLoop::GetUpdateData()->Camera)) {
        s_menu->Draw();
        RwCameraEndUpdate(camera);
    }
    // Comes last because eContinue destroys the menu, which the lines above still use. If the
    // camera can't begin, the frame goes undrawn but the choice still counts.
    Choose(choice);
}
