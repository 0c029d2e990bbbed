#include "game/KeskTransition/Events/CSMEvent.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"

namespace StateTransition {

void CSMEvent::Read(const KeskPropertyGroup& group, CStateMachine* machine) {
    SetStateMachine(machine);
    ReadProperties(group, {{"Time", mTime}, {"When", mWhen, kRequired}});
    if (!ReadSettings(group)) mWhen = eNever;
}

}  // namespace StateTransition
