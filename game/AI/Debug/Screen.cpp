#include "game/AI/Debug/Screen.h"

#include <algorithm>
#include <cfloat>

#include "game/Controllers/CursorMsgs.h"
#include "game/Controllers/PadMsgs.h"
#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace AI {

static bool GetEye(NVec3& eye) {
    const Camera::CBaseCamera* camera = Camera::CCameraDirector::Instance()->GetSelectedCamera();
    if (camera) eye = camera->GetNVecPos();
    return camera != nullptr;
}

bool ProjectToScreen(const NVec3& point, RwV2d& place) {
    return RWS::Utils::WorldToScreenSpace(RWS::MainLoop::GetUpdateData()->Camera, point, place);
}

bool GetScreenBounds(const Characters::CAIController& controller, ScreenBounds& bounds) {
    constexpr int kCorners = 8;
    Physics::CPhysicsCharacterController* body = controller.GetOwner()->GetPhysicsController();
    NVec3 eye;
    if (!body || !GetEye(eye)) return false;
    RwV3d low, high;
    body->GetBoundingBox(low, high);
    bounds = {{FLT_MAX, FLT_MAX}, {-FLT_MAX, -FLT_MAX}, (controller.GetPos() - eye).Length()};
    for (int i = 0; i < kCorners; ++i) {
        RwV2d place;
        if (!ProjectToScreen({i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z}, place))
            return false;
        bounds.min = {std::min(bounds.min.x, place.x), std::min(bounds.min.y, place.y)};
        bounds.max = {std::max(bounds.max.x, place.x), std::max(bounds.max.y, place.y)};
    }
    return true;
}

bool GetPointerOnScreen(RwV2d& place) {
    InputDevices::GetPointerPosition pointer{0};
    RWS::SendMsg(InputDevices::GetPointerPositionEvent, &pointer);
    place = {pointer.pos.x, pointer.pos.y};
    return pointer.pos.z != -1;
}

bool GetPointerAiLocation(AILocation& location) {
    constexpr float kReach = 100;
    location = {};
    NVec3 eye, direction;
    RWS::SendMsg(Cursor::GetPointerRayDirEvent, &direction);
    if (!GetEye(eye) || direction == NVec3()) return false;
    direction.Normalize();
    cxIntersection hit;
    return CZoneCollision::CastRay(eye, eye + direction * kReach, hit) &&
           GetPositionOnNavMesh(&location, hit.Position, kDefaultTolerance);
}

void FillOnScreen(RwV2d min, RwV2d max, DebugLib::Col colour) {
    DebugLib::PixelBox2d(min.x, min.y, max.x - min.x, max.y - min.y, colour);
}

}  // namespace AI
