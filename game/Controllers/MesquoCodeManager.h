// Watches the first remote for a secret sequence of ten presses, while the map has switched it on.
//
// What is held at one time is one entry; wrong ones only push older ones out. Once entered it stays so.
#pragma once

#include <array>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/console/pad.h"

namespace InputDevices {

using ButtonString = std::array<uint32_t, 10>;  // the oldest first

// Plus, A and B would act on the map.
inline constexpr ButtonString sCorrectCode = {
    WPAD_BUTTON_LEFT, WPAD_BUTTON_UP,    WPAD_BUTTON_RIGHT, WPAD_BUTTON_DOWN, WPAD_BUTTON_MINUS,
    WPAD_BUTTON_DOWN, WPAD_BUTTON_RIGHT, WPAD_BUTTON_UP,    WPAD_BUTTON_LEFT, WPAD_BUTTON_MINUS,
};

class MesquoCodeManager : public RWS::CAttributeHandler, public RWS::CEventHandler {
public:
    MesquoCodeManager();
    ~MesquoCodeManager() override;
    static MesquoCodeManager* GetInstance();  // null, with an assertion, without one
    static bool Exists() { return m_instance != nullptr; }

    void HandleEvents(RWS::CMsg& msg) override;

    void SetActive(bool active) { mbActive = active; }
    bool GetCheatEntered() const { return mbCheatEntered; }

private:
    static const RWS::ClassId kClassId;
    static inline MesquoCodeManager* m_instance = nullptr;
    static inline uint32_t sLastButtonPressed = 0;

    void AddButtonToString(uint32_t buttons);
    bool MesquoCodeComplete() const { return mButtonString == sCorrectCode; }

    ButtonString mButtonString{};
    bool mbCheatEntered = false, mbActive = false;
};

}  // namespace InputDevices
