/*
 * Counts handles in the shared message record, so that the record can go once nothing holds or
 * uses it.
 */
#include "game/QuorveFrameWork/Messages/CEventId.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Messages/CRegisteredMsgs.h"

namespace RWS {

CEventId::CEventId(const char* name, const char* format) { CEventHandler::RegisterMsg(*this, name, format); }

// The copy holds one registration, however many the source holds.
CEventId::CEventId(const CEventId& other) : m_msg(other.m_msg), m_held(other.m_msg ? 1 : 0) {
    if (m_msg) ++m_msg->registered;
}

void CEventId::Release() {
    m_msg->registered -= m_held;
    // This may destroy the record, so the count is given back first.
    m_msg->FreeIfUnused();
    m_msg = nullptr;
    m_held = 0;
}

const char* CEventId::GetName() const { return m_msg ? m_msg->name.c_str() : ""; }
uint32_t CEventId::Get_registered_count() const { return m_msg ? m_msg->registered : 0; }

}  // namespace RWS
