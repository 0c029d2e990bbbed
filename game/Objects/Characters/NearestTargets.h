// Finding the nearest thing to strike or to shoot at. Distances and directions count along the ground.
#pragma once

#include <limits>

#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "game/System/toolkits/math/NVec3.h"

namespace Characters {

// They carry a NearestPositionData*. Whoever can be aimed at registers and links one of them.
extern RWS::CEventId GetNearestProjectileTargetEvent, GetNearestSmashablePositionEvent;

// A search, and the best answer so far.
struct NearestPositionData {
    bool IsValid() const { return nearestDistSq < std::numeric_limits<float>::max(); }
    void Offer(const NVec3& point);  // it becomes the answer if it is in range, ahead, and nearer than the last

    float nearestDistSq = std::numeric_limits<float>::max();
    NVec3 nearestPoint{};
    NVec3 sourcePos, sourceDir;
    float sourceDotTolerance = 0;  // the least cosine between sourceDir and the way to a point
    float sourceDistSq = 0;
    bool includeSmashed = false;
};

// False, and no change to the point, when there is none. The direction has the length 1. The beaten are no enemies.
bool GetNearestEnemyPos(NVec3& point, const NVec3& from, const NVec3& direction, float range, float leastCosine);
bool GetNearestProjectileTarget(NVec3& point, const NVec3& from, const NVec3& direction, float range,
                                float leastCosine);
bool GetNearestSmashablePos(NVec3& point, const NVec3& from, const NVec3& direction, float range, float leastCosine);

}  // namespace Characters
