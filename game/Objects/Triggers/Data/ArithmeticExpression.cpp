#include "game/Objects/Triggers/Data/ArithmeticExpression.h"

#include "game/PersistantData/Expressions.h"
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/System/Core/Debug.h"

namespace Triggers {

void ArithmeticExpression::Read(const RWS::CAttributeCommand& command) {
    m_text = command.GetAs_char_ptr();
    const bool valid = PersistantData::ParseArithmeticExpression(m_text.data());
    RWS_ASSERT(valid, "Invalid Expression on Data Trigger");
}

}  // namespace Triggers
