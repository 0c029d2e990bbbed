#include "game/UI/Screens/Level/LevelEnd.h"

#include "game/LoadSave/LoadSave.h"
#include "game/Objects/CrystalConsole/CrystalConsole.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace LevelEnd {

void HideDisplay() {
    auto* display = UIComponents::CUIHud::GetInstance();
    if (!display) return;
    display->HideKeeper();
    display->SetVisible(false);
    display->HideBossHealth();
    display->SetHudVisibilityLock(true);
    display->StopLowHealthSound();
}

void Save() {
    if (CrystalConsole* console = CrystalConsole::Instance()) console->SetProfileData();
    RWS::SendMsg(LoadSave::FullSaveGame);
}

void SaveUnfinished() {
    ProgressTracking::CopyZoneStatsToTrackerParams unfinished{CZoneManager::GetInstance()->GetActiveZone(), false};
    if (unfinished.p_zone) RWS::SendMsg("CopyZoneStatsToTracker", &unfinished);
    Save();
}

}  // namespace LevelEnd
