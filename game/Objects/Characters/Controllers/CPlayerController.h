// Turns one remote into the actions of one character. Nobody makes one yet.
#pragma once

#include "game/Objects/Characters/Controllers/CCharacterController.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace Characters {

enum eDisableControlsFlags { eDCF_CharacterBehaviour = 0x1 };

class CPlayerController : public CCharacterController, public RWS::CEventHandler {
public:
    void HandleEvents(RWS::CMsg&) override {}

    eControllerType GetType() const override { return eController_Player; }
    virtual void ClearOwner() { m_pOwner = nullptr; }
    void SetPadNumber(int pad) { mPadNumber = pad; }
    int GetPadNumber() const { return mPadNumber; }
    void SetEnabled(bool /*enable*/, eDisableControlsFlags) {}

    // What its character tells it.
    void UpdateHitPoints(unsigned /*points*/) {}
    void OnDamageReceived(int /*damage*/) {}
    void OnDamageDealt(int /*damage*/) {}
    void OnKilled(RWS::CEventHandler* /*victim*/) {}

private:
    int mPadNumber = -1;
};

}  // namespace Characters
