// The camera of a fight with a boss: it keeps the direction that it was placed with, and slides along with the hero.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"

namespace Camera {

class CYarloCam : public RWS::Entity<CYarloCam, CBaseCamera> {
public:
    explicit CYarloCam(const RWS::CAttributePacket& packet) : Entity(packet, true) {}

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CYarloCam> kAttributes;

    NVec3 m_ViewAxis;        // it stands back along this
    NVec3 m_WantedViewAxis;  // and looks along this
    float m_FollowHeight = 0, m_FollowDistance = 0;
    float m_SmoothFactor = 0;    // of the way, in each update
    float m_lookaheadAngle = 0;  // degrees up; made for a camera that looks along z
};

}  // namespace Camera
