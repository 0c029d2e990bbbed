// The front end's screens. There are none yet.
#pragma once

enum EScreen {
    EScreen_Start = 1,  // the title
    EScreen_Main = 4,   // the map
};

class UIScreenManager {
public:
    static UIScreenManager* GetInstance() { return nullptr; }
    void TriggerNewScreen(EScreen, bool) {}

    void StartScreenBetweenZones() {}
    bool IsScreenBetweenZonesReadyForTransition() const { return true; }
    bool GetUIActive() const { return false; }
    bool GetPauseMenuActive() const { return false; }
};
