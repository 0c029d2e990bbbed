// The one manager of the remotes: opens the HOME menu and feeds the developers' menus.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/console/pad.h"

namespace InputDevices {

class CWiiControlManager : public RWS::CEventHandler {
public:
    // Why no remote may rumble now.
    enum eRumblePause : uint32_t {
        rpLogic = 0x1,          // the game is paused
        rpLoadingScreen = 0x2,  // between two zones
        rpTitleScreen = 0x4,    // the front end's screen between them
    };

    static void Create();
    static void Release();
    static CWiiControlManager* GetInst();  // null without one

    void HandleEvents(RWS::CMsg& msg) override;

    bool RumbleEnabled() const { return m_rumblePausedFlags == 0; }
    void SetRumblePauseFlags(eRumblePause why) { m_rumblePausedFlags |= why; }
    void ClrRumblePauseFlags(eRumblePause why) { m_rumblePausedFlags &= ~why; }
    void StopAllPadRumble() const;

private:
    CWiiControlManager();
    ~CWiiControlManager() override;
    bool OpensHomeMenu(uint32_t buttons);
    float GetStick(int8_t WPADFSStatus::*axis) const;

    float mHomeMenuDebounce = 0;  // seconds until HOME can open the menu again
    uint32_t m_rumblePausedFlags = 0;
    WPADFSStatus m_samples[16]{};
};

}  // namespace InputDevices
