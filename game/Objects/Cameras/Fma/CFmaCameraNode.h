// A station on the way of a CFmaCamera. It is found by its message, and finds the next one by that one's.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Camera {

class CFmaCameraNode : public RWS::Entity<CFmaCameraNode, CBaseBehaviour> {
public:
    static constexpr char kMsgFormat[] = "CFmaCameraNode*";
    static CFmaCameraNode* Find(const RWS::CEventId& nodeId);  // null when none answers

    const RWS::CEventId& GetMsgNextNode() const { return m_msgNextNode; }
    const RWS::CEventId& GetMsgSetNode() const { return m_msgSetNode; }  // sent when the camera has waited here
    float GetWait() const { return m_wait; }                             // seconds
    float GetSpeed() const { return m_speed; }  // metres a second, towards the next; with none it is there at once
    float GetFov() const { return m_fov; }

    // Of the curves that the place and the direction follow. The camera builds them.
    NVec3 m_Tangent_Pos_In, m_Tangent_Pos_Out, m_Tangent_At_In, m_Tangent_At_Out;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFmaCameraNode> kAttributes;
    void Answer(RWS::CMsg& msg) { msg.pData = this; }

    RWS::CEventId m_msgNodeId, m_msgSetNode, m_msgNextNode;
    float m_wait = 0, m_speed = 0, m_fov = 0;
};

}  // namespace Camera
