/*
 * Keeps each message's handlers sorted by priority and calls them from the back of the list. A
 * Delivery on the stack marks a message as being sent; until its last one ends, links are only
 * marked or emptied, so that the places of running deliveries stay right. Queued messages wait in
 * a ring for FlushQueuedMsgs and go out through the same SendMsg. A handler's destructor clears it
 * from links, queue and deletion list. Records are freed once nothing uses them, so counts must
 * fall before FreeIfUnused is called.
 */
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

#include <algorithm>

#include "game/QuorveFrameWork/Messages/CRegisteredMsgs.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace RWS {

namespace {

// A message on its way through its links. Deliveries nest: a handler may send the same message again.
class Delivery {
public:
    // Level data wires messages to messages; a ring of them would never end.
    static constexpr int kMaxDepth = 500;

    explicit Delivery(CRegisteredMsgs& msg)
        : m_msg(msg),
          m_toCall(msg.links.size()),
          m_outer(s_innermost),
          m_depth(s_innermost ? s_innermost->m_depth + 1 : 1) {
        s_innermost = this;
        ++msg.deliveries;
    }
    Delivery(const Delivery&) = delete;
    Delivery& operator=(const Delivery&) = delete;
    // Only the last delivery of this message tidies, since outer ones still count their way
    // through the same links. Freeing comes last because the record may be gone afterwards.
    ~Delivery() {
        s_innermost = m_outer;
        if (--m_msg.deliveries > 0) return;
        if (m_msg.untidy) Tidy(m_msg);
        m_msg.FreeIfUnused();
    }

    // True also when the handlers found are all disabled.
    bool Run(CMsg& msg) {
        bool heard = false;
        while (m_toCall > 0) {
            // Goes by index, since a handler may link another and make the vector move. The count
            // falls before the call, so that LinkInserted sees the right place.
            CEventHandler* handler = m_msg.links[--m_toCall].handler;
            if (!handler) continue;
            heard = true;
            if (handler->IsEnabled()) handler->HandleEvents(msg);
        }
        return heard;
    }

    // Counts nested deliveries of all messages together, not just of one.
    static bool IsTooDeep() { return s_innermost && s_innermost->m_depth >= kMaxDepth; }

    // What lies before a running delivery's place is still to be called, and so is what is put there now.
    static void LinkInserted(CRegisteredMsgs& msg, size_t position) {
        bool called = false;
        for (Delivery* delivery = s_innermost; delivery; delivery = delivery->m_outer) {
            // With links A, B, C and C running, m_toCall is 2. A link put in at 2 raises it to 3
            // and is called next, then B; one put in at 3 lies behind and isn't called.
            if (&delivery->m_msg != &msg || position > delivery->m_toCall) continue;
            ++delivery->m_toCall;
            called = true;
        }
        if (called) ForgetLeavingLink(msg, msg.links[position].handler);
    }
    static void HandlerDied(const CEventHandler* handler) {
        for (Delivery* delivery = s_innermost; delivery; delivery = delivery->m_outer) {
            // Searches the links themselves, so it also finds one the handler had already left.
            // The link is emptied rather than erased, as erasing would shift the places of running
            // deliveries.
            for (CRegisteredMsgs::Link& link : delivery->m_msg.links) {
                if (link.handler != handler) continue;
                link.handler = nullptr;
                delivery->m_msg.untidy = true;
            }
        }
    }

private:
    // A handler that left and came back hears the message once.
    static void ForgetLeavingLink(CRegisteredMsgs& msg, const CEventHandler* handler) {
        for (CRegisteredMsgs::Link& link : msg.links) {
            if (link.leaving && link.handler == handler) link.handler = nullptr;
        }
    }
    static void Tidy(CRegisteredMsgs& msg) {
        std::erase_if(msg.links, [](const CRegisteredMsgs::Link& link) { return !link.handler || link.leaving; });
        msg.untidy = false;
    }

    static inline Delivery* s_innermost = nullptr;

    CRegisteredMsgs& m_msg;
    size_t m_toCall;
    Delivery* m_outer;
    int m_depth;
};

void InsertLink(CRegisteredMsgs& msg, CEventHandler* handler, uint16_t priority) {
    // Ascending, with a new link after its equals: among 1, 5, 5, 9 a new 5 goes before the 9.
    // Read from the back, it is heard after the 9 and before the older ones.
    auto place = msg.links.end();
    while (place != msg.links.begin() && place[-1].priority > priority) --place;
    place = msg.links.insert(place, {handler, priority, false});
    if (msg.deliveries) Delivery::LinkInserted(msg, static_cast<size_t>(place - msg.links.begin()));
}

void RemoveLink(CRegisteredMsgs& msg, const CEventHandler* handler) {
    // The handler must have a link that isn't leaving, as the search has no other end.
    auto link = msg.links.end();
    do {
        --link;
    } while (link->handler != handler || link->leaving);
    if (msg.deliveries) {
        // Stays in place until the deliveries end, so a living handler still hears them.
        link->leaving = msg.untidy = true;
    } else {
        msg.links.erase(link);
        msg.FreeIfUnused();
    }
}

void (*s_observer)(const CMsg& msg, const char* name) = nullptr;

struct QueuedMsg {
    CMsg msg;  // without an id: its sender died
    CEventHandler* sender;
};
constexpr uint32_t kQueueSize = 64;
QueuedMsg s_queue[kQueueSize];  // a ring
uint32_t s_queueStart = 0, s_queueLength = 0;

std::vector<CEventHandler*>& DeleteList() {
    // Never destroyed, so that handlers that die while the program exits can still use it.
    static auto& list = *new std::vector<CEventHandler*>;
    return list;
}

void Unqueue(CMsg& msg) {
    --msg.Id->queued;
    msg.Id->FreeIfUnused();
    // Cleared without another look at the record, which may just have been freed.
    msg.Id = nullptr;
}

void ForgetAwaited(const CEventHandler* handler) {
    for (QueuedMsg& queued : s_queue) {
        // The slot stays in the ring without an id, and the flush passes over it; the order of the
        // others is kept.
        if (queued.msg.Id && queued.sender == handler) Unqueue(queued.msg);
    }
    std::erase(DeleteList(), handler);
}

}  // namespace

CEventHandler::~CEventHandler() {
    for (const Link& link : m_links) RemoveLink(*link.msg, this);
    // Has to follow the loop above, which leaves links of running deliveries still pointing here.
    Delivery::HandlerDied(this);
    // Set once the handler has queued a message or asked for its deletion, which spares the others
    // the search.
    if (m_awaited) ForgetAwaited(this);
}

void CEventHandler::RegisterMsg(CEventId& id, const char* name, const char* format) {
    if (!name || !*name) return;
    CRegisteredMsgs& msg = CRegisteredMsgs::Get(name);
    if (id.m_msg && id.m_msg != &msg) {
        RWS_ASSERT(false, "The id of \"" << id.GetName() << "\" is registered again as \"" << name << "\"");
        // Get may just have made this record for nothing.
        msg.FreeIfUnused();
        return;
    }
    id.m_msg = &msg;
    ++id.m_held;
    ++msg.registered;
    const uint32_t ui_format = GenerateUIntIdFromString(format);
    if (!msg.ui_format) msg.ui_format = ui_format;
    if (ui_format && ui_format != msg.ui_format) {
        RWS_WARNING("\"" << name << "\" is registered with another payload: " << format);
    }
}

void CEventHandler::UnRegisterMsg(CEventId& id) {
    if (!id.m_msg) return;
    if (id.m_held == 1) {
        id.Release();
    } else {
        --id.m_held;
        --id.m_msg->registered;
    }
}

void CEventHandler::LinkMsg(const CEventId& id, const char*, uint16_t priority) {
    if (!id) return;
    const auto link = std::ranges::find(m_links, id.m_msg, &Link::msg);
    if (link != m_links.end()) {
        // Linking again only counts; the priority of the first link stays.
        ++link->count;
        return;
    }
    m_links.push_back({id.m_msg, 1});
    InsertLink(*id.m_msg, this, priority);
}

void CEventHandler::UnLinkMsg(const CEventId& id) {
    // An invalid id finds nothing, because LinkMsg never stores one.
    const auto link = std::ranges::find(m_links, id.m_msg, &Link::msg);
    if (link == m_links.end() || --link->count > 0) return;
    m_links.erase(link);
    RemoveLink(*id.m_msg, this);
}

bool CEventHandler::IsLinked(const CEventId& id) const {
    return std::ranges::find(m_links, id.m_msg, &Link::msg) != m_links.end();
}

void CEventHandler::SetLinked(const CEventId& id, bool linked, uint16_t priority) {
    // Repeated calls add no counts, but links counted by LinkMsg are taken back only one at a
    // time.
    if (linked == IsLinked(id)) return;
    linked ? LinkMsg(id, nullptr, priority) : UnLinkMsg(id);
}

void CEventHandler::ReplaceLinkedMsg(CEventId& id, const char* name, const char* format) {
    // Must come while the id still names the old message. The new link gets the default priority.
    UnLinkMsg(id);
    ReplaceRegisteredMsg(id, name, format);
    LinkMsg(id, format);
}

void CEventHandler::ReplaceRegisteredMsg(CEventId& id, const char* name, const char* format) {
    // A fresh id is needed, since RegisterMsg refuses one that already names another message.
    CEventId replacement;
    RegisterMsg(replacement, name, format);
    id = std::move(replacement);
}

bool MsgHasFormat(const CMsg& msg, const char* format) {
    return msg.Id && msg.Id->ui_format == GenerateUIntIdFromString(format);
}

bool SendMsg(const CEventId& id, void* data) {
    CMsg msg(id, data);
    return SendMsg(msg);
}

bool SendMsg(const char* name, void* data) {
    CEventId id;
    CEventHandler::RegisterMsg(id, name);
    return SendMsg(id, data);
}

bool SendMsg(CMsg& msg) {
    CRegisteredMsgs* const record = msg.Id;
    if (!record) return false;
    // Comes before the check for links, so messages that nobody hears are seen too.
    if (s_observer) s_observer(msg, record->name.c_str());
    if (record->links.empty()) return false;
    if (Delivery::IsTooDeep()) {
        RWS_ASSERT(false, "\"" << record->name << "\" is part of a ring of messages");
        return false;
    }
    // The temporary lives until the end of the statement, so tidying happens after the last
    // handler has returned.
    return Delivery(*record).Run(msg);
}

void SendMsgToEventHandler(const CEventId& id, void* data, CEventHandler* handler) {
    CMsg msg(id, data);
    SendMsgToEventHandler(msg, handler);
}

void SendMsgToEventHandler(CMsg& msg, CEventHandler* handler) {
    if (!msg.Id || !handler || !handler->IsEnabled()) return;
    if (s_observer) s_observer(msg, msg.Id->name.c_str());
    const Delivery delivery(*msg.Id);  // the message must outlive the call
    handler->HandleEvents(msg);
}

void QueueMsg(const CMsg& msg, CEventHandler* sender) {
    RWS_ASSERT(msg.Id, "Invalid msg id");
    RWS_ASSERT(s_queueLength < kQueueSize, "Attempting to Queue a message when insufficient queue items exist.");
    if (!msg.Id || s_queueLength == kQueueSize) return;
    // With the start at 60 and six waiting, the next slot is 66 % 64 = 2.
    s_queue[(s_queueStart + s_queueLength++) % kQueueSize] = {msg, sender};
    // Keeps the record alive until Unqueue, even if all ids let go of it.
    ++msg.Id->queued;
    if (sender) sender->m_awaited = true;
}

void FlushQueuedMsgs() {
    // What is queued meanwhile waits for the next flush, which a handler may ask for.
    for (uint32_t left = s_queueLength; left > 0 && s_queueLength > 0; --left) {
        // The slot is emptied and the ring moved on before sending, so handlers may queue or flush
        // in turn, and a sender that dies now can't unqueue this message a second time.
        QueuedMsg queued = std::exchange(s_queue[s_queueStart], {});
        s_queueStart = (s_queueStart + 1) % kQueueSize;
        --s_queueLength;
        if (!queued.msg.Id) continue;
        // Handlers get a copy, so whatever they change, Unqueue still finds the original id.
        CMsg msg = queued.msg;
        SendMsg(msg);
        Unqueue(queued.msg);
    }
}

void CEventHandler::DeleteLater() {
    // Listed twice, the handler could be deleted twice.
    if (std::ranges::count(DeleteList(), this)) return;
    DeleteList().push_back(this);
    m_awaited = true;
}

void Delete(CEventHandler* handler) {
    if (handler) handler->DeleteLater();
}

// Takes the front anew each time, since a destructor may add handlers to the list or remove
// others.
void PurgeDeletedHandlers() {
    while (!DeleteList().empty()) delete DeleteList().front();  // its destructor takes it out
}

void SetMsgObserver(void (*observer)(const CMsg& msg, const char* name)) { s_observer = observer; }

}  // namespace RWS
