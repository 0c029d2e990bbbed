#include "game/UI/Hud/LaunchZone.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Audio/Manager.h"

namespace HUD {

void LaunchZone(const char* zoneName, const char* filter, int) {
    if (auto* audio = Audio::Manager::Instance()) audio->DisableSfx();
    CZoneManager::GetInstance()->Activate(zoneName, filter, &CZoneManager::sDefaultTransitionIn,
                                          &CZoneManager::sDefaultTransitionOut);
}

}  // namespace HUD
