/*
 * Ties the console's reports to the remote of their channel and, once per tick, passes on what the
 * remotes say. The remotes hand themselves over when the constructor asks for them by message.
 * Tick looks at HOME first, then feeds the first remote to whoever has a claim on it, and
 * publishes the connections last. The console's callbacks are free functions that look up the
 * manager on each call, since they can outlive it.
 */
#include "game/Controllers/CWiiControlManager.h"

#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/Controllers/Wii/DeveloperInput.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cManager.h"
#include "game/UI/UICore/MessageBox.h"

namespace InputDevices {

static constexpr float kHomeMenuDebounce = 0.5f;

const RWS::ClassId CWiiControlManager::kClassId =
    RWS::CClassFactory::Registrar<CWiiControlManager>("CWiiControlManager");

// Tick runs while the game is paused too, so HOME and the connection flags keep working then.
const RWS::AttributeTable<CWiiControlManager> CWiiControlManager::kAttributes = {
    {RWS::iMsgRunningTick, &CWiiControlManager::Tick},
    {RWS::iMsgPausedTick, &CWiiControlManager::Tick},
    {GetWiiControllerEvent, "GetWiiControllerEvent", &CWiiControlManager::TellController, ""},
    {RegisterWiiControllerEvent, "RegisterWiiControllerEvent", ""},
};

CWiiControlManager::CWiiControlManager() {
    RWS_ASSERT(!s_inst, "CWiiControlManager may have only one instance\n");
    // Set before the callbacks are registered, because they look for the manager here.
    s_inst = this;

    WPADInit();
    KPADInit();
    KPADEnableAimingMode(false);
    WiiControllerArray all;
    RWS::SendMsg(RegisterWiiControllerEvent, &all);
    for (uint32_t port = 0; port < kNumPorts; ++port) {
        // Stored before the callback is set, so that a report that comes at once finds its remote.
        // The pointer is weak and turns null when the remote goes, hence the tests everywhere
        // else.
        mp_pad[port] = all.p_controllers[port];
        KPADSetConnectCallback(static_cast<int32_t>(port), PadConnectCallback);
        if (port >= kNumPlayedPorts) WPADDisconnect(static_cast<int32_t>(port));
    }
}

CWiiControlManager::~CWiiControlManager() {
    // If a newer manager has taken the place, it stays.
    if (s_inst == this) s_inst = nullptr;
}

void CWiiControlManager::TellController(RWS::CMsg& msg) {
    auto* query = static_cast<GetWiiController*>(msg.pData);
    if (!query) return;
    RWS_ASSERT(query->port < kNumPorts, "Pad index out of range!");
    // For a port out of range the query is left as it came, so the sender should set its pointer
    // to null beforehand.
    if (query->port < kNumPorts) query->p_controller = mp_pad[query->port].GetNativePointer();
}

CWiiControlBehaviour* CWiiControlManager::FindPad(int port) {
    // The cast turns a negative port into a huge one, so a single comparison covers both ends: -1
    // becomes 4294967295.
    return s_inst && static_cast<uint32_t>(port) < kNumPorts ? s_inst->mp_pad[port].GetNativePointer() : nullptr;
}

void CWiiControlManager::StartController(int port) {
    if (CWiiControlBehaviour* pad = FindPad(port)) pad->Enable(true);
}

void CWiiControlManager::StopController(int port) {
    if (CWiiControlBehaviour* pad = FindPad(port)) pad->Enable(false);
}

void CWiiControlManager::StopAllPadRumble() const {
    for (int32_t channel = 0; channel < static_cast<int32_t>(kNumPorts); ++channel) {
        // Goes to the console directly, past the remotes' own objects, and skips channels on which
        // nothing is connected.
        if (WPADProbe(channel, nullptr) == WPAD_RESULT_OK) WPADControlMotor(channel, WPAD_MOTOR_STOP);
    }
}

void CWiiControlManager::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (IsHomeMenuOpen()) {
        mHomeMenuDebounce = kHomeMenuDebounce;  // HOME may be what closes it, and mustn't open it again
        return;
    }
    for (const auto& pad : mp_pad) {
        if (!pad || pad->GetState() != csOk) continue;
        const WPADFSStatus status = *pad->GetLastValidPadStatus();  // a copy: menus read the remote themselves
        if (OpensHomeMenu(status.button, frame.ActualFrameTick)) return;
        // When the front end is active the tick ends here, and the connection flags keep their
        // last values.
        if (pad->GetPort() == 0 && !FeedFirstRemote(status)) return;
    }
    PublishConnections();
}

bool CWiiControlManager::OpensHomeMenu(uint32_t buttons, float seconds) {
    if (mHomeMenuDebounce > 0) {
        mHomeMenuDebounce -= seconds;
        return false;
    }
    // HOME does nothing while B is held.
    if (!(buttons & WPAD_BUTTON_HOME) || (buttons & WPAD_BUTTON_B)) return false;
    mHomeMenuDebounce = kHomeMenuDebounce;
    ShowHomeMenu();
    return true;
}

// False: the front end has the remotes to itself.
bool CWiiControlManager::FeedFirstRemote(const WPADFSStatus& status) {
    FeedFlyCam(status);
    if (WZQFrontEnd::cManager::GetInst()->IsActive()) return false;
    // The order is one of precedence: as soon as one menu takes the status, those behind it and
    // the display get nothing. An open message box also keeps it from the display.
    if (!FeedBootMenu(status) && !FeedDebugMenu(status) && !MessageBox::IsOpen()) UpdateUI(&status);
    // Comes after FeedDebugMenu, which therefore sees any change made here in the next tick at the
    // earliest.
    FeedDebugMenuOpener(status);
    return true;
}

void CWiiControlManager::UpdateUI(const WPADFSStatus* status) {
    HUD::Manager::GetInst()->GetButtons()->UpdateStick(status->fsStickX, status->fsStickY);
}

// Nobody misses the remote of a player who isn't in the game.
void CWiiControlManager::PublishConnections() const {
    constexpr int kRemoteBit[] = {HUD::kRemote1Connected, HUD::kRemote2Connected};
    constexpr int kNunchukBit[] = {HUD::kNunchuk1Connected, HUD::kNunchuk2Connected};
    HUD::FlagWord& flags = HUD::UI_Manager::padConnectFlags;
    for (uint32_t port = 0; port < kNumPlayedPorts; ++port) {
        const auto& pad = mp_pad[port];
        const bool needed = pad && port < GetNumPlayers();
        // The flag means that nothing is amiss, not that a remote is there: with one player the
        // second remote's flags are both set. Any state but csDisconnected will do, so a remote
        // that isn't ready yet isn't reported missing.
        flags.Set(kRemoteBit[port], !needed || pad->GetState() != csDisconnected);
        flags.Set(kNunchukBit[port], !needed || pad->GetNunchuckConnected());
    }
}

void CWiiControlManager::OnPadConnect(int32_t channel, int32_t result) {
    // The channel isn't checked here; PadConnectCallback lets through only those of the played
    // ports.
    if (mp_pad[channel]) mp_pad[channel]->OnPadConnect(channel, result);
}

void CWiiControlManager::OnPadExtension(int32_t channel, int32_t device) {
    if (mp_pad[channel]) mp_pad[channel]->OnPadExtension(channel, device);
}

void PadConnectCallback(int32_t channel, int32_t result) {
    if (channel >= static_cast<int32_t>(kNumPlayedPorts)) {
        // Only a remote that has just connected needs sending away; a negative result says that
        // there is none.
        if (result >= WPAD_RESULT_OK) WPADDisconnect(channel);
        return;
    }
    // Set only for played channels, which keeps the index in OnPadExtension within its range. A
    // failed result is still passed on below, so that the remote learns of its loss.
    if (result == WPAD_RESULT_OK) WPADSetExtensionCallback(channel, PadExtensionCallback);
    if (auto* manager = CWiiControlManager::GetInst()) manager->OnPadConnect(channel, result);
}

void PadExtensionCallback(int32_t channel, int32_t device) {
    if (auto* manager = CWiiControlManager::GetInst()) manager->OnPadExtension(channel, device);
}

void WPADInfoAsyncCallback(int32_t channel, int32_t result) {
    // The answer may come after the remote or the manager has gone; FindPad gives null for both.
    if (CWiiControlBehaviour* pad = CWiiControlManager::FindPad(channel)) pad->WPADInfoAsyncCallback(result);
}

}  // namespace InputDevices
