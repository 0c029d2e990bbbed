// An entity that hears messages but has no place in the world: the settings and managers that come from a stream.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"

namespace RWS {

class CHearingEntity : public CAttributeHandler, public CEventHandler {
public:
    void HandleEvents(CMsg&) override {}

private:
    void DeleteLater() override { RegisterForDelete(); }
};

}  // namespace RWS
