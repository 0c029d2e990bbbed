/*
 * Checks how messages reach event handlers: by broadcast to those linked, directly to one handler,
 * and through a queue that is flushed later. MsgTest owns one message id and up to 26 listeners
 * named a to z. A listener adds its letter to a shared string when it is called and then runs the
 * action that the test gave it, so the expected order can be written as a text like "dcba". Many
 * actions link, unlink, destroy or send again in the middle of a delivery, which is where the
 * order and the lifetimes are hardest to keep. After each test the fixture compares the message
 * counters with those from before.
 */
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <memory>
#include <random>

#include "game/QuorveFrameWork/Messages/CRegisteredMsgs.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

using namespace RWS;

namespace {

// Writes its name down whenever it hears something, then does what the test wants.
class Listener : public CEventHandler {
public:
    Listener(std::string& heard, char name) : m_heard(heard), m_name(name) {}
    void HandleEvents(CMsg& msg) override {
        m_heard += m_name;
        // Runs a copy, because destroying the listener destroys m_action too, and a std::function
        // must not go away while it runs. The letter is written first, since no member may be
        // touched afterwards.
        if (const auto action = m_action) action(msg);  // which may destroy this
    }
    std::function<void(CMsg&)> m_action;

private:
    std::string& m_heard;
    char m_name;
};

class MsgTest : public testing::Test {
protected:
    MsgTest() { CEventHandler::RegisterMsg(m_msg, "MsgTest"); }
    // The handle and the listeners have to go before the counters are compared, or their records
    // and links would still be counted. A record or link that a test leaves behind shows up here.
    ~MsgTest() override {
        m_msg = nullptr;
        for (auto& listener : m_listeners) listener.reset();
        EXPECT_EQ(GetMsgCounters().registeredMsgs, m_before.registeredMsgs);
        EXPECT_EQ(GetMsgCounters().links, m_before.links);
    }

    // Makes the listener on first use. After Destroy the same letter gives a new object, without
    // links or action. Names must be a to z, as they index the array.
    Listener& operator[](char name) {
        auto& listener = m_listeners[name - 'a'];
        if (!listener) listener = std::make_unique<Listener>(m_heard, name);
        return *listener;
    }
    // Links from left to right, so the last letter is the newest link and is called first among
    // equal priorities.
    void Link(const char* names, uint16_t priority = CEventHandler::kDefaultPriority) {
        for (; *names; ++names) (*this)[*names].LinkMsg(m_msg, nullptr, priority);
    }
    void Destroy(char name) { m_listeners[name - 'a'].reset(); }
    // Clears what was heard, so actions inside a delivery call SendMsg instead.
    std::string Send() {
        m_heard.clear();
        SendMsg(m_msg);
        return m_heard;
    }

    // Taken before the constructor's body registers the message, so the destructor expects that
    // record to be gone as well.
    MsgCounters m_before = GetMsgCounters();
    CEventId m_msg;
    // Stands before m_listeners, which refer to it: members are destroyed in reverse order, so the
    // string outlives them.
    std::string m_heard;
    std::unique_ptr<Listener> m_listeners[26];
};

}  // namespace

TEST_F(MsgTest, HighestPriorityFirstThenNewestFirst) {
    Link("ab");
    Link("c", 0xFFFF);
    Link("d", 0);
    Link("e");
    Link("f", 0xFFFF);
    // f and c share the highest priority and f is newer; then come e, b and a with the default,
    // newest first; d with 0 is last.
    EXPECT_EQ(Send(), "fcebad");
    (*this)['e'].SetEnabled(false);
    (*this)['c'].UnLinkMsg(m_msg);
    EXPECT_EQ(Send(), "fbad");
}

TEST_F(MsgTest, LinksAreCounted) {
    Link("a");
    Link("a", 0xFFFF);
    Link("b");
    // The second link of a raises its count but leaves its priority alone. Had it moved to 0xFFFF,
    // the answer would be "ab".
    EXPECT_EQ(Send(), "ba");
    (*this)['a'].UnLinkMsg(m_msg);
    EXPECT_EQ(Send(), "ba");
    (*this)['a'].UnLinkMsg(m_msg);
    (*this)['a'].UnLinkMsg(m_msg);
    // The count was 2, so the second of the three calls removed the link and the third found
    // nothing to do.
    EXPECT_FALSE((*this)['a'].IsLinked(m_msg));
    EXPECT_EQ(Send(), "b");
}

// What "c", the second of four to be called, does to the others, whom this delivery then reaches, and whom the next
// one.
TEST_F(MsgTest, LinksChangeInsideADelivery) {
    struct Case {
        const char* what;
        std::function<void()> change;
        const char *now, *next;
    };
    // The return type is spelled out because a plain auto would drop the reference and try to copy
    // the listener.
    auto listener = [this](char name) -> Listener& { return (*this)[name]; };
    // A handler that is unlinked during a delivery still hears that delivery, and even one nested
    // inside it, but not the next. A dead or disabled one is skipped at once. A new link is
    // reached if its place lies behind the handler being called, so x with priority 1 is heard and
    // x in front has to wait. For a message sent again from c, "dc" is followed by a whole inner
    // "dcba", and then the outer one goes on with "ba".
    const Case cases[] = {
        {"nothing", [] {}, "dcba", "dcba"},
        {"a new one in front", [&] { Link("x"); }, "dcba", "xdcba"},
        {"a new one behind", [&] { Link("x", 1); }, "dcbax", "dcbax"},
        {"itself leaves", [&] { listener('c').UnLinkMsg(m_msg); }, "dcba", "dba"},
        {"one behind leaves", [&] { listener('b').UnLinkMsg(m_msg); }, "dcba", "dca"},
        {"one behind leaves and comes back", [&] { listener('b').UnLinkMsg(m_msg), Link("b"); }, "dcba", "bdca"},
        {"one behind is put further back", [&] { listener('b').UnLinkMsg(m_msg), Link("b", 1); }, "dcab", "dcab"},
        {"itself dies", [&] { Destroy('c'); }, "dcba", "dba"},
        {"one behind dies", [&] { Destroy('b'); }, "dca", "dca"},
        {"one behind leaves and dies", [&] { listener('b').UnLinkMsg(m_msg), Destroy('b'); }, "dca", "dca"},
        {"one in front dies", [&] { Destroy('d'); }, "dcba", "cba"},
        {"all others die", [&] { Destroy('a'), Destroy('b'), Destroy('d'); }, "dc", "c"},
        {"a new one takes a dead one's place", [&] { Destroy('b'), Link("b", 1); }, "dcab", "dcab"},
        {"one behind is disabled", [&] { listener('b').SetEnabled(false); }, "dca", "dca"},
        {"the same message again", [&] { SendMsg(m_msg); }, "dcdcbaba", "dcba"},
        {"the same after one left", [&] { listener('b').UnLinkMsg(m_msg), SendMsg(m_msg); }, "dcdcbaba", "dca"},
        {"the same after one died", [&] { Destroy('b'), SendMsg(m_msg); }, "dcdcaa", "dca"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // Clears the whole alphabet, so x and the old actions don't leak into the next case.
        for (char name = 'a'; name <= 'z'; ++name) Destroy(name);
        Link("abcd");
        bool changed = false;
        listener('c').m_action = [&](CMsg&) {
            // The change happens once. Otherwise the cases that send again would do so without
            // end, and the second Send would change the links a second time.
            if (!std::exchange(changed, true)) c.change();
        };
        EXPECT_EQ(Send(), c.now);
        EXPECT_EQ(Send(), c.next);
    }
}

// Whatever handlers do to each other while they are called, the dead are never called and the links stay in order.
TEST_F(MsgTest, SurvivesAnyChange) {
    std::mt19937 random(7);
    int depth = 0;
    // One call makes three random changes. depth rises on entry, so a handler at the fourth level
    // sends nothing more and the nesting ends.
    auto change = [&](CMsg&) {
        ++depth;
        for (int i = 0; i < 3; ++i) {
            const char name = static_cast<char>('a' + random() % 26);
            switch (random() % 5) {
                case 0:
                    Destroy(name);
                    break;
                case 1:
                    (*this)[name].UnLinkMsg(m_msg);
                    break;
                case 2:
                    if (depth < 4) SendMsg(m_msg);
                    break;
                default:
                    // Three priorities for 26 names give many ties, so the order among equals is
                    // exercised too.
                    Link(std::string(1, name).c_str(), static_cast<uint16_t>(random() % 3));
                    break;
            }
        }
        --depth;
    };
    for (int round = 0; round < 2000; ++round) {
        // Listeners that are made during a round stay without an action until the next one.
        for (auto& listener : m_listeners) {
            if (listener) listener->m_action = change;
        }
        // Makes sure that there is somebody to call, even if the last round destroyed everyone.
        Link("q");
        Send();
        const auto& links = m_msg.GetRecord()->links;
        // The links are stored with rising priority, the reverse of the order in which they are
        // called.
        ASSERT_TRUE(std::ranges::is_sorted(links, {}, &CRegisteredMsgs::Link::priority));
        // Asks the handler itself, so a link that outlived its handler would be caught here.
        for (const CRegisteredMsgs::Link& link : links) ASSERT_TRUE(link.handler->IsLinked(m_msg));
    }
}

TEST_F(MsgTest, ARecordLivesAsLongAsSomebodyNeedsIt) {
    const uint32_t before = GetMsgCounters().registeredMsgs;
    auto count = [&] { return GetMsgCounters().registeredMsgs - before; };

    // Two objects that share one global id: the first to go doesn't blind the second.
    CEventId shared;
    CEventHandler::RegisterMsg(shared, "Shared");
    CEventHandler::RegisterMsg(shared, "Shared");
    EXPECT_EQ(shared.Get_registered_count(), 2u);
    CEventHandler::UnRegisterMsg(shared);
    EXPECT_TRUE(shared);

    CEventId copy = shared, other;
    CEventHandler::RegisterMsg(other, "Other");
    // One registration is left after the UnRegisterMsg, and the handle copy counts as the second.
    EXPECT_EQ(shared.Get_registered_count(), 2u);
    std::swap(copy, other);
    EXPECT_EQ(other, shared);
    EXPECT_STREQ(copy.GetName(), "Other");
    CEventHandler::UnRegisterMsg(shared);
    EXPECT_FALSE(shared);
    // shared is empty, but other holds the record "Shared" since the swap, and copy holds "Other".
    EXPECT_EQ(count(), 2u);
    other = copy;  // the last handle of "Shared" goes
    EXPECT_EQ(count(), 1u);

    // A link and a delivery hold it as well.
    (*this)['a'].LinkMsg(other);
    CMsg msg(other);
    copy = other = nullptr;
    // No handle is left, so the link of a is what keeps the record.
    EXPECT_EQ(count(), 1u);
    (*this)['a'].m_action = [&](CMsg& heard) {
        Destroy('a');
        // a and its link are gone by now, and the delivery that is still running holds the record
        // for the handlers and for msg.
        EXPECT_EQ(count(), 1u);
        EXPECT_EQ(heard.Id->name, "Other");
    };
    EXPECT_TRUE(SendMsg(msg));
    // msg is still in scope, so a delivered CMsg keeps no record alive, and its Id must not be
    // used any more.
    EXPECT_EQ(count(), 0u);
}

TEST_F(MsgTest, BadNamesAndIds) {
    CEventId id;
    CEventHandler::RegisterMsg(id, nullptr);
    CEventHandler::RegisterMsg(id, "");
    EXPECT_FALSE(id);
    // Two empty ids are not equal, so a comparison cannot replace the test for an empty one.
    EXPECT_FALSE(id == CEventId());
    EXPECT_STREQ(id.GetName(), "");
    CEventHandler::UnRegisterMsg(id);
    (*this)['a'].LinkMsg(id);
    (*this)['a'].UnLinkMsg(id);
    EXPECT_FALSE(SendMsg(id));
    SendMsgToEventHandler(id, &(*this)['a']);

    CEventHandler::RegisterMsg(m_msg, "Another");  // stays what it is
    EXPECT_STREQ(m_msg.GetName(), "MsgTest");
    // SendMsg tells whether somebody was there to hear. The link of a above was made with an empty
    // id and counts for nothing.
    EXPECT_FALSE(SendMsg(m_msg)) << "nobody is linked";
    EXPECT_EQ(m_heard, "");

    (*this)['a'].ReplaceLinkedMsg(m_msg, "Another");
    // a was not linked before, yet it is afterwards: replacing also registers the new name and
    // links to it.
    EXPECT_EQ(Send(), "a");
    (*this)['a'].ReplaceLinkedMsg(m_msg, "");
    EXPECT_FALSE(m_msg);
}

TEST_F(MsgTest, TheFirstFormatStays) {
    CEventId later;
    CEventHandler::RegisterMsg(later, "MsgTest", "");
    EXPECT_EQ(later.GetRecord()->ui_format, 0u);
    CEventHandler::RegisterMsg(later, "MsgTest", "float");
    const uint32_t format = later.GetRecord()->ui_format;
    // An empty format leaves the place open, and the first real one fills it. The "int" that
    // follows changes nothing.
    EXPECT_NE(format, 0u);
    CEventHandler::RegisterMsg(later, "MsgTest", "int");
    EXPECT_EQ(later.GetRecord()->ui_format, format);
}

TEST_F(MsgTest, AQueryIsAnsweredInTheMessage) {
    Link("abc");
    CMsg unanswered(m_msg);
    SendMsg(unanswered);
    EXPECT_EQ(MsgGetReal(unanswered), 0.0f);

    (*this)['c'].m_action = [](CMsg& msg) { MsgSetReal(msg, -1.5f); };
    (*this)['b'].m_action = [](CMsg& msg) { MsgSetReal(msg, MsgGetReal(msg) * 2); };
    CMsg query(m_msg);
    SendMsg(query);
    // c is called first and writes -1.5, then b doubles it to -3. The handlers share one message,
    // so a later one sees and can change the earlier answer.
    EXPECT_EQ(MsgGetReal(query), -3.0f);
    // The number's bits lie in the lower half of the pointer. A negative float has its top bit
    // set, so widening it with its sign would fill the upper half with ones.
    EXPECT_EQ(reinterpret_cast<uintptr_t>(query.pData) >> 32, 0u);
    EXPECT_EQ(MsgGetInt(CMsg(m_msg, MsgWordFromInt(-7))), -7);
}

TEST_F(MsgTest, DirectMessages) {
    Link("a");
    (*this)['b'].m_action = [&](CMsg& msg) {
        // Drops the last handle, and the next line the last link, while the message is being
        // handled. The name must still be readable afterwards.
        m_msg = nullptr;
        Destroy('a');
        EXPECT_EQ(msg.Id->name, "MsgTest");
    };
    (*this)['c'].SetEnabled(false);
    SendMsgToEventHandler(m_msg, &(*this)['c']);
    SendMsgToEventHandler(m_msg, nullptr);
    SendMsgToEventHandler(m_msg, &(*this)['b']);
    // a is linked but a direct message passes it by, b needs no link to be reached, and the
    // disabled c and the null handler get nothing.
    EXPECT_EQ(m_heard, "b");
}

TEST_F(MsgTest, TheQueueHolds64) {
    Link("a");
    (*this)['a'].m_action = [&](CMsg&) { QueueMsg(CMsg(m_msg)); };
    QueueMsg(CMsg(m_msg), &(*this)['b']);
    QueueMsg(CMsg(m_msg), &(*this)['c']);
    Destroy('b');
    QueueMsg(CMsg());
    EXPECT_EQ(m_heard, "");
    FlushQueuedMsgs();
    // The second argument of QueueMsg is no receiver: c hears nothing, and its message goes to the
    // linked a. It ties the message to that handler's life.
    EXPECT_EQ(m_heard, "a") << "b's message died with it, and what a queues waits";
    (*this)['a'].m_action = nullptr;
    // One message from a is still waiting, so 63 of these 70 find room and 7 are dropped.
    for (int i = 0; i < 70; ++i) QueueMsg(CMsg(m_msg));
    m_heard.clear();
    FlushQueuedMsgs();
    EXPECT_EQ(m_heard, std::string(64, 'a'));

    // A handler may run frames of its own.
    (*this)['a'].m_action = [](CMsg&) { FlushQueuedMsgs(); };
    for (int i = 0; i < 3; ++i) QueueMsg(CMsg(m_msg));
    m_heard.clear();
    FlushQueuedMsgs();
    FlushQueuedMsgs();
    // Three messages were queued and three are heard, so a flush inside a flush neither repeats
    // nor loses one.
    EXPECT_EQ(m_heard, "aaa");
}

TEST_F(MsgTest, HandlersThatDeleteThemselves) {
    auto* handler = new Listener(m_heard, 'x');
    auto* other = new Listener(m_heard, 'y');
    const WeakPtr<Listener> weak = handler, empty;
    handler->LinkMsg(m_msg);
    // Delete puts a handler off until the purge, so it can be called from inside the handler.
    // Naming the same one twice must not free it twice.
    handler->m_action = [&](CMsg&) { Delete(handler), Delete(handler), Delete(other); };
    Send();
    // Still there after the delivery; a WeakPtr empties itself when its object goes.
    EXPECT_EQ(weak.GetNativePointer(), handler);
    delete other;  // somebody else was faster
    // Must skip other, which is already gone, and free the handler once.
    PurgeDeletedHandlers();
    EXPECT_FALSE(weak);
    EXPECT_FALSE(empty);
    EXPECT_EQ(Send(), "");
}

TEST_F(MsgTest, ARingOfMessagesEnds) {
    Link("a");
    (*this)['a'].m_action = [&](CMsg&) { SendMsg(m_msg); };
    // The action has no limit of its own, so SendMsg has to break the ring. The bound is loose and
    // leaves the exact depth open.
    EXPECT_LE(Send().size(), 1000u);
}
