// A model in up to four states, each with an animation of its own: a gate that is shut, opens and stands open.
//
// A message changes the state at once, or when the animation that plays has ended; only the last one counts. Each state
// tells of the end of its animation. The object is found in its state again when its zone comes back.
#pragma once

#include "game/Objects/Clumps/CClumpBehaviour.h"
#include "game/PersistantData/SavedState.h"

class CStateChangingObject : public RWS::Entity<CStateChangingObject, ClumpBehaviour::CClumpBehaviour> {
public:
    explicit CStateChangingObject(const RWS::CAttributePacket& packet) : Entity(packet, true) {}
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void SAnimationStarted() override { m_ended = false; }
    void SAnimationStopped() override;

    // False when no change is due, or the model has no such state. With `finalise` it stands at its animation's end.
    bool SwapToTargetState(bool finalise);

private:
    static constexpr unsigned kNumStates = 4, kNoState = kNumStates;

    struct StateData {
        const char* m_pStateName = nullptr;
        RWS::CEventId m_msgAdvance, m_msgReplace, m_msgOnEnded;
        bool m_looping = false;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CStateChangingObject> kAttributes;
    void ReadState(const RWS::CAttributeCommand& command);
    void SwapOrEnd();

    StateData m_stateData[kNumStates];
    unsigned m_currentState = 0, m_targetState = kNoState;
    bool m_ended = false;  // the animation is over, and no change has followed
    Settings::SavedState m_savedState{*this, "_State", true}, m_savedEnded{*this, "_Ended", true};
};
