// One table says what a class reads from its packet, which messages it hears and which it sends.
//
//     const RWS::ClassId CDoor::kClassId = RWS::CClassFactory::Registrar<CDoor>("CDoor");
//
//     const RWS::Attribute<CDoor> CDoor::kAttributes[] = {
//         {0, &CDoor::m_openMessage, &CDoor::Open},  // the data names a message; Open answers it
//         {1, &CDoor::m_openedMessage},              // the data names a message that the door sends
//         {2, &CDoor::m_turnSeconds},                // a number, flag, text, colour, vector or GUID
//         {3, &CDoor::ReadKind},                     // anything else: a function that gets the command
//         {4, 9, &CDoor::ReadKeys},                  // all commands from 4 to 9
//         {RWS::iMsgRunningTick, &CDoor::Tick},      // a message of the program; linked by the class when it wants it
//     };
//
//     void CDoor::HandleAttributes(const RWS::CAttributePacket& packet) {
//         CBaseBehaviour::HandleAttributes(packet);
//         RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
//     }
//     void CDoor::HandleEvents(RWS::CMsg& msg) {
//         CBaseBehaviour::HandleEvents(msg);
//         RWS::AnswerMsg(*this, msg, kAttributes);
//     }
//
// The table stands above the functions that use it, or the compiler doesn't know its length.
//
// An answer takes what it needs: `void Open()`, `void Ask(RWS::CMsg& msg)`, or, of the frame's messages,
// `void Tick(const RWS::MainLoop::sUpdateData& frame)`. When two rows hear the same message, the first answers.
//
// A message that is heard is registered and linked as soon as its name is read; handles and handlers let go of their
// messages when they die, so no class unlinks or unregisters by hand. A command has one row; those without are ignored.
#pragma once

#include <variant>

#include "game/QuorveFrameWork/CAttributePacket.h"
#include "game/QuorveFrameWork/CEventHandler.h"

namespace RWS {

namespace MainLoop {
struct sUpdateData;
}

template <class T>
class Attribute {
public:
    using Reader = void (T::*)(const CAttributeCommand& command);
    using Function = void (*)(T& self, const CAttributeCommand& command);  // for a line that needs no name
    using Target = std::variant<float T::*, int T::*, unsigned T::*, bool T::*, const char * T::*, RwRGBA T::*,
                                RwV3d T::*, RWSGUID T::*, CEventId T::*, Reader, Function, const CEventId*>;
    using Answer = std::variant<std::monostate, void (T::*)(), void (T::*)(CMsg& msg),
                                void (T::*)(const MainLoop::sUpdateData& frame)>;

    constexpr Attribute(uint32_t command, Target target) : m_first(command), m_last(command), m_target(target) {}
    constexpr Attribute(uint32_t first, uint32_t last, Reader reader)
        : m_first(first), m_last(last), m_target(reader) {}
    constexpr Attribute(uint32_t command, CEventId T::*heard, Answer answer)
        : m_first(command), m_last(command), m_target(heard), m_answer(answer) {}
    constexpr Attribute(const CEventId& heard, Answer answer) : m_target(&heard), m_answer(answer) {}

    bool Reads(uint32_t command) const { return command >= m_first && command <= m_last; }
    void Read(T& self, const CAttributeCommand& command) const {
        std::visit([&](auto target) { Store(self, command, target); }, m_target);
    }

    // Calls the class's answer when the message is this row's.
    bool AnswerTo(T& self, CMsg& msg) const {
        if (m_answer.index() == 0 || !(msg == GetHeard(self))) return false;
        std::visit([&](auto answer) { Call(self, msg, answer); }, m_answer);
        return true;
    }

private:
    const CEventId& GetHeard(const T& self) const {
        const auto* member = std::get_if<CEventId T::*>(&m_target);
        return member ? self.*(*member) : *std::get<const CEventId*>(m_target);
    }

    static void Store(T& self, const CAttributeCommand& c, float T::*m) { self.*m = c.GetAs_float(); }
    static void Store(T& self, const CAttributeCommand& c, int T::*m) { self.*m = c.GetAs_int(); }
    static void Store(T& self, const CAttributeCommand& c, unsigned T::*m) { self.*m = c.GetAs_RwUInt32(); }
    static void Store(T& self, const CAttributeCommand& c, bool T::*m) { self.*m = c.GetAs_bool(); }
    static void Store(T& self, const CAttributeCommand& c, const char* T::*m) { self.*m = c.GetAs_char_ptr(); }
    static void Store(T& self, const CAttributeCommand& c, RwRGBA T::*m) {
        if (auto* value = c.GetAs_RwRGBA()) self.*m = *value;
    }
    static void Store(T& self, const CAttributeCommand& c, RwV3d T::*m) {
        if (auto* value = c.GetAs_RwV3d()) self.*m = *value;
    }
    static void Store(T& self, const CAttributeCommand& c, RWSGUID T::*m) {
        if (auto* value = c.GetAs_RWSGUID()) self.*m = *value;
    }
    void Store(T& self, const CAttributeCommand& c, CEventId T::*m) const {
        if constexpr (std::is_base_of_v<CEventHandler, T>) {
            if (m_answer.index() != 0) return self.ReplaceLinkedMsg(self.*m, c.GetAs_char_ptr());
        }
        CEventHandler::ReplaceRegisteredMsg(self.*m, c.GetAs_char_ptr());
    }
    static void Store(T& self, const CAttributeCommand& c, Reader reader) { (self.*reader)(c); }
    static void Store(T& self, const CAttributeCommand& c, Function function) { function(self, c); }
    static void Store(T&, const CAttributeCommand&, const CEventId*) {}

    static void Call(T&, CMsg&, std::monostate) {}
    static void Call(T& self, CMsg&, void (T::*answer)()) { (self.*answer)(); }
    static void Call(T& self, CMsg& msg, void (T::*answer)(CMsg&)) { (self.*answer)(msg); }
    static void Call(T& self, CMsg& msg, void (T::*answer)(const MainLoop::sUpdateData&)) {
        if (msg.pData) (self.*answer)(*static_cast<const MainLoop::sUpdateData*>(msg.pData));
    }

    uint32_t m_first = 1, m_last = 0;  // no command at all
    Target m_target;
    Answer m_answer;
};

template <class T, size_t n>
void ReadAttributes(T& self, const CAttributePacket& packet, ClassId classId, const Attribute<T> (&table)[n]) {
    // Tables and packets are mostly in the same order, so the search goes on where the last one ended.
    size_t row = 0;
    for (CAttributeCommandIterator command(packet, classId); !command.IsFinished(); ++command) {
        for (size_t tried = 0; tried < n; ++tried, row = row + 1 < n ? row + 1 : 0) {
            if (!table[row].Reads(command->GetCommandId())) continue;
            table[row].Read(self, *command);
            break;
        }
    }
}

// False when the message is none of the table's.
template <class T, size_t n>
bool AnswerMsg(T& self, CMsg& msg, const Attribute<T> (&table)[n]) {
    for (const Attribute<T>& row : table) {
        if (row.AnswerTo(self, msg)) return true;
    }
    return false;
}

}  // namespace RWS
