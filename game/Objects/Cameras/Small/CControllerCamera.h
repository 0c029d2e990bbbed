// A camera that is flown with whatever answers its five inquiries: two sticks and a button.
//
// The left stick goes forward and turns, or, while the button is held, pitches and rolls. The right one shifts it.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"

namespace Camera {

class CControllerCamera : public RWS::Entity<CControllerCamera, CBaseCamera> {
public:
    explicit CControllerCamera(const RWS::CAttributePacket& packet) : Entity(packet, true) {}

    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CControllerCamera> kAttributes;

    float aspeed = 60;               // degrees a second
    float mspeed = 10, pspeed = 10;  // metres a second, forward and aside
    RWS::CEventId mMsg_LAxisX, mMsg_LAxisY, mMsg_RAxisX, mMsg_RAxisY, mMsg_XButton;
};

}  // namespace Camera
