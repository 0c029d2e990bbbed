#include "game/UI/Hud/LaunchZone.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Audio/Manager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace HUD {

void LaunchZone(const char* zoneName, const char* filter, int) {
    Audio::Manager::Instance()->DisableSfx();
    // What the menus and their loading screen would have done on the way here.
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->SetHudVisibilityLock(false);
    UI_Manager::PadStatus::EnableDetection(true);
    CZoneManager::GetInstance()->Activate(zoneName, filter, &CZoneManager::sDefaultTransitionIn,
                                          &CZoneManager::sDefaultTransitionOut);
}

}  // namespace HUD
