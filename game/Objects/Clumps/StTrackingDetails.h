// What cameras, the AI and displays keep of something that they follow.
#pragma once

#include <cstdint>

#include "platform/rw/math/RwTypes.h"

class CBaseBehaviour;

enum ETrackingFlag : uint8_t {
    eTracking_Position = 0x01,  // `pos` holds something
    eTracking_Direction = 0x02,
    eTracking_Velocity = 0x04,
    eTracking_Character = 0x07,  // all three
    eTracking_ForceLookAt = 0x20,
};

struct StTrackingDetails {
    StTrackingDetails() = default;
    explicit StTrackingDetails(CBaseBehaviour* trackee) : pTrackee(trackee) {}

    RwV3d pos, dir, vel, ground_nml;
    bool on_ground = true;
    uint8_t flags = 0;
    float force_lookat_amount = 0;
    CBaseBehaviour* pTrackee = nullptr;
};
