// The whole program over two small zones and the pictures that the HUD reads.
#pragma once

#include <string>

#include "game/PauseManager/PauseManager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "platform/rw/materials/RwImage.h"
#include "tests/game/ZoneGame.h"
#include "tools/assets/pictures/PictureWriter.h"

class HudGame : public ZoneGame {
protected:
    static constexpr int kSecond = 30;  // frames

    HudGame() {
        for (const char* zone : {"EnForest11", "EnForest12"}) PutFile(zone, ZoneFile({Zone(), Ground()}));
        for (const char* name : {"Good_16x9.img", "strapA_English.img", "strapB_English.img"}) PutFile(name, Picture());
    }

    static Data Picture(int width = 16, int height = 8) {
        return assets::WritePicture({width, height, 32, std::vector<RwRGBA>(static_cast<size_t>(width) * height)});
    }
    static HUD::Manager& Hud() { return *HUD::Manager::GetInst(); }
    static void Travel(const char* zone, const char* picture = "Good") {
        const CZoneManager::sLoadingScreenData screen{picture};
        Zones().Activate(zone, nullptr, &CZoneManager::sDefaultTransitionIn, &CZoneManager::sDefaultTransitionOut,
                         &screen);
    }
    // The frames that it took, or -1.
    template <class Condition>
    static int Until(Condition holds, int seconds = 10) {
        for (int frame = 0; frame <= seconds * kSecond; ++frame, Frames()) {
            if (holds()) return frame;
        }
        return -1;
    }
    static bool HomeMenuOpens() {
        ShowHomeMenu();
        const bool opened = IsHomeMenuOpen();
        EndHomeMenu();
        return opened;
    }
    static bool IsPaused(uint32_t why = ~0u) { return Pause::gPauseManager.IsFlagSet(why); }
};
