#include "game/UI/Hud/LaunchZone.h"

#include "game/System/Core/Debug.h"

namespace HUD {

void LaunchZone(const char* zoneName, const char*, int) {
    RWS_WARNING("The zone \"" << zoneName << "\" can't be entered yet");
}

}  // namespace HUD
