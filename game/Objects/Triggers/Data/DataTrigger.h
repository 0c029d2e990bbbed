// Changes a whole number of the saved game by an expression.
#pragma once

#include "game/Objects/Triggers/Data/ArithmeticExpression.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class DataTrigger : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<DataTrigger> kAttributes[];
    void Apply();

    RWS::CEventId mTriggerEvent;
    const char* mName = "";
    ArithmeticExpression mExpression;
};

}  // namespace Triggers
