// CPlayerController: where one camera frames two players, he who leaves the picture is pulled back to its edge.
#include <optional>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Players.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

namespace Characters {

static bool IsUnsafeToDrag(const CCharacterBehaviour& hero) {
    return hero.IsTeleporting() || hero.IsBelowLastValidHeightOffGround() || hero.IsRespotCoolOffActive();
}

// The way along which he comes back into the picture; none while he is in it, or both have left it at the same edge.
static std::optional<NVec3> FindWayIntoPicture(const Camera::CBaseCamera& camera, const RwV3d& place,
                                               const RwV3d& otherPlace) {
    const RwRaster& picture = *RWS::MainLoop::GetUpdateData()->Camera->raster;
    const auto width = static_cast<float>(picture.width), height = static_cast<float>(picture.height);
    const RwV3d own = camera.WorldToScreenSpace(&place), his = camera.WorldToScreenSpace(&otherPlace);

    // Where the rail looks along the way, he who stays behind leaves at the bottom: he follows in a straight line.
    // Times the depth this grows evenly along that line, also behind the camera.
    const auto below = [&](const RwV3d& seen) {
        return (seen.y - height * CPlayerController::GetMaxScreenY()) * seen.z;
    };
    if (below(own) > 0 && below(his) < 0) return (NVec3(otherPlace) - place) * (below(own) / (below(own) - below(his)));

    const float left = width * CPlayerController::GetMinScreenX(), right = width * CPlayerController::GetMaxScreenX();
    const auto side = [&](const RwV3d& seen) { return seen.x < left ? -1 : seen.x > right ? 1 : 0; };
    if (side(own) == 0 || side(own) == side(his)) return {};

    // On the edge, and as much nearer to the other's depth as that is nearer to him in the picture.
    RwV3d target{side(own) < 0 ? left : right, own.y, own.z};
    const float apart = std::hypot(his.x - own.x, his.y - own.y);
    if (apart > 0) target.z += std::fabs(target.x - own.x) / apart * (his.z - own.z);
    return NVec3(camera.ScreenToWorldSpace(&target)) - place;
}

void CPlayerController::UpdateDragging(float seconds) {
    constexpr float kFastestDrag = 12;  // metres a second; much faster, and a bump throws him into the air
    const CCharacterBehaviour* other = GetOtherPlayer().pPlayer;
    Camera::CBaseCamera* camera = GetSelectedCamera();
    if (!m_pOwner || !other || !other->IsUnderControl() || !camera || !camera->GetConstraintCamera()) return;
    if (Camera::CCameraDirector::Instance()->IsTransitioning()) return;

    std::optional<NVec3> way = FindWayIntoPicture(*camera, *m_pOwner->GetPosition(), *other->GetPosition());
    if (!way) {
        m_bWasOnScreen = true;
        return;
    }
    Physics::CPhysicsCharacterController* body = m_pOwner->GetPhysicsController();
    if (!m_bWasOnScreen || IsUnsafeToDrag(*m_pOwner) || IsUnsafeToDrag(*other) || !body || !(seconds > 0)) return;

    way->y = 0;
    const RwV3d velocity = *way / std::fmax(seconds, way->Length() / kFastestDrag);
    // On a slope the pull never quite reaches the edge: it mustn't hold him who runs there faster by himself.
    NVec3 run;
    m_pOwner->GetThisFrameMovement(run);
    run = NVec3(m_pOwner->GetAt()) * run.z;
    if (run.DotProduct(velocity) > NVec3(velocity).SquaredLength()) return;
    body->SetMoveVelocity({});
    body->DoFullPhysicsControlWhenResting(seconds);
    body->DisableFrictionForDuration(2 * seconds);
    m_pOwner->SetVelocity(&velocity);
}

}  // namespace Characters
