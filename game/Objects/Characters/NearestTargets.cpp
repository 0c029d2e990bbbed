/*
 * Three searches share one course: FindNearest sets up a NearestPositionData, and candidates are
 * put to its Offer, which keeps the best. Enemies are offered straight from the AI controllers,
 * while the other two kinds are asked for by a message that carries the search. The caller's point
 * is written once at the end, if anything was accepted.
 */
#include "game/Objects/Characters/NearestTargets.h"

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "libs/VuxAI/AICommon/AIMath.h"

namespace Characters {

RWS::CEventId GetNearestProjectileTargetEvent, GetNearestSmashablePositionEvent;

void NearestPositionData::Offer(const NVec3& point) {
    const float distanceSq = NVec3(point.x - sourcePos.x, 0, point.z - sourcePos.z).SquaredLength();
    // A point right at the source has no direction and is refused. The limits are strict: with a
    // range of 5, a point 3 across and 4 along gives 25 and is out, and of two equally near the
    // first stays.
    if (!(distanceSq > 0 && distanceSq < sourceDistSq && distanceSq < nearestDistSq)) return;
    if (AI::Vec2dToPoint(sourcePos, point).DotProduct(sourceDir) < sourceDotTolerance) return;
    nearestDistSq = distanceSq;
    nearestPoint = point;
}

// `ask` gets the search.
template <class Ask>
static bool FindNearest(NVec3& point, const NVec3& from, const NVec3& direction, float range, float leastCosine,
                        Ask ask) {
    NearestPositionData search{
        .sourcePos = from, .sourceDir = direction, .sourceDotTolerance = leastCosine, .sourceDistSq = range * range};
    // The search lives on this stack frame, so whoever gets the pointer must answer during the
    // call and not keep it.
    ask(search);
    if (search.IsValid()) point = search.nearestPoint;
    return search.IsValid();
}

bool GetNearestEnemyPos(NVec3& point, const NVec3& from, const NVec3& direction, float range, float leastCosine) {
    return FindNearest(point, from, direction, range, leastCosine, [](NearestPositionData& search) {
        for (const CAIController* controller : AI::Manager::Instance()->GetAIControllers()) {
            if (!controller->IsEnemy() || controller->IsDead() || controller->IsDying()) continue;
            search.Offer(controller->GetPos());
        }
    });
}

bool GetNearestProjectileTarget(NVec3& point, const NVec3& from, const NVec3& direction, float range,
                                float leastCosine) {
    return FindNearest(point, from, direction, range, leastCosine,
                       [](NearestPositionData& search) { RWS::SendMsg(GetNearestProjectileTargetEvent, &search); });
}

bool GetNearestSmashablePos(NVec3& point, const NVec3& from, const NVec3& direction, float range, float leastCosine) {
    return FindNearest(point, from, direction, range, leastCosine,
                       [](NearestPositionData& search) { RWS::SendMsg(GetNearestSmashablePositionEvent, &search); });
}

}  // namespace Characters
