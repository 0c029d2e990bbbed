// Where one of a character's concurrent machines stands.
#pragma once

#include <vector>

class KeskNode;
struct RtAnimInterpolator;

namespace StateTransition {

class CEvent_PlaySound;
class CNode_StateBase;

// The main graph and the graphs of parts are built alike, from diagrams and nodes of these types.
struct GraphKind {
    const char *schema, *root, *nullState, *globalTransitions, *animRoot;
};
inline constexpr GraphKind kMainGraph = {"State Graph", "Root", "NULL State", "Global Transitions", "Anim Root"};
inline constexpr GraphKind kPartGraph = {"Sub Anim State Graph", "SA Root", "SA NULL State", "SA Global Transitions",
                                         "Sub Anim Root"};

struct sConcurrentStateInfo {
    const GraphKind& GetGraphKind() const { return num == 0 ? kMainGraph : kPartGraph; }
    // How much of the current state's pose shows, 0 to 1; the rest is the pose that the last state left.
    float GetCurrentBlendTime() const;

    unsigned num = 0;
    CNode_StateBase *pCurrentState = nullptr, *pRootState = nullptr;
    const KeskNode *pNULLState = nullptr, *pGlobalTransitions = nullptr;
    float StateTime = 0;      // seconds
    float LastBlendTime = 0;  // seconds, of the transition that led here
    // From the pool, to which the machine returns them; null until a state with a clip is entered.
    RtAnimInterpolator *pLastAnimInterp = nullptr, *pCurrentAnimInterp = nullptr;
    bool bNullAnim = false;                         // a part's state that plays nothing
    int rootBone = 9999;                            // the tag of the bone at which a part begins
    bool bAnimFinished = false;                     // a part's clip has reached its end
    std::vector<CEvent_PlaySound*> mStopSoundList;  // stopped when the current state is left
};

}  // namespace StateTransition
