// CPlayerController: where one camera frames two players, he who leaves the picture is pulled back to its edge, or
// brought to the other where no pull can do that.
#include <optional>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Players.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

namespace Characters {

static bool IsUnsafeToDrag(const CCharacterBehaviour& hero) {
    return hero.IsTeleporting() || hero.IsBelowLastValidHeightOffGround() || hero.IsRespotCoolOffActive();
}

static bool HasGroundAt(const NVec3& place) {
    constexpr float kStep = 1;
    constexpr int16_t kGround =
        Physics::eCollisionFilterDefault | Physics::eCollisionFilterStatic | Physics::eCollisionFilterKinematic;
    const NVec3 up = GLOBAL_UP_VECTOR * kStep;
    Physics::SRayCastResult ground;
    return TestRay(place + up, place - up, ground, nullptr, Physics::eCollisionFilterCharacter, kGround);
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

static bool IsInPicture(const Camera::CBaseCamera& camera, const RwV3d& place) {
    const RwRaster& picture = *RWS::MainLoop::GetUpdateData()->Camera->raster;
    const RwV3d seen = camera.WorldToScreenSpace(&place);
    return seen.z > 0 && seen.x >= 0 && seen.x <= static_cast<float>(picture.width) && seen.y >= 0 &&
           seen.y <= static_cast<float>(picture.height);
}

static bool CanMeet(const CCharacterBehaviour& hero) {
    return hero.IsAlive() && !hero.IsTeleporting() && !hero.IsRespotCoolOffActive() &&
           (hero.IsOnGround() || hero.IsSwimming());
}

// No pull leads round a wall or over water. So whoever has been out of the picture for a while is brought together with
// the other.
bool CPlayerController::Reunite(const Camera::CConstraintCamera& camera, const CCharacterBehaviour& other,
                                float seconds) {
    constexpr float kPatience = 2.5f;
    if (!CanMeet(*m_pOwner) || !CanMeet(other)) return false;
    const NVec3 place = m_pOwner->GetNVecPos();
    m_secondsAway = IsInPicture(camera, place) ? 0 : m_secondsAway + seconds;
    if (m_secondsAway < kPatience) return false;

    // He who is behind on the way goes to the other, never back.
    CPlayerController& hisFriend = *other.GetPlayerController();
    const float behind = camera.GetDistanceAlongWay(*other.GetPosition()) - camera.GetDistanceAlongWay(place);
    const bool follows = behind > 0 || (behind == 0 && mPadNumber > 0);
    m_secondsAway = hisFriend.m_secondsAway = 0;
    (follows ? *this : hisFriend).SwitchOrRespot();
    return true;
}

void CPlayerController::UpdateDragging(float seconds) {
    constexpr float kFastestDrag = 12;  // metres a second; much faster, and a bump throws him into the air
    constexpr float kSlide = 0.2f;      // seconds; so long he slides on, and mustn't fall off an edge
    const CCharacterBehaviour* other = GetOtherPlayer().pPlayer;
    Camera::CBaseCamera* camera = GetSelectedCamera();
    if (!m_pOwner || !other || !other->IsUnderControl() || !camera || !camera->GetConstraintCamera()) return;
    if (Camera::CCameraDirector::Instance()->IsTransitioning()) return;

    if (Reunite(*camera->GetConstraintCamera(), *other, seconds)) return;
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
    if (!HasGroundAt(m_pOwner->GetNVecPos() + NVec3(velocity) * kSlide)) return;
    body->SetMoveVelocity({});
    body->DoFullPhysicsControlWhenResting(seconds);
    body->DisableFrictionForDuration(2 * seconds);
    m_pOwner->SetVelocity(&velocity);
}

}  // namespace Characters
