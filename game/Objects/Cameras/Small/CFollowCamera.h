// A camera that glides to a place behind the first thing that is tracked, and looks ahead of it. It knows no walls.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"

namespace Camera {

class CFollowCamera : public RWS::Entity<CFollowCamera, CBaseCamera> {
public:
    explicit CFollowCamera(const RWS::CAttributePacket& packet) : Entity(packet, true) {}

    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;
    void GetTargetInfo(float& distance, float& height) const override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFollowCamera> kAttributes;

    float m_FollowDistance = 5, m_FollowHeight = 2, m_LookaheadDistance = 2;
    float m_SmoothFactor = 0.2f;  // of the way, in each update
};

}  // namespace Camera
