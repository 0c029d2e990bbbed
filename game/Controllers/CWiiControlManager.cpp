#include "game/Controllers/CWiiControlManager.h"

#include <iterator>

#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"

namespace InputDevices {

static CWiiControlManager* s_inst = nullptr;

void CWiiControlManager::Create() { s_inst = new CWiiControlManager; }

void CWiiControlManager::Release() {
    delete s_inst;
    s_inst = nullptr;
}

// What the boot menu and the debug menu have in common; a button's value is its bit.
template <class PadInput>
static void FeedMenu(PadInput padInput, uint32_t buttons, float stickX, float stickY) {
    using namespace RWS::DebugMenu;
    static constexpr struct {
        ButtonID id;
        WPADButton bit;
    } kButtons[] = {
        {MenuReset, WPAD_BUTTON_PLUS}, {ItemLeft, WPAD_BUTTON_LEFT}, {ItemRight, WPAD_BUTTON_RIGHT},
        {ItemUp, WPAD_BUTTON_UP},      {ItemDown, WPAD_BUTTON_DOWN},
    };
    for (const auto& [id, bit] : kButtons) padInput(id, static_cast<float>(buttons & bit));
    padInput(MenuX, -stickX);
    padInput(MenuY, stickY);
}

CWiiControlManager* CWiiControlManager::GetInst() { return s_inst; }

CWiiControlManager::CWiiControlManager() {
    WPADInit();
    KPADInit();
    KPADEnableAimingMode(false);
    WPADSetAutoSamplingBuf(0, m_samples, std::size(m_samples));
    LinkMsg(RWS::iMsgFrameStart);
}

CWiiControlManager::~CWiiControlManager() { WPADSetAutoSamplingBuf(0, nullptr, 0); }

void CWiiControlManager::HandleEvents(RWS::CMsg&) {
    KPADStatus status;
    if (IsHomeMenuOpen() || KPADRead(0, &status, 1) == 0 || OpensHomeMenu(status.hold)) return;
    const float stickX = GetStick(&WPADFSStatus::fsStickX), stickY = GetStick(&WPADFSStatus::fsStickY);
    auto* bootMenu = BootMenu::CBootMenuManager::GetInstance();
    if (bootMenu && bootMenu->IsActive()) {
        FeedMenu([=](auto button, float value) { bootMenu->PadInput(button, value); }, status.hold, stickX, stickY);
        bootMenu->PadInput(RWS::DebugMenu::ItemSelect, static_cast<float>(status.hold & WPAD_BUTTON_A));
        return;
    }
    if (RWS::DebugMenu::IsActive()) {
        FeedMenu(RWS::DebugMenu::PadInput, status.hold, stickX, stickY);
        RWS::DebugMenu::PadInput(RWS::DebugMenu::MenuClose, static_cast<float>(status.hold & WPAD_BUTTON_2));
    }
    RWS::DebugMenu::PadInput(RWS::DebugMenu::MenuOpen, static_cast<float>(status.hold & WPAD_BUTTON_2));
}

// From -1 to 1.
float CWiiControlManager::GetStick(int8_t WPADFSStatus::*axis) const {
    constexpr float kFullDeflection = 96;
    return static_cast<float>(m_samples[WPADGetLatestIndexInBuf(0)].*axis) / kFullDeflection;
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
