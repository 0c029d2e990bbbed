// Changes a whole number of the saved game by an expression.
#pragma once

#include "game/Objects/Triggers/Data/ArithmeticExpression.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class DataTrigger : public RWS::Entity<DataTrigger, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<DataTrigger> kAttributes;
    void Apply();

    RWS::CEventId mTriggerEvent;
    const char* mName = "";
    ArithmeticExpression mExpression;
};

}  // namespace Triggers
