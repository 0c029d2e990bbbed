// Who holds the game paused: any bit pauses it, clearing the last one lets it run.
#pragma once

#include <cstdint>

namespace Pause {

enum ePauseControllers : uint32_t {
    ePC_Default = 0x1,
    ePC_MessageBox = 0x2,
    ePC_HUD = 0x4,
    ePC_Zone = 0x8,
    ePC_UIScreen = 0x10,
    ePC_HomeMenu = 0x20,
    ePC_Fade = 0x40,
    ePC_PadDisconnect = 0x80,
    ePC_ScreenText = 0x100,
    ePC_DebugMenu = 0x200,
    ePC_PauseMenu = 0x400,
    ePC_FMV = 0x800,
};

class PauseManager {
public:
    void SetPaused(uint32_t bits);
    void SetUnPaused(uint32_t bits);
    bool IsFlagSet(uint32_t bits) const { return (m_bits & bits) != 0; }

private:
    void Apply();
    uint32_t m_bits = 0;
};

extern PauseManager gPauseManager;

}  // namespace Pause
