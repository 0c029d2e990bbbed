// How the cameras that a level lays out find their target and turn to it. All is in the world's space.
#pragma once

#include "game/Objects/Clumps/StTrackingDetails.h"
#include "game/System/toolkits/math/NVec3.h"

namespace RWS {
class CAttributePacket;
}

namespace Camera {

bool PacketPlaces(const RWS::CAttributePacket& packet);  // whether it says where its entity stands

// Of length 1. The second form takes the part along an axis out first. Nothing stays nothing.
NVec3 Direction(NVec3 way);
NVec3 DirectionAcross(const NVec3& way, const NVec3& axis);
// The way's direction, no more than so many radians above or below the plane that `up` stands on.
NVec3 LimitTilt(const NVec3& way, const NVec3& up, float mostTilt);

// Who walks beneath a camera must not whirl it round: he counts as that far from it along the ground.
NVec3 PushAway(const NVec3& target, const NVec3& camera, float distance);
// The part of the way that a follower makes good. `lag` goes from 0, none, to 1, it never moves.
float LagShare(float lag, float seconds);
// The same for a target that is so far ahead, which lessens the lag.
float LagShare(float lag, float distanceMod, float distance, float seconds);

// How far the record overrules a camera's own way of looking: 0 not at all, 1 wholly.
inline float GetForcedLook(const StTrackingDetails& tracked) {
    return tracked.flags & eTracking_ForceLookAt ? tracked.force_lookat_amount : 0;
}

}  // namespace Camera
