// Sets the debug tools, the channels of debug lines and the length of ticks from a zone's data. It keeps nothing
// itself, so what it has set outlives it. Only game_debug knows the class.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"

namespace RWS::Generic {

class CDebugTools : public CAttributeHandler {
public:
    explicit CDebugTools(const CAttributePacket&) {}
    void HandleAttributes(const CAttributePacket& packet) override;

    static inline float smTimeModifier = 1;
    static inline bool smForcedDTime = false;  // steps of 1/60 s, whatever the modifier

private:
    static const ClassId kClassId;
    static const AttributeTable<CDebugTools> kAttributes;
    void ReadSwitch(const CAttributeCommand& command);
    void ReadDrawing(const CAttributeCommand& command);
    void ReadChannel(const CAttributeCommand& command);
};

}  // namespace RWS::Generic
