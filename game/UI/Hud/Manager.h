// The in-game display's one manager. So far there is nothing to show.
#pragma once

namespace HUD {

class Manager {
public:
    static Manager* GetInst() {
        static Manager manager;
        return &manager;
    }
    void StartLoadingScreen(const char*, float) {}
    bool PlzWait() const { return false; }  // the loading screen is about to be shown
};

}  // namespace HUD
