/*
 * Reads a waypoint from its attributes and lets others find it by its id. A search goes out as a
 * message to the waypoints, and one that matches writes itself into the message's data. Links are
 * kept as ids and looked up when asked for, so waypoints can be created in any order.
 */
#include "game/AI/Waypoint.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/misc/StringHash.h"
#include "game/misc/TextUtils.h"
#include "libs/VuxAI/AICommon/AIMath.h"

namespace AI {

RWS::CEventId g_msgFindWaypoint;

const RWS::ClassId Waypoint::kClassId = RWS::CClassFactory::Registrar<Waypoint>("Waypoint");

const RWS::AttributeTable<Waypoint> Waypoint::kAttributes = {
    {g_msgFindWaypoint, "MsgFindWaypoint", &Waypoint::OnFind},
    {0, &Waypoint::ReadId},
    {1, RWS::TextOrNull<&Waypoint::m_pNextId>},
    {2, &Waypoint::m_minWait},
    {3, &Waypoint::m_maxWait},
    {4, &Waypoint::m_faceDir},
    {5, &Waypoint::m_walkTo},
    {6, RWS::TextOrNull<&Waypoint::m_pAnimName>},
    {7, &Waypoint::m_msgOnArrive},
    {8, &Waypoint::m_msgOnComplete},
    {9, &Waypoint::m_msgDisable, &Waypoint::Disable},
    {10, &Waypoint::m_msgEnable, &Waypoint::Enable},
    {11, &Waypoint::m_ignoreCombat},
};

Waypoint* FindWaypoint(const char* id) {
    if (!id) return nullptr;
    // The data lives on the stack and is read right after sending, so the waypoints have to answer
    // before SendMsg returns.
    MsgFindWaypointData search{id, UTILS::GetStringHash(id)};
    RWS::SendMsg(g_msgFindWaypoint, &search);
    return search.result;
}

void Waypoint::ReadId(const RWS::CAttributeCommand& command) {
    m_pId = command.GetAs_String();
    m_idHash = m_pId ? UTILS::GetStringHash(m_pId) : 0;
}

void Waypoint::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    // Only a tilted waypoint gets a new matrix, which keeps its position and makes its direction
    // level.
    if (GetAt().y == 0) return;
    const RwMatrix upright = MatrixFromDir2d(GetPos(), GetAt());
    SetMatrix(&upright);
}

void Waypoint::OnFind(RWS::CMsg& msg) {
    auto* search = static_cast<MsgFindWaypointData*>(msg.pData);
    // The first to answer wins, and later ones leave the result alone. Comparing hashes first
    // spares most waypoints the comparison of texts.
    if (search && !search->result && m_enabled && search->hash == m_idHash &&
        RWS::Utils::SafeStrCmp(search->id, m_pId)) {
        search->result = this;
    }
}

}  // namespace AI
