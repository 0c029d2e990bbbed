// A box that sets a variable in the state graph of who comes in, and perhaps again when he leaves.
#pragma once

#include "game/Objects/Triggers/Areas/AreaTriggerBoxLogic.h"

namespace Triggers {

class SetSDOBox : public RWS::Entity<SetSDOBox, AreaTriggerBoxLogic> {
public:
    void EnterEvent(RWS::CEventHandler* activator) override { SetVariable(activator, m_SDOEnterValue); }
    void ExitEvent(RWS::CEventHandler* activator) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<SetSDOBox> kAttributes;
    void SetVariable(RWS::CEventHandler* activator, float value) const;

    const char* m_SDOName = nullptr;
    float m_SDOEnterValue = 0, m_SDOExitValue = 0;
    bool m_SDOOnExit = false;
};

}  // namespace Triggers
