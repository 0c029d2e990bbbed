// The map's test mode: "Play" wins a level on the spot.
#include <utility>

#include "game/PersistantData/SaveDataValue.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"

void CDiveziVaroze::AddDebugEntries() {
    using RWS::DebugMenu::Add;
    static float buttonScaleTest = 3;
    RWS::DebugMenu::CEntry* folder = Add("MapScreen", Add("UI"));
    Add("Toggle Test Mode", s_mainMapTesting, folder);
    Add("Path Speed Modifier", scPathSpeedModifier, folder);
    Add("Map Button Scale Test", buttonScaleTest, folder);
}

void CDiveziVaroze::UpdateInTestingMode() {
    if (const int next = GetLastStoryLevelPlayed() + 1; next > mLatestDisplayedLevel) {
        SetLatestDisplayedLevel(next);
        Settings::SetSaveDataValue(kSavedIn, "MapLevelsUnlocked", int{mLatestDisplayedLevel},
                                   PersistantData::ESDG_Full);
    }
    UpdateMapVisibilityForAllLocationButtons();
    if (std::exchange(m_transition, false)) PlayNextPathAnims();
    SetBlipPositionToLatestButton();
}
