// One class's commands in a packet, to be read by their ids in any order. It lives during one HandleAttributes.
//
// Every id that is asked for must be there: a missing one is reported and leaves its variable alone.
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

class CAttributeSyncObject {
public:
    CAttributeSyncObject(const RWS::CAttributePacket& packet, RWS::ClassId classId, RWS::CEventHandler* parent);

    const RWS::CAttributeCommand* FindCommandFromId(uint32_t id) const;  // the last of that id, or null

    void Sync(uint32_t id, float& value) const { Read(id, value, &RWS::CAttributeCommand::GetAs_float); }
    void Sync(uint32_t id, bool& value) const { Read(id, value, &RWS::CAttributeCommand::GetAs_bool); }
    void Sync(uint32_t id, unsigned& value) const { Read(id, value, &RWS::CAttributeCommand::GetAs_unsigned_int); }
    // The text stays in the packet.
    void Sync(uint32_t id, const char*& text) const { Read(id, text, &RWS::CAttributeCommand::GetAs_char_ptr); }
    // A message that the parent, or this handler, hears.
    void Sync(uint32_t id, RWS::CEventId& msg) const { Sync(id, mp_parent, msg); }
    void Sync(uint32_t id, RWS::CEventHandler* handler, RWS::CEventId& msg) const;

private:
    static constexpr uint32_t kMaxAttributes = 256;

    struct MapEntry {
        uint32_t id;
        const RWS::CAttributeCommand* p_command;
    };
    static bool MapEntryComparator(const MapEntry& a, const MapEntry& b) { return a.id < b.id; }

    const RWS::CAttributeCommand* Require(uint32_t id) const;
    template <class Value>
    void Read(uint32_t id, Value& value, Value (RWS::CAttributeCommand::*get)() const) const {
        if (const RWS::CAttributeCommand* command = Require(id)) value = (command->*get)();
    }

    MapEntry mp_attributeTable[kMaxAttributes];
    uint32_t m_numAttributes = 0;
    RWS::CEventHandler* mp_parent;
};
