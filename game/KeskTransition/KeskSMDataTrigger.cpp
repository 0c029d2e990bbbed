#include "game/KeskTransition/KeskSMDataTrigger.h"

#include <cstring>

#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Workspace/KeskNode.h"
#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

void KeskSMDataTrigger::Read(const KeskPropertyGroup& group, CStateMachine* machine) {
    m_pStateMachine = machine;
    const bool complete = ReadProperties(group, {
                                                    {"Message", mMessage},
                                                    {"Variable Name", mVariableName, kRequired},
                                                    {"Variable Value", mVariableValue},
                                                    {"Operation", mOperation},
                                                });
    if (!complete) mMessage = nullptr;
    mVarNameHash = HashVariableName(mVariableName);
    RWS_ASSERT(std::strlen(mVariableName) < kVariableNameSize - 1, "Variable name clamped");
}

void KeskSMDataTrigger::Fire() {
    if (S_Data* variable = m_pStateMachine->FindDataByNameHash(mVarNameHash, mVariableName)) {
        variable->Apply(mOperation, mVariableValue);
    } else {
        m_pStateMachine->AddMissingData(mVariableName, E_Float, mVariableValue);
    }
}

void CStateMachine::ProcessGlobalTransitions(const KeskNode& node) {
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (group.IsType("DataTrigger")) mDataTriggerList.emplace_back().Read(group, this);
    }
}

void CStateMachine::InitialiseMessages() {
    if (!mOwner) return;
    for (KeskSMDataTrigger& trigger : mDataTriggerList) mOwner->ReplaceLinkedMsg(trigger.mEventId, trigger.mMessage);
}

void CStateMachine::HandleEvents(const RWS::CMsg& msg) {
    for (KeskSMDataTrigger& trigger : mDataTriggerList) {
        if (msg == trigger.mEventId) trigger.Fire();
    }
}

void CStateMachine::ClearDataTriggerList() {
    for (const KeskSMDataTrigger& trigger : mDataTriggerList) {
        if (trigger.mEventId) mOwner->UnLinkMsg(trigger.mEventId);
    }
    mDataTriggerList.clear();
}

}  // namespace StateTransition
