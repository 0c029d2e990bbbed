#include "game/Objects/Animation/Entities/CStateChangingObject.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace {
enum StateCommand { kStateName, kStateLoops, kStateAdvance, kStateReplace, kStateEnded, kCommandsPerState };
}

const RWS::ClassId CStateChangingObject::kClassId =
    RWS::CClassFactory::Registrar<CStateChangingObject>("CStateChangingObject");

// 20 asks for persistence, which it has in any case.
const RWS::AttributeTable<CStateChangingObject> CStateChangingObject::kAttributes = {
    {0, kCommandsPerState* kNumStates - 1, &CStateChangingObject::ReadState},
    {RWS::iMsgRunningTick},  // for the animation
};

void CStateChangingObject::ReadState(const RWS::CAttributeCommand& command) {
    StateData& state = m_stateData[command.GetCommandId() / kCommandsPerState];
    switch (command.GetCommandId() % kCommandsPerState) {
        case kStateName:
            state.m_pStateName = command.GetAs_char_ptr();
            break;
        case kStateLoops:
            state.m_looping = command.GetAs_bool();
            break;
        case kStateAdvance:
            ReplaceLinkedMsg(state.m_msgAdvance, command.GetAs_char_ptr());
            break;
        case kStateReplace:
            ReplaceLinkedMsg(state.m_msgReplace, command.GetAs_char_ptr());
            break;
        case kStateEnded:
            ReplaceRegisteredMsg(state.m_msgOnEnded, command.GetAs_char_ptr());
            break;
    }
}

void CStateChangingObject::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpBehaviour::PostCreate(packet);
    m_targetState = 0;
    m_ended = false;
    m_savedState.Restore(m_targetState);
    m_savedEnded.Restore(m_ended);
    SwapToTargetState(m_ended);
}

void CStateChangingObject::HandleEvents(RWS::CMsg& msg) {
    CClumpBehaviour::HandleEvents(msg);
    for (unsigned i = 0; i < kNumStates; ++i) {
        const bool advances = msg == m_stateData[i].m_msgAdvance;
        if (!advances && !(msg == m_stateData[i].m_msgReplace)) continue;
        m_targetState = i;
        // An animation that has played out already won't end again.
        if (advances && GetSAnimationState() == SIMPLE_ANIMATION_STATE_PLAYING) {
            SetSAnimationStyle(SIMPLE_ANIMATION_STYLE_STOP);
        } else {
            SwapOrEnd();
        }
        return;
    }
}

void CStateChangingObject::SAnimationStopped() {
    if (GetSAnimationState() == SIMPLE_ANIMATION_STATE_PLAYING) return;  // a loop goes round
    RWS::SendMsg(m_stateData[m_currentState].m_msgOnEnded);
    // The message may have led to a change already.
    if (GetSAnimationState() == SIMPLE_ANIMATION_STATE_STOPPED) SwapOrEnd();
}

void CStateChangingObject::SwapOrEnd() {
    if (!SwapToTargetState(false)) m_ended = true;
}

bool CStateChangingObject::SwapToTargetState(bool finalise) {
    const unsigned target = std::exchange(m_targetState, kNoState);
    const StateData* state = target < kNumStates ? &m_stateData[target] : nullptr;
    const bool swaps = state && state->m_pStateName && HasClumpState(state->m_pStateName);
    if (swaps) {
        SetClumpState(state->m_pStateName);
        EnableForcedUpdates(true);
        SetSAnimationStyle(state->m_looping ? SIMPLE_ANIMATION_STYLE_CYCLE : SIMPLE_ANIMATION_STYLE_STOP);
        SAnimationStart();
        m_currentState = target;
        m_savedState.Write(m_currentState);
        m_savedEnded.Write(m_ended);
    }
    if (finalise) SimpleAnimationFinalise(false);
    return swaps;
}
