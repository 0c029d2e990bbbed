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
// `void Tick(const RWS::MainLoop::sUpdateData& frame)`. When the data gives two rows the same message, the first acts
// with AnswerMsg, and all of them, from the top, with AnswerMsgAll.
//
// The row of a message with a payload ends with its format: {0, &CDoor::m_knock, &CDoor::Open, "CCharacterBehaviour*"}.
// AttributeReaders.h has the rows for enumerations, arrays, parts of members and texts that may be missing.
//
// A message that is heard is registered and linked as soon as its name is read; handles and handlers let go of their
// messages when they die, so no class unlinks or unregisters by hand. A command has one row; those without are ignored.
#pragma once

#include <type_traits>

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace RWS {

namespace MainLoop {
struct sUpdateData;
sUpdateData* GetUpdateData();
}  // namespace MainLoop

// Where a command's data goes.
template <class T>
struct AttributeTarget {
    using Reader = void (T::*)(const CAttributeCommand& command);
    using Function = void (*)(T& self, const CAttributeCommand& command);

    constexpr AttributeTarget(float T::*member) : kind(kReal), real(member) {}
    constexpr AttributeTarget(int T::*member) : kind(kInt), integer(member) {}
    constexpr AttributeTarget(unsigned T::*member) : kind(kUnsigned), natural(member) {}
    constexpr AttributeTarget(bool T::*member) : kind(kBool), flag(member) {}
    constexpr AttributeTarget(const char* T::*member) : kind(kText), text(member) {}
    constexpr AttributeTarget(RwRGBA T::*member) : kind(kColour), colour(member) {}
    constexpr AttributeTarget(RwV3d T::*member) : kind(kVector), vector(member) {}
    constexpr AttributeTarget(RWSGUID T::*member) : kind(kGUID), guid(member) {}
    constexpr AttributeTarget(CEventId T::*member) : kind(kMsg), msg(member) {}
    constexpr AttributeTarget(Reader reader) : kind(kReader), reader(reader) {}
    constexpr AttributeTarget(Function function) : kind(kFunction), function(function) {}
    constexpr AttributeTarget(const CEventId* global) : kind(kGlobalMsg), global(global) {}

    void Store(T& self, const CAttributeCommand& command, const char* format) const {
        switch (kind) {
            case kReal:
                self.*real = command.GetAs_float();
                break;
            case kInt:
                self.*integer = command.GetAs_int();
                break;
            case kUnsigned:
                self.*natural = command.GetAs_RwUInt32();
                break;
            case kBool:
                self.*flag = command.GetAs_bool();
                break;
            case kText:
                self.*text = command.GetAs_char_ptr();
                break;
            case kColour:
                Copy(self.*colour, command.GetAs_RwRGBA());
                break;
            case kVector:
                Copy(self.*vector, command.GetAs_RwV3d());
                break;
            case kGUID:
                Copy(self.*guid, command.GetAs_RWSGUID());
                break;
            case kMsg:
                CEventHandler::ReplaceRegisteredMsg(self.*msg, command.GetAs_char_ptr(), format);
                break;
            case kReader:
                (self.*reader)(command);
                break;
            case kFunction:
                function(self, command);
                break;
            case kGlobalMsg:
                break;
        }
    }

    enum Kind : uint8_t {
        kReal,
        kInt,
        kUnsigned,
        kBool,
        kText,
        kColour,
        kVector,
        kGUID,
        kMsg,
        kReader,
        kFunction,
        kGlobalMsg
    } kind;
    union {
        float T::*real;
        int T::*integer;
        unsigned T::*natural;
        bool T::*flag;
        const char* T::*text;
        RwRGBA T::*colour;
        RwV3d T::*vector;
        RWSGUID T::*guid;
        CEventId T::*msg;
        Reader reader;
        Function function;
        const CEventId* global;
    };

private:
    template <class Value>
    static void Copy(Value& to, const Value* from) {
        if (from) to = *from;
    }
};

// What a class does when it hears a message.
template <class T>
struct AttributeAnswer {
    using Plain = void (T::*)();
    using WithMsg = void (T::*)(CMsg& msg);
    using WithFrame = void (T::*)(const MainLoop::sUpdateData& frame);

    constexpr AttributeAnswer() : kind(kNone), plain(nullptr) {}
    constexpr AttributeAnswer(Plain answer) : kind(kPlain), plain(answer) {}
    constexpr AttributeAnswer(WithMsg answer) : kind(kWithMsg), withMsg(answer) {}
    constexpr AttributeAnswer(WithFrame answer) : kind(kWithFrame), withFrame(answer) {}

    void Call(T& self, CMsg& msg) const {
        if (kind == kPlain) (self.*plain)();
        if (kind == kWithMsg) (self.*withMsg)(msg);
        if (kind != kWithFrame) return;
        // The messages at a frame's start and end don't carry its record.
        const auto* frame = msg.pData ? static_cast<MainLoop::sUpdateData*>(msg.pData) : MainLoop::GetUpdateData();
        if (frame) (self.*withFrame)(*frame);
    }

    enum Kind : uint8_t { kNone, kPlain, kWithMsg, kWithFrame } kind;
    union {
        Plain plain;
        WithMsg withMsg;
        WithFrame withFrame;
    };
};

template <class T>
class Attribute {
public:
    using Target = AttributeTarget<T>;
    using Answer = AttributeAnswer<T>;

    constexpr Attribute(uint32_t command, Target target) : Attribute(command, command, target) {}
    constexpr Attribute(uint32_t command, typename Target::Function function) : Attribute(command, command, function) {}
    constexpr Attribute(uint32_t first, uint32_t last, Target target)
        : m_first(first), m_last(last), m_target(target) {}
    constexpr Attribute(uint32_t command, CEventId T::*sent, const char* format)
        : m_first(command), m_last(command), m_target(sent), m_format(format) {}
    constexpr Attribute(uint32_t command, CEventId T::*heard, Answer answer, const char* format = nullptr)
        : m_first(command), m_last(command), m_target(heard), m_answer(answer), m_format(format) {}
    constexpr Attribute(const CEventId& heard, Answer answer) : m_target(&heard), m_answer(answer) {}

    bool Reads(uint32_t command) const { return command >= m_first && command <= m_last; }
    void Read(T& self, const CAttributeCommand& command) const {
        if constexpr (std::is_base_of_v<CEventHandler, T>) {
            if (m_answer.kind != Answer::kNone) {
                self.ReplaceLinkedMsg(self.*m_target.msg, command.GetAs_char_ptr(), m_format);
                return;
            }
        }
        m_target.Store(self, command, m_format);
    }

    // Calls the class's answer when the message is this row's.
    bool AnswerTo(T& self, CMsg& msg) const {
        if (m_answer.kind == Answer::kNone) return false;
        const CEventId& heard = m_target.kind == Target::kMsg ? self.*m_target.msg : *m_target.global;
        if (!(msg == heard)) return false;
        m_answer.Call(self, msg);
        return true;
    }

private:
    uint32_t m_first = 1, m_last = 0;  // no command at all
    Target m_target;
    Answer m_answer;
    const char* m_format = nullptr;  // of a message's payload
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

template <class T, size_t n>
bool AnswerMsgAll(T& self, CMsg& msg, const Attribute<T> (&table)[n]) {
    bool answered = false;
    for (const Attribute<T>& row : table) answered |= row.AnswerTo(self, msg);
    return answered;
}

}  // namespace RWS
