#include "game/Objects/Triggers/Data/DataManipulatorFloat.h"

#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"

namespace Triggers {

const RWS::ClassId DataManipulatorFloat::kClassId =
    RWS::CClassFactory::Registrar<DataManipulatorFloat>("DataManipulatorFloat");

const RWS::AttributeTable<DataManipulatorFloat> DataManipulatorFloat::kAttributes = {
    {0, &DataManipulatorFloat::mTriggerEvent, &DataManipulatorFloat::Apply},
    {1, &DataManipulatorFloat::mDataName},
    {2, &DataManipulatorFloat::mOperator},
    {3, &DataManipulatorFloat::mValue},
    {4, &DataManipulatorFloat::mIsAutoSaveData},
};

void DataManipulatorFloat::Apply() {
    DesignerDebug::Output(DesignerDebug::Green, "DataManipulatorFloat[%s]: Recieve %s", GetDebugName(),
                          mTriggerEvent.GetName());
    const auto group = mIsAutoSaveData ? PersistantData::ESDG_Auto : PersistantData::ESDG_Full;
    float value = 0;
    Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, mDataName, value, group);
    RWS_ASSERT(mOperator == eAdd || mOperator == eSubtract, "DataManipulatorFloat: Invalid operator!");
    if (mOperator == eAdd) value += mValue;
    if (mOperator == eSubtract) value -= mValue;
    Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, mDataName, value, group);
    DesignerDebug::Output(DesignerDebug::Red, "DataManipulatorFloat[%s]: %s = %f", GetDebugName(), mDataName, value);
}

}  // namespace Triggers
