// A box in which a message, mostly a pressed input, means something: it then sends its own.
//
// What counts is the place that was announced last, by whomever. It can swallow the input, so that those who hear it
// later take it for not pressed.
#pragma once

#include <optional>

#include "game/Objects/Triggers/Places/HeardQuery.h"
#include "game/Objects/Triggers/UnitBox.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class MessageBoxTrigger : public RWS::Entity<MessageBoxTrigger, CBaseBehaviour> {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

protected:
    virtual void FillInMessage(RWS::CMsg&) {}

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<MessageBoxTrigger> kAttributes;
    void Enable();
    void Disable();
    void Test(RWS::CMsg& input);

    HeardQuery m_QueryTrigger{*this};
    RWS::CEventId m_Event, m_TestEvent, mEnableEvent, mDisableEvent;
    UnitBox m_box;
    std::optional<RwV3d> m_WorldPoint;
    bool m_IsButton = true, m_DisableButton = true;
    bool mActive = true;
};

}  // namespace Triggers
