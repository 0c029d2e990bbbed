// A message on its way: which one, and its payload.
//
// The payload word is a pointer, or, with some messages, a plain number: a query is sent with null and whoever knows
// the answer writes it into the word. Only the functions below read and write numbers in it. One CMsg goes by reference
// through the whole delivery, so that a handler sees what earlier ones wrote.
#pragma once

#include <cstring>

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace RWS {

struct CMsg {
    CMsg() = default;
    explicit CMsg(const CEventId& id, void* data = nullptr) : Id(id.GetRecord()), pData(data) {}

    CRegisteredMsgs* Id = nullptr;
    void* pData = nullptr;

    friend bool operator==(const CMsg& msg, const CEventId& id) { return msg.Id && msg.Id == id.GetRecord(); }
};

template <class Number>
Number MsgGetNumber(const CMsg& msg) {
    static_assert(sizeof(Number) == 4);
    Number value;
    std::memcpy(&value, &msg.pData, 4);
    return value;
}

template <class Number>
void* MsgWordFromNumber(Number value) {
    static_assert(sizeof(Number) == 4);
    void* word = nullptr;
    std::memcpy(&word, &value, 4);
    return word;
}

inline float MsgGetReal(const CMsg& msg) { return MsgGetNumber<float>(msg); }
inline int32_t MsgGetInt(const CMsg& msg) { return MsgGetNumber<int32_t>(msg); }
inline void MsgSetReal(CMsg& msg, float value) { msg.pData = MsgWordFromNumber(value); }
inline void MsgSetInt(CMsg& msg, int32_t value) { msg.pData = MsgWordFromNumber(value); }
inline void* MsgWordFromReal(float value) { return MsgWordFromNumber(value); }
inline void* MsgWordFromInt(int32_t value) { return MsgWordFromNumber(value); }

}  // namespace RWS
