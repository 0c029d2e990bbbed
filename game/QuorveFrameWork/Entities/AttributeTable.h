// One table says what a class reads from its packet, which messages it hears and which it sends. RWS::Entity does the
// rest: it reads, registers, links, answers and lets go.
//
//     class CDoor : public RWS::Entity<CDoor, CBaseBehaviour> {  // CBaseBehaviour, or whatever the door is a kind of
//         friend Entity;
//         static const RWS::ClassId kClassId;
//         static const RWS::AttributeTable<CDoor> kAttributes;
//         ...
//     };
//
//     const RWS::ClassId CDoor::kClassId = RWS::CClassFactory::Registrar<CDoor>("CDoor");  // CClassFactory.h
//
//     const RWS::AttributeTable<CDoor> CDoor::kAttributes = {
//         // What the data says. A command has one row; those without are ignored.
//         {0, &CDoor::m_openMessage, &CDoor::Open},  // the name of a message; Open answers it
//         {1, &CDoor::m_openedMessage},              // the name of a message that the door sends
//         {2, &CDoor::m_turnSeconds},                // a number, flag, text, colour, vector or GUID
//         {3, &CDoor::ReadKind},                     // anything else: a function that gets the command
//         {4, 9, &CDoor::ReadKeys},                  // all commands from 4 to 9
//
//         // Messages that the program knows.
//         {RWS::iMsgRunningTick, &CDoor::Tick},                   // heard from birth to death
//         {RWS::iMsgRenderPrepared, &CDoor::Draw, 0},             // the same with a priority: after all others
//         {RWS::iMsgPausedTick, &CDoor::Tick, RWS::kAtTimes},     // heard while SetLinked says so
//         {Characters::KickEvent, &CDoor::Kick, RWS::kDirectly},  // sent to one door alone
//         {"IGCStart", &CDoor::Close, "IGCInfo*"},                // by its name, with the format of its payload
//         {CountDoors, "CountDoors", &CDoor::Count},              // the same; CountDoors is valid while doors live
//     };
//
// A class without a place in the world has RWS::CHearingEntity in place of CBaseBehaviour, and one that comes from no
// stream RWS::CEventHandler, without kClassId. One with a model has CClumpBehaviour, which wants the packet:
// `explicit CDoor(const RWS::CAttributePacket& packet) : Entity(packet) {}`.
//
// An answer takes what it needs: `void Open()`, `void Ask(RWS::CMsg& msg)`, or, of the frame's messages,
// `void Tick(const RWS::MainLoop::sUpdateData& frame)`. When two rows have the same message, the first acts.
//
// Who reads nothing and hears but one or two messages of the program needs no table: LinkMsg in the constructor and
// HandleEvents do, as in MesquoCodeManager.
//
// A class that has more to do overrides HandleAttributes or HandleEvents and calls Entity's in it. With AnswerMsgAll in
// HandleEvents all rows of a message act, from the top. Messages that are only sent are members that know their name:
// `RWS::CEventId m_slammed{"DoorSlammed"}`, for `RWS::SendMsg(m_slammed)`; another class hears it by its name.
//
// A class hears from the beginning of its constructor to the end of its destructor, when its own members aren't there
// yet or any more. So its members mustn't send what it hears while they are made or destroyed.
//
// The row of a message with a payload ends with its format: {0, &CDoor::m_knock, &CDoor::Open, "CCharacterBehaviour*"}.
// AttributeReaders.h has the rows for enumerations, arrays, parts of members and texts that may be missing.
#pragma once

#include <initializer_list>
#include <iterator>
#include <type_traits>
#include <vector>

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Build.h"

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
    constexpr AttributeTarget(decltype(nullptr)) : kind(kOwnMsg), global(nullptr) {}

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
            case kOwnMsg:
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
        kGlobalMsg,
        kOwnMsg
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

// When a message of the program reaches the class that answers it; without a word from its birth to its death.
enum Linking : uint8_t {
    kAtTimes,        // while the class wants it: CEventHandler::SetLinked
    kDirectly,       // only when it is sent to this object alone
    kForDevelopers,  // always, but not in the players' program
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

    constexpr Attribute(const CEventId& heard) : m_target(&heard), m_linked(true) {}
    constexpr Attribute(const CEventId& heard, Answer answer, uint16_t priority = CEventHandler::kDefaultPriority)
        : m_target(&heard), m_answer(answer), m_linked(true), m_priority(priority) {}
    constexpr Attribute(const CEventId& heard, Answer answer, Linking linking)
        : m_target(&heard), m_answer(answer), m_linked(IsForLife(linking)) {}
    template <size_t n>
    constexpr Attribute(const char (&name)[n], Answer answer, const char* format = nullptr)
        : m_target(nullptr), m_answer(answer), m_linked(true), m_format(format), m_name(name) {}
    template <size_t n>
    constexpr Attribute(CEventId& heard, const char (&name)[n], Answer answer, const char* format = nullptr)
        : m_target(&heard), m_answer(answer), m_linked(true), m_format(format), m_name(name), m_shared(&heard) {}
    template <size_t n>
    constexpr Attribute(CEventId& heard, const char (&name)[n], Answer answer, Linking linking)
        : m_target(&heard), m_answer(answer), m_linked(IsForLife(linking)), m_name(name), m_shared(&heard) {}
    template <size_t n>
    constexpr Attribute(CEventId& sent, const char (&name)[n], const char* format = nullptr)
        : m_target(&sent), m_format(format), m_name(name), m_shared(&sent) {}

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

    // For the program's messages, when an object with this table is born and when it dies.
    void Begin(CEventHandler& self) const {
        if (m_name) CEventHandler::RegisterMsg(GetNamed(), m_name, m_format);
        if (m_linked) self.LinkMsg(m_name ? GetNamed() : *m_target.global, nullptr, m_priority);
    }
    void End() const {
        if (m_name) CEventHandler::UnRegisterMsg(GetNamed());
    }

    // Calls the class's answer when the message is this row's.
    bool AnswerTo(T& self, CMsg& msg) const {
        if (m_answer.kind == Answer::kNone || !(msg == GetHeard(self))) return false;
        m_answer.Call(self, msg);
        return true;
    }

private:
    // Never destroyed: whoever registered it lets go.
    union OwnMsg {
        constexpr OwnMsg() : id() {}
        constexpr OwnMsg(const OwnMsg&) : id() {}
        constexpr ~OwnMsg() {}
        CEventId id;
    };

    static constexpr bool IsForLife(Linking linking) { return linking == kForDevelopers && kDeveloper; }
    CEventId& GetNamed() const { return m_shared ? *m_shared : m_ownMsg.id; }
    const CEventId& GetHeard(const T& self) const {
        if (m_target.kind == Target::kMsg) return self.*m_target.msg;
        return m_target.kind == Target::kGlobalMsg ? *m_target.global : m_ownMsg.id;
    }

    uint32_t m_first = 1, m_last = 0;  // no command at all
    Target m_target;
    Answer m_answer;
    bool m_linked = false;
    uint16_t m_priority = CEventHandler::kDefaultPriority;
    const char* m_format = nullptr;  // of a message's payload
    // A message that is registered as long as an object with this table lives.
    const char* m_name = nullptr;
    CEventId* m_shared = nullptr;  // the program's handle of it; without one the row has its own
    mutable OwnMsg m_ownMsg;
};

// A row's own message is written when it is registered. The list itself may lie where nothing can be written, so the
// table has a copy, which stays until the program has ended: some objects die late.
template <class T>
class AttributeTable {
public:
    AttributeTable(std::initializer_list<Attribute<T>> rows) : m_rows(*new std::vector<Attribute<T>>(rows)) {}
    const Attribute<T>* begin() const { return m_rows.data(); }
    const Attribute<T>* end() const { return begin() + size(); }
    size_t size() const { return m_rows.size(); }

private:
    const std::vector<Attribute<T>>& m_rows;
};

template <class T, class Table>
void ReadAttributes(T& self, const CAttributePacket& packet, ClassId classId, const Table& table) {
    // Tables and packets are mostly in the same order, so the search goes on where the last one ended.
    auto row = std::begin(table);
    for (CAttributeCommandIterator command(packet, classId); !command.IsFinished(); ++command) {
        for (size_t left = std::size(table); left > 0; --left) {
            const Attribute<T>& tried = *row;
            if (tried.Reads(command->GetCommandId())) {
                tried.Read(self, *command);
                break;
            }
            if (++row == std::end(table)) row = std::begin(table);
        }
    }
}

// False when the message is none of the table's.
template <class T, class Table>
bool AnswerMsg(T& self, CMsg& msg, const Table& table) {
    for (const Attribute<T>& row : table) {
        if (row.AnswerTo(self, msg)) return true;
    }
    return false;
}

template <class T, class Table>
bool AnswerMsgAll(T& self, CMsg& msg, const Table& table) {
    bool answered = false;
    for (const Attribute<T>& row : table) answered |= row.AnswerTo(self, msg);
    return answered;
}

// The base of a class with a table: it does what the table says, after `Base` has done its part.
template <class Self, class Base>
class Entity : public Base {
public:
    template <class... Args>
    explicit Entity(const Args&... args) : Base(args...) {
        for (const Attribute<Self>& row : Self::kAttributes) row.Begin(*this);
    }
    ~Entity() override {
        for (const Attribute<Self>& row : Self::kAttributes) row.End();
    }

    // Overrides that of `Base`, if there is one.
    void HandleAttributes(const CAttributePacket& packet) {
        Base::HandleAttributes(packet);
        if constexpr (requires { Self::kClassId; }) {
            ReadAttributes(static_cast<Self&>(*this), packet, Self::kClassId, Self::kAttributes);
        }
    }
    void HandleEvents(CMsg& msg) override {
        if constexpr (!std::is_same_v<Base, CEventHandler>) Base::HandleEvents(msg);
        AnswerMsg(static_cast<Self&>(*this), msg, Self::kAttributes);
    }
};

}  // namespace RWS
