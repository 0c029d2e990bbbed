// Everything that receives messages, and the sending of them.
//
// Linked handlers hear a message in descending priority, the most recently linked first among equals. While a message
// is delivered, handlers may link, unlink, destroy themselves or others, and send the same message again:
// - a new link is called in this delivery only when it lies behind the current one;
// - an unlinked handler that lives still hears this delivery, a destroyed one never.
// The destructor takes a handler out of everything. Main thread only.
#pragma once

#include <cstdint>
#include <vector>

#include "game/QuorveFrameWork/Messages/CMsg.h"
#include "game/QuorveFrameWork/Messages/WeakTarget.h"

namespace RWS {

class CEventHandler : public WeakTarget {
public:
    static constexpr uint16_t kDefaultPriority = 0x8000;

    CEventHandler() = default;
    CEventHandler(const CEventHandler&) = delete;
    CEventHandler& operator=(const CEventHandler&) = delete;
    virtual ~CEventHandler();
    virtual void HandleEvents(CMsg& msg) = 0;

    // A disabled handler hears nothing.
    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled) { m_enabled = enabled; }

    // Binds the id to the message of this name, which is made when it is new. An empty name leaves the id invalid. The
    // first format that is not empty tells for good what the payload is.
    static void RegisterMsg(CEventId& id, const char* name, const char* format = nullptr);
    // Gives back one registration; the id becomes invalid with its last.
    static void UnRegisterMsg(CEventId& id);

    // Links are counted: as many calls of UnLinkMsg end one. An invalid id is ignored.
    void LinkMsg(const CEventId& id, const char* format = nullptr, uint16_t priority = kDefaultPriority);
    void UnLinkMsg(const CEventId& id);
    bool IsLinked(const CEventId& id) const;
    // For a message that is heard while something lasts: saying the same twice changes nothing.
    void SetLinked(const CEventId& id, bool linked, uint16_t priority = kDefaultPriority);

    void ReplaceLinkedMsg(CEventId& id, const char* name, const char* format = nullptr);
    static void ReplaceRegisteredMsg(CEventId& id, const char* name, const char* format = nullptr);

private:
    friend void QueueMsg(const CMsg& msg, CEventHandler* sender);
    friend void Delete(CEventHandler* handler);

    virtual void DeleteLater();  // entities leave it to their list

    struct Link {
        CRegisteredMsgs* msg;
        uint32_t count;
    };

    bool m_enabled = true;
    bool m_awaited = false;  // the queue of messages or of deletions may name this handler
    std::vector<Link> m_links;
};

// Calls every linked, enabled handler now. True when the message has a subscriber.
bool SendMsg(const CEventId& id, void* data = nullptr);
bool SendMsg(CMsg& msg);
bool SendMsg(const char* name, void* data = nullptr);  // for what is sent too seldom to keep a handle
// That handler only, linked or not; nothing when it is null or disabled.
void SendMsgToEventHandler(const CEventId& id, void* data, CEventHandler* handler);
inline void SendMsgToEventHandler(const CEventId& id, CEventHandler* handler) {
    SendMsgToEventHandler(id, nullptr, handler);
}
void SendMsgToEventHandler(CMsg& msg, CEventHandler* handler);

// Whether the message is registered with this format of its payload; null: with none.
bool MsgHasFormat(const CMsg& msg, const char* format);

// Delivered by the next FlushQueuedMsgs, unless the sender dies before. At most 64 wait; one more is reported and
// dropped.
void QueueMsg(const CMsg& msg, CEventHandler* sender = nullptr);
void FlushQueuedMsgs();
// Deletes a handler or an entity at the end of the tick, so that it may ask for it from its own HandleEvents.
void Delete(CEventHandler* handler);
void PurgeDeletedHandlers();

// Sees every message before its handlers do; for the program's trace. Null removes it.
void SetMsgObserver(void (*observer)(const CMsg& msg, const char* name));

// For tests and benchmarks.
struct MsgCounters {
    uint32_t registeredMsgs, links;
};
MsgCounters GetMsgCounters();

}  // namespace RWS
