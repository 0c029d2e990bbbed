/*
 * Turns one status sample of a remote into input for the boot menu, the debug menu and the flying
 * camera. Nothing is remembered between calls: while a menu is open it gets the held and the
 * released buttons alike, so a release arrives as 0. FeedBootMenu and FeedDebugMenu return whether
 * their menu took the sample.
 */
#include "game/Controllers/Wii/DeveloperInput.h"

#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Players.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/Core/Build.h"

namespace InputDevices {

namespace DebugMenu = RWS::DebugMenu;

// Left and forward are positive.
static RwV2d GetMenuStick(const WPADFSStatus& status) {
    // The raw stick counts right as positive, hence the minus: pushed fully right it gives x = -1.
    return {-CWiiControlBehaviour::NormalizeStick(status.fsStickX),
            CWiiControlBehaviour::NormalizeStick(status.fsStickY)};
}

// A button's value is its bit.
static float GetMenuButton(const WPADFSStatus& status, WPADButton button) {
    return static_cast<float>(status.button & button);
}

// The target is a template parameter because one menu is reached through an object and the other
// through a free function. Select and close differ between the two, so the callers send those
// themselves.
template <class PadInput>
static void FeedMenu(PadInput padInput, const WPADFSStatus& status, RwV2d stick) {
    padInput(DebugMenu::MenuReset, GetMenuButton(status, WPAD_BUTTON_PLUS));
    padInput(DebugMenu::MenuX, stick.x);
    padInput(DebugMenu::MenuY, stick.y);
    padInput(DebugMenu::ItemLeft, GetMenuButton(status, WPAD_BUTTON_LEFT));
    padInput(DebugMenu::ItemRight, GetMenuButton(status, WPAD_BUTTON_RIGHT));
    padInput(DebugMenu::ItemUp, GetMenuButton(status, WPAD_BUTTON_UP));
    padInput(DebugMenu::ItemDown, GetMenuButton(status, WPAD_BUTTON_DOWN));
}

bool FeedBootMenu(const WPADFSStatus& status) {
    auto* menu = BootMenu::CBootMenuManager::GetInstance();
    if (!kDeveloper || !menu || !menu->IsActive()) return false;
    FeedMenu([=](auto button, float value) { menu->PadInput(button, value); }, status, GetMenuStick(status));
    menu->PadInput(DebugMenu::ItemSelect, GetMenuButton(status, WPAD_BUTTON_A));
    return true;
}

bool FeedDebugMenu(const WPADFSStatus& status) {
    if (!DebugMenu::IsActive()) return false;
    // While the camera flies the stick belongs to it, so the menu gets 0, 0 and its cursor stays
    // put.
    const bool flying = Camera::CCameraDirector::Instance()->IsFlyCamEnabled();
    FeedMenu(DebugMenu::PadInput, status, flying ? RwV2d{} : GetMenuStick(status));
    DebugMenu::PadInput(DebugMenu::MenuClose, GetMenuButton(status, WPAD_BUTTON_2));
    return true;
}

void FeedDebugMenuOpener(const WPADFSStatus& status) {
    // This sends 1 or 0 instead of the button's bit. The same button is MenuClose in
    // FeedDebugMenu, which sends nothing while the menu is closed.
    DebugMenu::PadInput(DebugMenu::MenuOpen, status.button & WPAD_BUTTON_2 ? 1.0f : 0.0f);
}

static void BringPlayersToFlyCam(Camera::CCameraDirector& director) {
    const RwMatrix& place = director.GetFlyCamMatrix();
    // Without the height the players face level: a view along (0.6, -0.8, 0) becomes (1, 0, 0).
    NVec3 forward(place.at.x, 0, place.at.z);
    forward.Normalize();
    // The branch for plus in FeedFlyCam sets neither move nor aim, so the last stick values would
    // otherwise stay in force.
    director.SetFlyCamMove(0, 0);
    director.SetFlyCamAim(0, 0);
    Characters::TeleportPlayers(place.pos, forward);
}

void FeedFlyCam(const WPADFSStatus& status) {
    constexpr float kStickGain = 5, kClimb = 4;
    auto* director = Camera::CCameraDirector::Instance();
    if (!kDeveloper || !director) return;
    const RwV2d stick = GetMenuStick(status);
    // Z goes before plus, and plus before plain flying. Each stick mode zeroes the other's values,
    // or the camera would go on drifting while it turns.
    if (status.button & WPAD_BUTTON_Z) {
        director->SetFlyCamAim(kStickGain * stick.x, kStickGain * stick.y);
        director->SetFlyCamMove(0, 0);
    } else if (status.button & WPAD_BUTTON_PLUS) {
        if (director->IsFlyCamEnabled()) BringPlayersToFlyCam(*director);
    } else if (!director->IsPlayerControlEnabled()) {
        director->SetFlyCamAim(0, 0);
        director->SetFlyCamMove(kStickGain * stick.x, kStickGain * stick.y);
    }
    // In an open menu up and down choose items, so they must not lift the camera too.
    if (DebugMenu::IsActive()) return;
    director->SetFlyCamVertical((status.button & WPAD_BUTTON_UP ? kClimb : 0) -
                                (status.button & WPAD_BUTTON_DOWN ? kClimb : 0));
}

}  // namespace InputDevices
