/*
 * Checks how attribute tables connect an object's members and methods with packet commands and
 * messages. CTableDoor has one row for nearly every form: a packet read by the fixture fills its
 * members and names its messages, and messages sent afterwards reach its methods through
 * HandleEvents. Bell has message rows alone and shows who hears a message and for how long. Both
 * leave letters in a string, so order and number of calls can be compared. Message ids at file
 * scope are shared between tests and have to be cleared by the test that sets them.
 */
#include "game/QuorveFrameWork/Entities/AttributeTable.h"

#include <gtest/gtest.h>

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"
#include "tools/assets/PacketWriter.h"

namespace {

// Still null when the table below is built, and named later by a test, so the row has to refer to
// this variable and not to its value at that time.
RWS::CEventId s_tick;

class CTableDoor : public RWS::Entity<CTableDoor, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;
    void Open() { m_heard += 'o'; }
    void Close() { m_heard += 'c'; }
    // The answer travels back in the message itself, so the sender must keep the CMsg to read it.
    void Ask(RWS::CMsg& msg) { RWS::MsgSetReal(msg, m_turnSeconds); }
    void Tick(const RWS::MainLoop::sUpdateData& frame) { m_turnSeconds += frame.FrameTick; }
    void ReadKey(const RWS::CAttributeCommand& command) {
        // One digit is enough, as the table sends just commands 4 to 6 here.
        m_keys += static_cast<char>('0' + command.GetCommandId());
        m_keys += command.GetAs_char_ptr();
    }

    std::string m_heard, m_keys;
    RWS::CEventId m_openMessage, m_closeMessage, m_askMessage, m_openedMessage;
    float m_turnSeconds = 0;
    int m_floor = 0;
    bool m_locked = true;
    const char* m_sound = nullptr;
    RwRGBA m_colour;
    RwV3d m_hinge;
    RWSGUID m_key;
    double m_half = 0;
    RWS::CEventId m_creaks[2], m_knock;
    // kKinds is the number of kinds and the limit that the Choice row checks against.
    enum Kind { kWood, kIron, kKinds } m_kind = kWood;
    bool m_allRowsAct = false;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CTableDoor> kAttributes;
};

const RWS::ClassId CTableDoor::kClassId = RWS::CAttributeHandler::RegisterClassName("CTableDoor");
// A row starts with a command number, a range of them or a message id. Order counts: if two rows
// have the same message, AnswerMsg stops at the first, here Open before Close.
const RWS::AttributeTable<CTableDoor> CTableDoor::kAttributes = {
    {0, &CTableDoor::m_openMessage, &CTableDoor::Open},
    {1, &CTableDoor::m_closeMessage, &CTableDoor::Close},
    {2, &CTableDoor::m_askMessage, &CTableDoor::Ask},
    {3, &CTableDoor::m_openedMessage},
    {4, 6, &CTableDoor::ReadKey},
    {10, &CTableDoor::m_turnSeconds},
    {11, &CTableDoor::m_floor},
    {12, &CTableDoor::m_locked},
    {13, &CTableDoor::m_sound},
    {14, &CTableDoor::m_colour},
    {15, &CTableDoor::m_hinge},
    {16, &CTableDoor::m_key},
    {17, [](CTableDoor& door, const RWS::CAttributeCommand& command) { door.m_half = command.GetAs_float() / 2; }},
    {18, RWS::Into<&CTableDoor::m_hinge, &RwV3d::z>},
    {19, RWS::TextOrNull<&CTableDoor::m_sound>},
    {20, RWS::Choice<kKinds, &CTableDoor::m_kind>},
    {21, 22, RWS::Elements<&CTableDoor::m_creaks, 21>},
    {23, &CTableDoor::m_knock, "CTableDoor*"},
    {s_tick, &CTableDoor::Tick, RWS::kAtTimes},
};

void CTableDoor::HandleEvents(RWS::CMsg& msg) {
    CBaseBehaviour::HandleEvents(msg);
    // A question mark records that a message reached the door but no row answered it, so an empty
    // m_heard rules that out too.
    if (!(m_allRowsAct ? RWS::AnswerMsgAll(*this, msg, kAttributes) : RWS::AnswerMsg(*this, msg, kAttributes)))
        m_heard += '?';
}

RWS::CEventId s_early, s_addressed, s_wanted, s_count;
std::string s_rung;

// It reads nothing, and is no entity of a stream.
class Bell : public RWS::Entity<Bell, RWS::CEventHandler> {
public:
    explicit Bell(char name) : m_name(name) {}

private:
    friend Entity;
    static const RWS::AttributeTable<Bell> kAttributes;
    void Ring() { s_rung += m_name; }
    // Adds to the number in the message, so one message passed from bell to bell counts them.
    void Count(RWS::CMsg& msg) { RWS::MsgSetInt(msg, RWS::MsgGetInt(msg) + 1); }

    const char m_name;
};

// A plain row is heard by every living bell, kDirectly just when the bell is addressed, and
// kAtTimes while SetLinked has switched it on. Rows with a name register the message themselves;
// the last one also stores it in s_count.
const RWS::AttributeTable<Bell> Bell::kAttributes = {
    {s_early, &Bell::Ring},
    {s_addressed, &Bell::Ring, RWS::kDirectly},
    {s_wanted, &Bell::Ring, RWS::kAtTimes},
    {"RingTheBells", &Bell::Ring, "const char*"},
    {s_count, "CountTheBells", &Bell::Count},
};

class AttributeTable : public testing::Test {
protected:
    void Read(const assets::PacketWriter& writer) {
        m_packets.push_back(RWS::CAttributePacket::Create(writer.Write().Take(), "Test"));
        m_door.HandleAttributes(*m_packets.back());
    }
    std::string Send(const char* name) {
        // Registering a name that is in use gives the same message, which is how this id reaches
        // the door's.
        RWS::CEventId id;
        RWS::CEventHandler::RegisterMsg(id, name);
        m_door.m_heard.clear();
        RWS::SendMsg(id);
        return m_door.m_heard;
    }

    // Packets are kept because the door holds text by pointer, as in m_sound. Declared before the
    // door, they are destroyed after it.
    std::vector<std::optional<RWS::CAttributePacket>> m_packets;
    CTableDoor m_door;
};

}  // namespace

TEST_F(AttributeTable, MembersTakeTheirCommands) {
    const RWSGUID key{{4, 3, 2, 1}};
    // In no particular order, with commands that the table doesn't have.
    Read(assets::PacketWriter("CTableDoor", RWSGUID())
             .GUID(16, key)
             .Text(5, "b")
             .U32(9, 1)
             .Text(4, "a")
             .Text(7, "x")
             .Real(17, 3)
             .Real(10, 1.5f)
             .I32(11, -1)
             .Flag(12, false)
             .Text(13, "Creak")
             .Colour(14, {9, 8, 7, 6})
             .Vector(15, {1, 2, 3})
             .Text(6, "c")
             .U32(99, 1));
    EXPECT_EQ(m_door.m_key, key);
    // Commands come in the order of the packet, not of the table. The x of command 7 is missing
    // because the range ends at 6.
    EXPECT_EQ(m_door.m_keys, "5b4a6c");
    EXPECT_EQ(m_door.m_half, 1.5);
    EXPECT_EQ(m_door.m_turnSeconds, 1.5f);
    EXPECT_EQ(m_door.m_floor, -1);
    EXPECT_FALSE(m_door.m_locked);
    EXPECT_STREQ(m_door.m_sound, "Creak");
    EXPECT_EQ(m_door.m_colour.red, 9);
    EXPECT_EQ(m_door.m_hinge.y, 2.0f);
}

TEST_F(AttributeTable, MessagesAreHeardAsSoonAsTheyAreNamed) {
    Read(assets::PacketWriter("CTableDoor", RWSGUID())
             .Text(0, "Go")
             .Text(1, "Stop")
             .Text(2, "AskDoor")
             .Text(3, "Opened")
             .Real(10, 2));
    EXPECT_EQ(Send("Go"), "o");
    EXPECT_EQ(Send("Stop"), "c");
    // Had the door been linked to this message, a question mark would stand here.
    EXPECT_EQ(Send("Opened"), "") << "the door only sends it";
    RWS::CMsg question(m_door.m_askMessage);
    RWS::SendMsg(question);
    EXPECT_EQ(RWS::MsgGetReal(question), 2.0f);

    // Configured anew: one message goes, and one name for both makes the first row answer.
    Read(assets::PacketWriter("CTableDoor", RWSGUID()).Text(0, "Stop").Text(2, ""));
    EXPECT_EQ(Send("Go"), "");
    // Both ids now mean "Stop": the new packet set the first, and the second is left from the
    // earlier one. The empty text for command 2 clears that id.
    EXPECT_EQ(Send("Stop"), "o");
    EXPECT_FALSE(m_door.m_askMessage);
    m_door.m_allRowsAct = true;
    EXPECT_EQ(Send("Stop"), "oc");
}

TEST_F(AttributeTable, ReadersFillWhatIsNoPlainMember) {
    assets::PacketWriter door("CTableDoor", RWSGUID());
    // Later commands act on what earlier ones left. The empty text turns "Creak" into null, kind 2
    // equals kKinds and is ignored so that 1 stays, and command 22 fills element 22 - 21 = 1.
    Read(door.Text(13, "Creak").Real(18, 4).Text(19, "").U32(20, 1).U32(20, 2).Text(22, "Loud").Text(23, "Knock"));
    EXPECT_EQ(m_door.m_hinge.z, 4.0f);
    EXPECT_EQ(m_door.m_sound, nullptr);
    EXPECT_EQ(m_door.m_kind, CTableDoor::kIron);
    EXPECT_STREQ(m_door.m_creaks[1].GetName(), "Loud");
    EXPECT_TRUE(RWS::MsgHasFormat(RWS::CMsg(m_door.m_knock), "CTableDoor*"));
}

TEST_F(AttributeTable, ProgramMessagesCarryTheFrame) {
    RWS::CEventHandler::RegisterMsg(s_tick, "TestTick");
    // A kAtTimes row is silent until it is linked, and s_tick had no name yet when the door was
    // built.
    m_door.SetLinked(s_tick, true);
    RWS::MainLoop::sUpdateData frame;
    frame.FrameTick = 0.5f;
    RWS::SendMsg(s_tick, &frame);
    // The row still counts as answering, so Tick isn't called and no question mark appears.
    RWS::SendMsg(s_tick);  // without a frame there is nothing to do
    EXPECT_EQ(m_door.m_turnSeconds, 0.5f);
    EXPECT_EQ(m_door.m_heard, "");
    // The variable outlives the test and would keep the message registered.
    s_tick = nullptr;
}

TEST(Entity, HearsWhatItsTableSaysAsLongAsItLives) {
    const RWS::MsgCounters before = RWS::GetMsgCounters();
    {
        RWS::CEventId early("early"), addressed("addressed"), wanted("wanted");
        // Set before the bells are built, because their plain rows are linked at construction and
        // nothing links s_early later.
        s_early = early, s_addressed = addressed, s_wanted = wanted;
        Bell a('a'), b('b'), c('c');
        b.SetLinked(s_wanted, true);
        const auto ring = [](const RWS::CEventId& message) {
            s_rung.clear();
            RWS::SendMsg(message);
            return s_rung;
        };
        EXPECT_EQ(ring(s_early), "cba") << "the newest first";
        EXPECT_EQ(ring(s_addressed), "");
        // The ring before this left s_rung empty, so the single a comes from this call.
        RWS::SendMsgToEventHandler(s_addressed, &a);
        EXPECT_EQ(s_rung, "a");
        EXPECT_EQ(ring(s_wanted), "b");
        EXPECT_EQ(ring(RWS::CEventId("RingTheBells")), "cba");
        EXPECT_TRUE(RWS::MsgHasFormat(RWS::CMsg(RWS::CEventId("RingTheBells")), "const char*"));
        RWS::CMsg count(s_count);
        RWS::SendMsg(count);
        EXPECT_EQ(RWS::MsgGetInt(count), 3);
        // These copies must be released before the counters are compared. s_count is left out on
        // purpose: the bells have to clear it when they go at the end of this block.
        s_early = s_addressed = s_wanted = nullptr;
    }
    EXPECT_FALSE(s_count) << "the last bell took it along";
    EXPECT_EQ(RWS::GetMsgCounters().registeredMsgs, before.registeredMsgs);
    EXPECT_EQ(RWS::GetMsgCounters().links, before.links);
}
