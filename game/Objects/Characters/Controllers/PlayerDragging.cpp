// CPlayerController: where one camera frames two players, he who leaves the picture is pulled back to its edge. Where
// no pull can do that, or it would hold him for a friend who rests, one of the two is brought to the other.
#include <algorithm>
#include <optional>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

namespace Characters {

static constexpr int16_t kGround =
    Physics::eCollisionFilterDefault | Physics::eCollisionFilterStatic | Physics::eCollisionFilterKinematic;

static bool IsUnsafeToDrag(const CCharacterBehaviour& hero) {
    return hero.IsTeleporting() || hero.IsBelowLastValidHeightOffGround() || hero.IsRespotCoolOffActive();
}

static RwV2d GetPictureSize() {
    const RwRaster& picture = *RWS::MainLoop::GetUpdateData()->Camera->raster;
    return {static_cast<float>(picture.width), static_cast<float>(picture.height)};
}

// At most a step up or down.
static bool HasGroundAt(const NVec3& place) {
    constexpr float kStep = 1;
    const NVec3 up = GLOBAL_UP_VECTOR * kStep;
    Physics::SRayCastResult ground;
    return TestRay(place + up, place - up, ground, nullptr, Physics::eCollisionFilterCharacter, kGround);
}

// A pull may throw nobody off an edge, nor across a corner of water.
static bool HasGroundAlong(const NVec3& from, const NVec3& way) {
    constexpr float kPace = 0.4f;  // one more than the way has: who stops at an edge slips off it
    NVec3 direction = way;
    direction.Normalize();
    for (float reach = kPace; reach < way.Length() + 2 * kPace; reach += kPace) {
        if (!HasGroundAt(from + direction * reach)) return false;
    }
    return true;
}

// The way along which he comes back into the picture; none while he is in it, or both have left it at the same edge.
static std::optional<NVec3> FindWayIntoPicture(const Camera::CBaseCamera& camera, const RwV3d& place,
                                               const RwV3d& otherPlace) {
    const RwV2d picture = GetPictureSize();
    const RwV3d own = camera.WorldToScreenSpace(&place), his = camera.WorldToScreenSpace(&otherPlace);

    // Where the rail looks along the way, he who stays behind leaves at the bottom: he follows in a straight line.
    // Times the depth this grows evenly along that line, also behind the camera.
    const auto below = [&](const RwV3d& seen) {
        return (seen.y - picture.y * CPlayerController::GetMaxScreenY()) * seen.z;
    };
    if (below(own) > 0 && below(his) < 0) return (NVec3(otherPlace) - place) * (below(own) / (below(own) - below(his)));

    const float left = picture.x * CPlayerController::GetMinScreenX();
    const float right = picture.x * CPlayerController::GetMaxScreenX();
    const auto side = [&](const RwV3d& seen) { return seen.x < left ? -1 : seen.x > right ? 1 : 0; };
    if (side(own) == 0 || side(own) == side(his)) return {};

    // On the edge, and as much nearer to the other's depth as that is nearer to him in the picture.
    RwV3d target{side(own) < 0 ? left : right, own.y, own.z};
    const float apart = std::hypot(his.x - own.x, his.y - own.y);
    if (apart > 0) target.z += std::fabs(target.x - own.x) / apart * (his.z - own.z);
    return NVec3(camera.ScreenToWorldSpace(&target)) - place;
}

static bool IsInPicture(const Camera::CBaseCamera& camera, const CCharacterBehaviour& hero) {
    const RwV2d picture = GetPictureSize();
    const RwV3d centre = hero.GetNVecPos() - NVec3(hero.GetModelDisplacement().pos);
    const RwV3d seen = camera.WorldToScreenSpace(&centre);
    return seen.z > 0 && seen.x >= 0 && seen.x <= picture.x && seen.y >= 0 && seen.y <= picture.y;
}

static bool IsBehindScenery(const Camera::CBaseCamera& camera, const CCharacterBehaviour& hero) {
    constexpr float kHeights[] = {0.9f, 1.4f};  // his middle and his head
    return std::ranges::none_of(kHeights, [&](float height) {
        return SceneryLineOfSight(camera.GetNVecPos(), hero.GetNVecPos() + GLOBAL_UP_VECTOR * height);
    });
}

// Who has stayed far behind is as good as out of the picture when scenery stands before him: nobody sees whom the one
// ahead is waiting for. So are two who are far apart when it stands before both.
static bool IsInSight(const Camera::CBaseCamera& camera, const CCharacterBehaviour& hero,
                      const CCharacterBehaviour& other, float lead) {
    constexpr float kFar = 12;
    if (!IsInPicture(camera, hero)) return false;
    const bool areFarApart = (hero.GetNVecPos() - other.GetNVecPos()).Length() > kFar;
    const bool isLost = lead <= -kFar || (areFarApart && IsBehindScenery(camera, other));
    return !isLost || !IsBehindScenery(camera, hero);
}

static bool CanMeet(const CCharacterBehaviour& hero) {
    return !hero.IsDying() && !hero.IsDead() && !hero.IsTeleporting() && !hero.IsRespotCoolOffActive() &&
           (hero.IsOnGround() || hero.IsSwimming());
}

// A step from his friend: who stands in him can't be told from him. There must be ground as high as his, or water for
// two who swim, and nothing between them: no wall, no gate and no foe.
static std::optional<NVec3> FindPlaceBeside(const CCharacterBehaviour& other) {
    constexpr float kAside = 1, kRoom = 1.5f, kWaist = 0.8f;
    constexpr int16_t kGroup = Physics::eCollisionFilterCharacter;
    const NVec3 place = other.GetNVecPos(), up = GLOBAL_UP_VECTOR * kWaist, right = other.GetMatrix()->right;
    for (const NVec3& way : {right, -right, -other.GetForward(), other.GetForward()}) {
        const NVec3 spot = place + way * kAside, end = place + way * kRoom;
        Physics::SRayCastResult ground;  // a ray that begins within his own body doesn't meet it
        if (TestRay(place + up, end + up, ground, nullptr, kGroup, kGround | kGroup)) continue;
        if (other.IsSwimming()) return spot;
        if (HasGroundAt(end) && TestRay(spot + up, spot - up, ground, nullptr, kGroup, kGround)) {
            return ground.m_hitPosition;
        }
    }
    return {};
}

bool CPlayerController::GoBeside(const CCharacterBehaviour& other) {
    if (!CanMeet(*m_pOwner) || !CanMeet(other)) return false;
    if (m_pOwner->GetAIController()->IsInteracting()) return false;  // what holds him must let him go first

    m_secondsAtRest = 0;  // there he may stay for a while
    m_secondsAway = other.GetPlayerController()->m_secondsAway = 0;
    if (const std::optional<NVec3> spot = FindPlaceBeside(other)) {
        m_pOwner->Teleport(*spot, other.GetForward());
    } else {
        SwitchOrRespot();
    }
    return true;
}

// No pull leads round a wall or over an abyss. So whoever has been out of sight for a while and his friend are brought
// together: he who is behind on the way goes to the other, never back. Of two who are level, he who has rested longer
// goes, or else the second player.
bool CPlayerController::MeetAgain(const Camera::CConstraintCamera& camera, const CCharacterBehaviour& other,
                                  float seconds) {
    constexpr float kPatience = 2.5f;
    constexpr float kClearlyLonger = 0.5f;  // two who run rest for moments, too
    const float lead =
        camera.GetDistanceAlongWay(*m_pOwner->GetPosition()) - camera.GetDistanceAlongWay(*other.GetPosition());
    m_secondsAway = IsInSight(camera, *m_pOwner, other, lead) ? 0 : m_secondsAway + seconds;
    if (m_secondsAway < kPatience) return false;

    CPlayerController& hisFriend = *other.GetPlayerController();
    const float longerRest = m_secondsAtRest - hisFriend.m_secondsAtRest;
    bool goes = mPadNumber > 0;
    if (lead != 0) {
        goes = lead < 0;
    } else if (std::fabs(longerRest) > kClearlyLonger) {
        goes = longerRest > 0;
    }
    return goes ? GoBeside(other) : hisFriend.GoBeside(*m_pOwner);
}

void CPlayerController::UpdateDragging(float seconds) {
    constexpr float kFastestDrag = 12;  // metres a second; much faster, and a bump throws him into the air
    constexpr float kSlide = 0.2f;      // seconds that he slides on
    constexpr float kLongRest = 10;     // seconds; who plays hardly ever rests for so long
    const bool rests = mStickPos.x == 0 && mStickPos.y == 0 &&
                       std::ranges::all_of(mButtonFilters, &InputDevices::CDoubleClickWatcher::IsEmpty);
    m_secondsAtRest = rests ? m_secondsAtRest + seconds : 0;

    const CCharacterBehaviour* other = GetOtherPlayer().pPlayer;
    Camera::CBaseCamera* camera = GetSelectedCamera();
    if (!m_pOwner || !other || !other->IsUnderControl() || !camera || !camera->GetConstraintCamera()) return;
    if (Camera::CCameraDirector::Instance()->IsTransitioning()) return;

    if (MeetAgain(*camera->GetConstraintCamera(), *other, seconds)) return;
    std::optional<NVec3> way = FindWayIntoPicture(*camera, *m_pOwner->GetPosition(), *other->GetPosition());
    if (!way) {
        m_bWasOnScreen = true;
        return;
    }
    Physics::CPhysicsCharacterController* body = m_pOwner->GetPhysicsController();
    if (!m_bWasOnScreen || IsUnsafeToDrag(*m_pOwner) || IsUnsafeToDrag(*other) || !body || !(seconds > 0)) return;

    way->y = 0;
    RwV3d velocity = *way / std::fmax(seconds, way->Length() / kFastestDrag);
    // On a slope the pull never quite reaches the edge: it mustn't hold him who runs there faster by himself.
    NVec3 run;
    m_pOwner->GetThisFrameMovement(run);
    run = NVec3(m_pOwner->GetAt()) * run.z;
    if (run.DotProduct(velocity) > NVec3(velocity).SquaredLength()) return;
    NVec3 feet = m_pOwner->GetNVecPos();
    feet.y = m_pOwner->GetLastValidHeight();  // who jumps at the edge comes down there
    // Nothing may stop him over a gap; but who only slips off the bank is still pulled back.
    const bool leaps = body->IsJumping() && !HasGroundAt(feet);
    if (!m_pOwner->IsSwimming() && (leaps || !HasGroundAlong(feet, NVec3(velocity) * kSlide))) return;

    // A friend who rests can't hold him who runs on: he is brought along.
    CPlayerController& hisFriend = *other->GetPlayerController();
    const bool isHeld = run.DotProduct(velocity) < 0 && hisFriend.m_secondsAtRest > kLongRest;
    if (isHeld && hisFriend.GoBeside(*m_pOwner)) return;

    body->SetMoveVelocity({});
    body->DoFullPhysicsControlWhenResting(seconds);
    body->DisableFrictionForDuration(2 * seconds);
    if (body->IsJumping()) velocity.y = body->GetJumpSpeed();  // he would hang in the air
    m_pOwner->SetVelocity(&velocity);
}

}  // namespace Characters
