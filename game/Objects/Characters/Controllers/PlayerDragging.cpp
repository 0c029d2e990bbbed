// CPlayerController: where one camera frames two players, he who leaves the picture is pulled back to its edge.
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Players.h"
#include "game/System/Physics/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

namespace Characters {

static bool IsUnsafeToDrag(const CCharacterBehaviour& hero) {
    return hero.m_bTeleporting || hero.IsBelowLastValidHeightOffGround() || hero.IsRespotCoolOffActive();
}

void CPlayerController::UpdateDragging(float seconds) {
    const CCharacterBehaviour* other = GetOtherPlayer().pPlayer;
    Camera::CBaseCamera* camera = GetSelectedCamera();
    if (!m_pOwner || !other || !other->IsUnderControl() || !camera || !camera->GetConstraintCamera()) return;
    if (Camera::CCameraDirector::Instance()->IsTransitioning()) return;

    const auto width = static_cast<float>(RWS::MainLoop::GetUpdateData()->Camera->raster->width);
    const float left = width * GetMinScreenX(), right = width * GetMaxScreenX();
    const auto side = [&](const RwV3d& seen) { return seen.x < left ? -1 : seen.x > right ? 1 : 0; };
    const RwV3d own = camera->WorldToScreenSpace(m_pOwner->GetPosition());
    const RwV3d his = camera->WorldToScreenSpace(other->GetPosition());
    if (side(own) == 0 || side(own) == side(his)) {
        m_bWasOnScreen = true;
        return;
    }
    Physics::CPhysicsCharacterController* body = m_pOwner->GetPhysicsController();
    if (!m_bWasOnScreen || IsUnsafeToDrag(*m_pOwner) || IsUnsafeToDrag(*other) || !body || !(seconds > 0)) return;

    // On the edge, and as much nearer to the other's depth as that is nearer to him in the picture.
    RwV3d target{side(own) < 0 ? left : right, own.y, own.z};
    const float apart = std::hypot(his.x - own.x, his.y - own.y);
    if (apart > 0) target.z += std::fabs(target.x - own.x) / apart * (his.z - own.z);
    RwV3d velocity = (NVec3(camera->ScreenToWorldSpace(&target)) - GetPos()) / seconds;
    velocity.y = 0;

    body->SetMoveVelocity({});
    body->DoFullPhysicsControlWhenResting(seconds);
    body->DisableFrictionForDuration(2 * seconds);
    m_pOwner->SetVelocity(&velocity);
}

}  // namespace Characters
