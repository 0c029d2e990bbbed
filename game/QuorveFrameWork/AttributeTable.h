// One table says what a class reads from its packet, which messages it hears and which it sends.
//
//     const RWS::Attribute<CDoor> CDoor::kAttributes[] = {
//         {0, &CDoor::m_openMessage, &CDoor::Open},   // the data names a message; Open answers it
//         {1, &CDoor::m_turnSeconds},                 // a number
//         {3, &CDoor::m_openedMessage},               // the data names a message that the door sends
//         {4, &CDoor::ReadColour},                    // anything else: a function that gets the command
//         {RWS::iMsgRunningTick, &CDoor::Tick},       // a message of the program; linked by the class when it wants it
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
// A message that is heard is registered and linked as soon as its name is read; handles and handlers let go of their
// messages when they die, so no class unlinks or unregisters by hand. Commands that the table doesn't name are ignored.
#pragma once

#include <span>
#include <variant>

#include "game/QuorveFrameWork/CAttributePacket.h"
#include "game/QuorveFrameWork/CEventHandler.h"

namespace RWS {

template <class T>
class Attribute {
public:
    using Answer = void (T::*)(CMsg& msg);
    using Reader = void (T::*)(const CAttributeCommand& command);
    using Target = std::variant<float T::*, int T::*, unsigned T::*, bool T::*, RwRGBA T::*, RwV3d T::*,
                                const char * T::*, RWSGUID T::*, CEventId T::*, Reader, const CEventId*>;

    template <class Member>
    constexpr Attribute(uint32_t command, Member member) : m_command(command), m_target(member) {}
    constexpr Attribute(uint32_t command, CEventId T::*heard, Answer answer)
        : m_command(command), m_target(heard), m_answer(answer) {}
    constexpr Attribute(const CEventId& heard, Answer answer) : m_target(&heard), m_answer(answer) {}

    bool Reads(const CAttributeCommand& command) const {
        return !std::holds_alternative<const CEventId*>(m_target) && command.GetCommandId() == m_command;
    }

    void Read(T& self, const CAttributeCommand& command) const {
        std::visit([&](auto target) { Store(self, command, target); }, m_target);
    }

    // Calls the class's answer when the message is this row's.
    bool AnswerTo(T& self, CMsg& msg) const {
        if (!m_answer) return false;
        const CEventId* id = nullptr;
        if (auto member = std::get_if<CEventId T::*>(&m_target)) id = &(self.*(*member));
        if (auto global = std::get_if<const CEventId*>(&m_target)) id = *global;
        if (!id || !(msg == *id)) return false;
        (self.*m_answer)(msg);
        return true;
    }

private:
    void Store(T& self, const CAttributeCommand& c, float T::*m) const { self.*m = c.GetAs_float(); }
    void Store(T& self, const CAttributeCommand& c, int T::*m) const { self.*m = c.GetAs_int(); }
    void Store(T& self, const CAttributeCommand& c, unsigned T::*m) const { self.*m = c.GetAs_RwUInt32(); }
    void Store(T& self, const CAttributeCommand& c, bool T::*m) const { self.*m = c.GetAs_bool(); }
    void Store(T& self, const CAttributeCommand& c, const char* T::*m) const { self.*m = c.GetAs_char_ptr(); }
    void Store(T& self, const CAttributeCommand& c, RwRGBA T::*m) const {
        if (auto* value = c.GetAs_RwRGBA()) self.*m = *value;
    }
    void Store(T& self, const CAttributeCommand& c, RwV3d T::*m) const {
        if (auto* value = c.GetAs_RwV3d()) self.*m = *value;
    }
    void Store(T& self, const CAttributeCommand& c, RWSGUID T::*m) const {
        if (auto* value = c.GetAs_RWSGUID()) self.*m = *value;
    }
    void Store(T& self, const CAttributeCommand& c, CEventId T::*m) const {
        if (m_answer) {
            self.ReplaceLinkedMsg(self.*m, c.GetAs_char_ptr());
        } else {
            self.ReplaceRegisteredMsg(self.*m, c.GetAs_char_ptr());
        }
    }
    void Store(T& self, const CAttributeCommand& c, Reader m) const { (self.*m)(c); }
    void Store(T&, const CAttributeCommand&, const CEventId*) const {}

    uint32_t m_command = 0;
    Target m_target;
    Answer m_answer = nullptr;
};

template <class T, size_t n>
void ReadAttributes(T& self, const CAttributePacket& packet, ClassId classId, const Attribute<T> (&table)[n]) {
    for (CAttributeCommandIterator command(packet, classId); !command.IsFinished(); ++command) {
        for (const Attribute<T>& row : table) {
            if (row.Reads(*command)) row.Read(self, *command);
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
