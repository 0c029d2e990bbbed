// Rows of an attribute table for what is more than a plain member.
//
//     {0, RWS::Into<&CDoor::m_swing, &Swing::seconds>},      // a part of a member
//     {1, RWS::Into<&CDoor::m_savedOpened>},                 // anything that has Read(const CAttributeCommand&)
//     {2, RWS::TextOrNull<&CDoor::m_sound>},                 // an empty text is none
//     {3, RWS::Choice<eDoorKind_Num, &CDoor::m_kind>},       // an enumeration
//     {4, 7, RWS::Elements<&CDoor::m_creakMessages, 4>},     // an array, from command 4 on
//
// Texts point into the packet, which lives as long as the entity. Messages that are read in these ways are sent, not
// heard.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/System/Core/Debug.h"

namespace RWS {

template <class Value>
void ReadValue(Value& value, const CAttributeCommand& command) {
    if constexpr (std::is_same_v<Value, float>) {
        value = command.GetAs_float();
    } else if constexpr (std::is_integral_v<Value>) {
        value = static_cast<Value>(command.GetAs_RwUInt32());
    } else if constexpr (std::is_same_v<Value, const char*>) {
        value = command.GetAs_char_ptr();
    } else if constexpr (std::is_same_v<Value, CEventId>) {
        CEventHandler::ReplaceRegisteredMsg(value, command.GetAs_char_ptr());
    } else {
        value.Read(command);
    }
}

template <auto... path, class T>
void Into(T& self, const CAttributeCommand& command) {
    ReadValue((self.*....*path), command);
}

template <auto... path, class T>
void TextOrNull(T& self, const CAttributeCommand& command) {
    (self.*....*path) = command.GetAs_String();
}

// A number that isn't below `count` is reported and changes nothing.
template <uint32_t count, auto... path, class T>
void Choice(T& self, const CAttributeCommand& command) {
    auto& choice = (self.*....*path);
    const uint32_t number = command.GetAs_RwUInt32();
    if (number < count) {
        choice = static_cast<std::remove_reference_t<decltype(choice)>>(number);
    } else {
        RWS_WARNING(self.GetDebugName() << ": attribute " << command.GetCommandId() << " has no choice " << number);
    }
}

template <auto array, uint32_t firstCommand, class T>
void Elements(T& self, const CAttributeCommand& command) {
    ReadValue((self.*array)[command.GetCommandId() - firstCommand], command);
}

}  // namespace RWS
