// What is kept of one registered message: its name, its payload and who is linked to it. Only the message system itself
// looks into it; everybody else holds a CEventId.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace RWS {

class CEventHandler;

struct CRegisteredMsgs {
    struct Link {
        CEventHandler* handler;  // null when it died during a delivery
        uint16_t priority;
        bool leaving;  // unlinked during a delivery
    };

    // Ascending priority, the newest last among equals. A delivery walks it from the back, so that a new link mostly
    // goes to the end, and the newest entities, which die first, are found at once.
    std::vector<Link> links;
    uint32_t deliveries = 0;  // in progress; until they end no link is taken out
    bool untidy = false;      // some links wait for that
    uint32_t registered = 0;
    uint32_t queued = 0;
    uint32_t ui_format = 0;  // the payload's format, hashed; 0 while nobody has said
    std::string name;

    // The record of this name, made when it is new.
    static CRegisteredMsgs& Get(const char* name);
    // Destroys the record when nothing needs it any more.
    void FreeIfUnused() {
        if (!registered && links.empty() && !deliveries && !queued) Free();
    }

private:
    void Free();
};

}  // namespace RWS
