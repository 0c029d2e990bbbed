/*
 * Compares the latest button states of the first remote with a fixed code. HandleEvents polls in
 * each running tick while the manager is active, and AddButtonToString keeps a sliding window of
 * the last ten entries, plays a sound on a match and sets the flag that ends the polling.
 */
#include "game/Controllers/MesquoCodeManager.h"

#include <algorithm>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIGlobalStrings.h"

namespace InputDevices {

const RWS::ClassId MesquoCodeManager::kClassId = RWS::CClassFactory::Registrar<MesquoCodeManager>("MesquoCodeManager");

MesquoCodeManager::MesquoCodeManager() {
    RWS_ASSERT(!m_instance, "Multiple instances of mesquo code manager");
    if (!m_instance) m_instance = this;
    LinkMsg(RWS::iMsgRunningTick);
}

MesquoCodeManager::~MesquoCodeManager() {
    if (m_instance == this) m_instance = nullptr;
}

MesquoCodeManager* MesquoCodeManager::GetInstance() {
    RWS_ASSERT(m_instance, "Mesquo code manager is null");
    return m_instance;
}

void MesquoCodeManager::HandleEvents(RWS::CMsg& msg) {
    if (!(msg == RWS::iMsgRunningTick) || !mbActive || mbCheatEntered) return;
    GetPadButtons remote{0};
    RWS::SendMsg(GetRawPadButtonMask, &remote);
    // Only a change counts, so a held button is entered once. A release is remembered as 0 but not
    // entered, which lets the same button count again. Adding B to a held A makes one entry with
    // both bits.
    if (std::exchange(sLastButtonPressed, remote.buttons) != remote.buttons) AddButtonToString(remote.buttons);
}

void MesquoCodeManager::AddButtonToString(uint32_t buttons) {
    if (buttons == 0) return;
    // The oldest entry drops out and the last place is free for the new one.
    std::shift_left(mButtonString.begin(), mButtonString.end(), 1);
    mButtonString.back() = buttons;
    if (!MesquoCodeComplete()) return;
    Plova::UIManager::GetInstance()->PlaySound(UIGlobalStrings::sUIMesquoCodeComplete, nullptr, Audio::Channel::Free,
                                               false, true);
    mbCheatEntered = true;
}

}  // namespace InputDevices
