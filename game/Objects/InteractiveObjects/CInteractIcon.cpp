#include "game/Objects/InteractiveObjects/CInteractIcon.h"

#include "game/QuorveFrameWork/Messages/CMsg.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"

namespace Interaction {

static constexpr const char* sc_stateClumps[] = {"Disabled",  "DefaultState",  "DefaultToProx",
                                                 "Proximity", "ProxToDefault", "Action"};

void CInteractIcon::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpWithCollision::PostCreate(packet);
    ShowIcon(InteractIconIsEnabled());
}

void CInteractIcon::HandleEvents(RWS::CMsg& msg) {
    CClumpWithCollision::HandleEvents(msg);
    if (m_state == sDisabled || !(msg == RWS::iMsgRunningTick)) return;
    if (!InteractIconRequired() || !InteractIconIsEnabled() || SAnimationIsPlaying()) return;
    if (m_state == sProxToDefault) {
        SwitchToState(sDefault, false);
    } else if (m_state == sDefaultToProx) {
        SwitchToState(sProximity, false);
    } else {
        AdvanceIcon();
    }
}

void CInteractIcon::SAnimationStopped() {
    if (!InteractIconIsEnabled() && m_state != sAction) {
        SwitchToState(sDisabled, true);
    } else if (m_state == sDefault && InteractIconNumPotentialInteractors() > 0) {
        SwitchToState(sDefaultToProx, false);
    } else {
        AdvanceIcon();
    }
    if (GetSAnimationState() == SIMPLE_ANIMATION_STATE_STOPPED) SimpleAnimationFinalise(false);
}

// What follows when an animation has just ended, and also when there is none.
void CInteractIcon::AdvanceIcon() {
    if (m_state == sAction) {
        const bool usedUp = InteractIconUseOnce();
        SwitchToState(usedUp ? sDisabled : sDefault, usedUp);
    } else if (m_state == sProximity && InteractIconNumPotentialInteractors() == 0) {
        SwitchToState(sProxToDefault, false);
    }
}

void CInteractIcon::SwitchToState(State state, bool hide) {
    if (!InteractIconRequired()) return;
    if (state != sDisabled && HasClumpState(sc_stateClumps[state])) {
        const bool loops = state == sDefault || state == sProximity;
        EnableForcedUpdates(true);
        PlayClumpAnimation(sc_stateClumps[state], loops ? SIMPLE_ANIMATION_STYLE_CYCLE : SIMPLE_ANIMATION_STYLE_STOP);
    }
    if (RpClump* clump = GetClump()) hide ? BravelT1ClumpStopRendering(clump) : BravelT1ClumpStartRendering(clump);
    m_state = state;
}

}  // namespace Interaction
