// The one manager of the remotes: an entity of the global stream, behind them.
//
// It hands the console's reports on to them, keeps the game to two, opens the HOME menu, and feeds the first one into
// the developers' menus and the display. Before and after that stream there is none.
#pragma once

#include "game/Controllers/InputSwitches.h"
#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

struct WPADFSStatus;
namespace RWS::MainLoop {
struct sUpdateData;
}

namespace InputDevices {

class CWiiControlManager : public RWS::Entity<CWiiControlManager, CBaseBehaviour> {
public:
    // Why no remote may rumble now.
    enum eRumblePause : uint32_t {
        rpLogic = 0x1,          // the game is paused
        rpLoadingScreen = 0x2,  // between two zones
        rpTitleScreen = 0x4,    // the front end's screen between them
    };

    CWiiControlManager();
    ~CWiiControlManager() override;
    static CWiiControlManager* GetInst() { return s_inst; }  // null without one

    // A stopped remote says nothing but HOME.
    static void StartController(int port);
    static void StopController(int port);

    bool RumbleEnabled() const { return m_rumblePausedFlags == 0; }
    void SetRumblePauseFlags(eRumblePause why) { m_rumblePausedFlags |= why; }
    void ClrRumblePauseFlags(eRumblePause why) { m_rumblePausedFlags &= ~why; }
    void StopAllPadRumble() const;

    static void UpdateUI(const WPADFSStatus* status);  // gives the stick to the display

    // For the console's callbacks.
    void OnPadConnect(int32_t channel, int32_t result);
    void OnPadExtension(int32_t channel, int32_t device);
    static CWiiControlBehaviour* FindPad(int port);  // null without it, or without a manager

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CWiiControlManager> kAttributes;
    static inline CWiiControlManager* s_inst = nullptr;

    void TellController(RWS::CMsg& msg);
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    bool OpensHomeMenu(uint32_t buttons, float seconds);
    static bool FeedFirstRemote(const WPADFSStatus& status);
    void PublishConnections() const;

    RWS::WeakPtr<CWiiControlBehaviour> mp_pad[kNumPorts];
    float mHomeMenuDebounce = 0;  // seconds until HOME can open the menu again
    uint32_t m_rumblePausedFlags = 0;
};

// What the console calls. They only store: no message goes out from here.
void PadConnectCallback(int32_t channel, int32_t result);
void PadExtensionCallback(int32_t channel, int32_t device);
void WPADInfoAsyncCallback(int32_t channel, int32_t result);

}  // namespace InputDevices
