// The front end's screens. There are none yet.
#pragma once

enum EScreen {
    EScreen_Start = 1,  // the title
    EScreen_Main = 4,   // the map
};

class UIScreenManager {
public:
    static UIScreenManager* GetInstance() { return nullptr; }
    void LoadUIAssets() {}
    void TriggerNewScreen(EScreen, bool) {}

    void StartScreenBetweenZones() {}
    bool IsScreenBetweenZonesReadyForTransition() const { return true; }
    bool CanPause() const { return true; }
    void EnablePauseMenu(int /*pad*/) {}
    bool CurrentScreenRequiresPointer() const { return false; }
    bool AllowCursor() const { return false; }
    bool GetUIActive() const { return false; }
    bool GetPauseMenuActive() const { return false; }
};
