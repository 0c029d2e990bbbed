// Changes a variable whenever a message reaches the character, in whatever state it is.
#pragma once

#include "game/KeskTransition/S_Data.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"

class KeskPropertyGroup;

namespace StateTransition {

class CStateMachine;

class KeskSMDataTrigger {
public:
    void Read(const KeskPropertyGroup& group, CStateMachine* machine);
    void Fire();

    RWS::CEventId mEventId;
    const char* mMessage = nullptr;  // null: it never fires

private:
    const char* mVariableName = "";
    uint32_t mVarNameHash = ~0u;
    float mVariableValue = 0;
    eVariableOperation mOperation = Set;
    CStateMachine* m_pStateMachine = nullptr;
};

}  // namespace StateTransition
