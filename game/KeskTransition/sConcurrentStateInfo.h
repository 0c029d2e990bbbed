// Where one of a character's concurrent machines stands.
#pragma once

class KeskNode;
struct RtAnimInterpolator;

namespace StateTransition {

class CNode_StateBase;

struct sConcurrentStateInfo {
    // How much of the current state's pose shows, 0 to 1; the rest is the pose that the last state left.
    float GetCurrentBlendTime() const;

    unsigned num = 0;
    CNode_StateBase *pCurrentState = nullptr, *pRootState = nullptr;
    const KeskNode *pNULLState = nullptr, *pGlobalTransitions = nullptr;
    float StateTime = 0;      // seconds
    float LastBlendTime = 0;  // seconds, of the transition that led here
    // From the pool, to which the machine returns them; null until a state with a clip is entered.
    RtAnimInterpolator *pLastAnimInterp = nullptr, *pCurrentAnimInterp = nullptr;
    bool bNullAnim = false;  // a part's state that plays nothing
    int rootBone = 9999;     // the tag of the bone at which a part begins
};

}  // namespace StateTransition
