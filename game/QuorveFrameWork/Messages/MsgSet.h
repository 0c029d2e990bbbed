// Messages that several classes share: registered together, and let go together.
//
//     static constexpr RWS::NamedMsg kBells[] = {{RingEvent, "RingEvent"}, {TollEvent, "TollEvent", "int*"}};
//     void RegisterBells() { RWS::RegisterMsgs(kBells); }
//     void UnRegisterBells() { RWS::UnRegisterMsgs(kBells); }
//
//     class CTower : RWS::MsgSet<RegisterBells, UnRegisterBells>, public RWS::Entity<CTower, CBaseBehaviour>
#pragma once

#include <cstddef>
#include <type_traits>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace RWS {

struct NamedMsg {
    CEventId& id;
    const char* name;
    const char* format = nullptr;
};

template <size_t n>
void RegisterMsgs(const NamedMsg (&msgs)[n]) {
    for (const NamedMsg& msg : msgs) CEventHandler::RegisterMsg(msg.id, msg.name, msg.format);
}

template <size_t n>
void UnRegisterMsgs(const NamedMsg (&msgs)[n]) {
    for (const NamedMsg& msg : msgs) CEventHandler::UnRegisterMsg(msg.id);
}

// Registers in its constructor and lets go in its destructor. It is the first base of a class whose table has such
// messages: they must exist before the table links them.
template <auto open, auto close>
class MsgSet {
protected:
    MsgSet() { Call(open); }
    MsgSet(const MsgSet&) = delete;
    ~MsgSet() { Call(close); }

private:
    static void Call(void (*function)()) { function(); }
    static void Call(void (*function)(CEventHandler*)) { function(nullptr); }
};

}  // namespace RWS
