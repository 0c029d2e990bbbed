// Adds to a real number of the saved game, or subtracts from it. One that isn't there counts as 0.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

enum DataManipulatorOperator : uint32_t { eAdd, eSubtract };

class DataManipulatorFloat : public RWS::Entity<DataManipulatorFloat, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<DataManipulatorFloat> kAttributes;
    void Apply();

    RWS::CEventId mTriggerEvent;
    const char* mDataName = "";
    unsigned mOperator = eAdd;
    float mValue = 0;
    bool mIsAutoSaveData = false;
};

}  // namespace Triggers
