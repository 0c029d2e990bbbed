#include "game/Objects/Spawning/Waves/CSpawnerControllerMonitor.h"

#include "game/Objects/Spawning/Waves/CSpawnerController.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace Spawning {

static void ShowControllerStatistics() {
    RWS::DebugMenu::OverlayText("Spawner Controller Stats:");
    for (unsigned i = 0; i < gSpawnerControllerMonitor.GetNumSpawnerControllers(); ++i) {
        unsigned registered, active, dead, count, max;
        gSpawnerControllerMonitor.GetSpawnerController(i)->GetControllerInfo(registered, active, dead, count, max);
        RWS::DebugMenu::OverlayText("Reg(%d) Active(%d) Dead(%d) Count(%d) Max(%d)", registered, active, dead, count,
                                    max);
    }
}

void CSpawnerControllerMonitor::RegisterSpawner(CSpawnerController* controller) {
    mSpawners.push_back(controller);
    RWS::DebugMenu::AddOverlay(ShowControllerStatistics, RWS::DebugMenu::g_showStatistics);
}

void CSpawnerControllerMonitor::UnregisterSpawner(CSpawnerController* controller) {
    std::erase(mSpawners, controller);
    if (mSpawners.empty()) RWS::DebugMenu::RemoveOverlay(ShowControllerStatistics);
}

}  // namespace Spawning
