/*
 * Builds a table of one class's commands, sorted by id, and answers each read with a binary
 * search. The constructor fills and sorts it once; after that nothing changes it. The table holds
 * pointers, not copies.
 */
#include "game/Objects/Cameras/Halvi/CAttributeSyncObject.h"

#include <algorithm>

#include "game/System/Core/Debug.h"

CAttributeSyncObject::CAttributeSyncObject(const RWS::CAttributePacket& packet, RWS::ClassId classId,
                                           RWS::CEventHandler* parent)
    : mp_parent(parent) {
    for (RWS::CAttributeCommandIterator command(packet, classId);
         !command.IsFinished() && m_numAttributes < kMaxAttributes; ++command) {
        mp_attributeTable[m_numAttributes++] = {command->GetCommandId(), &*command};
    }
    // A table that is exactly full is reported too, because it looks the same as one that had to
    // leave commands out.
    RWS_ASSERT(m_numAttributes < kMaxAttributes, "Attribute out of range");
    // Stable, so commands with one id keep the packet's order: 3, 1, 3 becomes 1, 3, 3, and
    // FindCommandFromId takes the later 3.
    std::stable_sort(mp_attributeTable, mp_attributeTable + m_numAttributes, MapEntryComparator);
}

const RWS::CAttributeCommand* CAttributeSyncObject::FindCommandFromId(uint32_t id) const {
    const auto [first, behind] = std::equal_range(mp_attributeTable, mp_attributeTable + m_numAttributes,
                                                  MapEntry{id, nullptr}, MapEntryComparator);
    RWS_ASSERT(first != behind, "Attribute not found, streams are out of sync!");
    return first != behind ? behind[-1].p_command : nullptr;
}

const RWS::CAttributeCommand* CAttributeSyncObject::Require(uint32_t id) const {
    const RWS::CAttributeCommand* command = FindCommandFromId(id);
    RWS_ASSERT(command, "Failed to find attribute command in stream!");
    return command;
}

// Goes through the handler, since it holds the link to the message; writing to msg alone would not
// change what it hears.
void CAttributeSyncObject::Sync(uint32_t id, RWS::CEventHandler* handler, RWS::CEventId& msg) const {
    if (const RWS::CAttributeCommand* command = Require(id)) handler->ReplaceLinkedMsg(msg, command->GetAs_char_ptr());
}
