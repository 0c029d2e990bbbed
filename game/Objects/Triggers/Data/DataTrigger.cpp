#include "game/Objects/Triggers/Data/DataTrigger.h"

#include "game/PersistantData/Expressions.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId DataTrigger::kClassId = RWS::CClassFactory::Registrar<DataTrigger>("DataTrigger");

const RWS::AttributeTable<DataTrigger> DataTrigger::kAttributes = {
    {0, &DataTrigger::mName},
    {1, RWS::Into<&DataTrigger::mExpression>},
    {2, &DataTrigger::mTriggerEvent, &DataTrigger::Apply},
};

void DataTrigger::Apply() {
    DesignerDebug::Output(DesignerDebug::Green, "DataTrigger[%s]: Recieve %s", GetDebugName(), mTriggerEvent.GetName());
    if (const char* expression = mExpression.Get()) {
        PersistantData::UpdateDataValue(mName, expression, GetDebugName(), Settings::sc_containerDataTriggers);
    } else {
        DesignerDebug::Output(DesignerDebug::Red, "DataTrigger[%s]: NO EXPRESSION", GetDebugName());
    }
}

}  // namespace Triggers
