#include "game/Controllers/CWiiControlManager.h"

#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/pad.h"

namespace InputDevices {

static CWiiControlManager* s_inst = nullptr;

void CWiiControlManager::Create() { s_inst = new CWiiControlManager; }

void CWiiControlManager::Release() {
    delete s_inst;
    s_inst = nullptr;
}

CWiiControlManager* CWiiControlManager::GetInst() { return s_inst; }

CWiiControlManager::CWiiControlManager() {
    WPADInit();
    KPADInit();
    KPADEnableAimingMode(false);
    LinkMsg(RWS::iMsgFrameStart);
}

CWiiControlManager::~CWiiControlManager() = default;

void CWiiControlManager::HandleEvents(RWS::CMsg&) {
    KPADStatus status;
    if (IsHomeMenuOpen() || KPADRead(0, &status, 1) == 0 || OpensHomeMenu(status.hold)) return;
}

bool CWiiControlManager::OpensHomeMenu(uint32_t buttons) {
    constexpr float kDebounce = 0.5f;
    if (mHomeMenuDebounce > 0) {
        mHomeMenuDebounce -= RWS::MainLoop::GetUpdateData()->ActualFrameTick;
        return false;
    }
    if (!(buttons & WPAD_BUTTON_HOME) || (buttons & WPAD_BUTTON_B)) return false;
    mHomeMenuDebounce = kDebounce;
    ShowHomeMenu();
    return true;
}

void CWiiControlManager::StopAllPadRumble() const {
    for (int channel = 0; channel < 4; ++channel) {
        if (WPADProbe(channel, nullptr) == WPAD_RESULT_OK) WPADControlMotor(channel, WPAD_MOTOR_STOP);
    }
}

}  // namespace InputDevices
