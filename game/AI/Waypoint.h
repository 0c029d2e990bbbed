// A place on a character's round, and what he does there. Each names the next.
//
// They are found by a message, so the newest of a name wins. A disabled one isn't found, but who has it keeps it.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace AI {

class Waypoint;

extern RWS::CEventId g_msgFindWaypoint;  // valid while there are waypoints
struct MsgFindWaypointData {
    const char* id;
    uint32_t hash;
    Waypoint* result = nullptr;
};

Waypoint* FindWaypoint(const char* id);  // or null

class Waypoint : public RWS::Entity<Waypoint, CBaseBehaviour> {
public:
    explicit Waypoint(const RWS::CAttributePacket&) {}
    void PostCreate(const RWS::CAttributePacket* packet) override;

    NVec3 GetPos() const { return GetNVecPos(); }
    NVec3 GetDir() const { return GetAt(); }  // level
    float GetMinWait() const { return m_minWait; }
    float GetMaxWait() const { return m_maxWait; }
    bool FaceDirection() const { return m_faceDir; }
    bool WalkTo() const { return m_walkTo; }                  // and not run
    bool IgnoreCombat() const { return m_ignoreCombat; }      // on the way to it
    const char* GetAnimation() const { return m_pAnimName; }  // or null
    Waypoint* GetNextWaypoint() const { return FindWaypoint(m_pNextId); }

    void OnArrive(Characters::CCharacterBehaviour*) { RWS::SendMsg(m_msgOnArrive); }
    void OnComplete(Characters::CCharacterBehaviour*) { RWS::SendMsg(m_msgOnComplete); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<Waypoint> kAttributes;
    void ReadId(const RWS::CAttributeCommand& command);
    void OnFind(RWS::CMsg& msg);
    void Disable() { m_enabled = false; }
    void Enable() { m_enabled = true; }

    const char *m_pId = nullptr, *m_pNextId = nullptr;
    uint32_t m_idHash = 0;
    float m_minWait = 0, m_maxWait = 0;
    bool m_faceDir = false, m_enabled = true, m_walkTo = true, m_ignoreCombat = false;
    const char* m_pAnimName = nullptr;
    RWS::CEventId m_msgOnArrive, m_msgOnComplete, m_msgDisable, m_msgEnable;
};

}  // namespace AI
