/*
 * Offers the vector and timing sums for cameras that follow a target; the functions keep no state,
 * so each result depends on the arguments alone.
 */
#include "game/Objects/Cameras/Aiming.h"

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"

namespace Camera {

bool PacketPlaces(const RWS::CAttributePacket& packet) {
    using RWS::CSystemCommands;
    for (RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        if (command->GetCommandId() == CSystemCommands::LoadMatrix) return true;
    }
    return false;
}

NVec3 Direction(NVec3 way) {
    way.Normalize();
    return way;
}

NVec3 DirectionAcross(const NVec3& way, const NVec3& axis) {
    const NVec3 along = Direction(axis);
    return Direction(way - along * way.DotProduct(along));
}

NVec3 LimitTilt(const NVec3& way, const NVec3& up, float mostTilt) {
    const NVec3 direction = Direction(way), level = DirectionAcross(way, up);
    // Both have length 1, so their product is the cosine of the tilt, which shrinks as the tilt
    // grows.
    if (level.DotProduct(direction) >= std::cos(mostTilt)) return direction;
    // The level part has length 1, so adding the tangent along `up` gives just the greatest tilt:
    // for 45 degrees it adds 1.
    return Direction(level + Direction(up) * (way.DotProduct(up) > 0 ? std::tan(mostTilt) : -std::tan(mostTilt)));
}

NVec3 PushAway(const NVec3& target, const NVec3& camera, float distance) {
    const NVec3 foot(camera.x, target.y, camera.z);
    return (target - foot).Length() >= distance ? target : foot + Direction(target - foot) * distance;
}

// The power makes the result independent of the frame rate. With a lag of 0.5, a third of a second
// makes good 0.5 of the way, and two steps of half that time leave 0.707 * 0.707 = 0.5 as well.
float LagShare(float lag, float seconds) { return 1 - std::pow(std::fmin(std::fmax(lag, 0.0f), 1.0f), 3 * seconds); }

float LagShare(float lag, float distanceMod, float distance, float seconds) {
    return LagShare(lag / (1 + distance * distanceMod * distanceMod * distanceMod), seconds);
}

}  // namespace Camera
