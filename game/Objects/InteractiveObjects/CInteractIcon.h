// A model that can invite to be used: it idles, wakes up when somebody comes near, and acts when he uses it.
//
// All of this happens only for a kind whose InteractIconRequired says so; that kind links iMsgRunningTick and hands it
// on. The model's states are "DefaultState", "DefaultToProx", "Proximity", "ProxToDefault" and "Action"; any but the
// first may be missing. Near a player it names the button on its sign, the bone with the tag 50: as he has it in the
// hand. Near a friend who follows him the sign is blank.
#pragma once

#include "game/Objects/Clumps/CClumpWithCollision.h"

namespace Interaction {

class CInteractIcon : public ClumpBehaviour::CClumpWithCollision {
public:
    enum State { sDisabled, sDefault, sDefaultToProx, sProximity, sProxToDefault, sAction };

    explicit CInteractIcon(const RWS::CAttributePacket& packet) : CClumpWithCollision(packet, true) {}
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void SAnimationStopped() override;

    virtual bool InteractIconRequired() const { return false; }
    virtual bool InteractIconIsEnabled() const { return true; }
    virtual bool InteractIconUseOnce() const { return false; }  // it is gone after its action
    virtual unsigned InteractIconNumInteractors() const { return 0; }
    virtual unsigned InteractIconNumPotentialInteractors() const { return 0; }

    void SwitchToState(State state, bool hide);
    void ShowIcon(bool enabled) { SwitchToState(enabled ? sDefault : sDisabled, !enabled); }
    void InteractIconTrigger() { SwitchToState(sAction, false); }
    State GetIconState() const { return m_state; }

protected:
    void SetReader(int player) { m_reader = player; }

private:
    void AdvanceIcon();
    bool ShowsSign() const;
    void WriteButton() const;

    State m_state = sDisabled;
    int m_reader = 0;  // the player who is near, or -1
};

}  // namespace Interaction
