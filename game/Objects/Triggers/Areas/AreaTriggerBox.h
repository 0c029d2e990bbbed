// A box that sends one message for an entry and one for an exit, while its condition holds. Both carry the activator.
#pragma once

#include "game/Objects/Triggers/Areas/AreaTriggerBoxLogic.h"

namespace Triggers {

class AreaTriggerBox : public RWS::Entity<AreaTriggerBox, AreaTriggerBoxLogic> {
public:
    void EnterEvent(RWS::CEventHandler* activator) override;
    void ExitEvent(RWS::CEventHandler* activator) override;
    bool CanTrigger() const override;

protected:
    virtual void DoAction(RWS::CEventHandler* activator);  // of an entry

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<AreaTriggerBox> kAttributes;

    RWS::CEventId m_EnterEvent, m_ExitEvent;
    const char *mDataName = nullptr, *mDataExpression = nullptr;
};

}  // namespace Triggers
