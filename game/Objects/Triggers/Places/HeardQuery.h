// Whose announcements a simple trigger hears: the players', the enemies', the bosses', or nobody's.
#pragma once

#include "game/Objects/Triggers/Activator.h"
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

namespace Triggers {

class HeardQuery {
public:
    explicit HeardQuery(RWS::CEventHandler& listener) : m_listener(listener) {}

    void Read(const RWS::CAttributeCommand& choice);
    // Null when the message is anything else.
    const AreaTriggerCollisionQuery* GetAnnouncement(const RWS::CMsg& msg) const {
        return m_query && msg == *m_query ? static_cast<const AreaTriggerCollisionQuery*>(msg.pData) : nullptr;
    }

private:
    RWS::CEventHandler& m_listener;
    const RWS::CEventId* m_query = nullptr;
};

}  // namespace Triggers
