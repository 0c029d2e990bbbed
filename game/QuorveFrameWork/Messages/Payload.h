// Reading what a message carries when level data names it: anybody may then send it, with anything or with nothing.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace RWS {

// Null unless the message is registered with this format of its payload; the format null stands for none.
template <class T>
T* GetPayload(const CMsg& msg, const char* format) {
    return MsgHasFormat(msg, format) ? static_cast<T*>(msg.pData) : nullptr;
}

}  // namespace RWS
