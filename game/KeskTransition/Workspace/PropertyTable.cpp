#include "game/KeskTransition/Workspace/PropertyTable.h"

#include "game/System/Core/Debug.h"

namespace StateTransition {

bool ReadProperties(const KeskPropertyGroup& group, std::initializer_list<PropertyRow> rows) {
    bool complete = true;
    for (const PropertyRow& row : rows) {
        if (const KeskProperty* property = group.GetProperty(row.name, row.type)) {
            row.store(*property, row.member);
        } else if (row.need == kRequired || group.GetProperty(row.name)) {
            RWS_WARNING("\"" << group.GetName() << "\" has no property \"" << row.name << "\" of type " << row.type);
            complete &= row.need != kRequired;
        }
    }
    return complete;
}

}  // namespace StateTransition
