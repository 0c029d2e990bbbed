// CAIController: from a destination to a direction and a speed.
#include <algorithm>
#include <iterator>

#include "game/AI/AIEvents.h"
#include "game/AI/Manager.h"
#include "game/AI/SmartObject/CAiSmartObject.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"
#include "game/System/Core/Debug.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace Characters {

static constexpr float kWalkingShare = 0.5f;  // of the full speed

AI::UltraPath& CAIController::GetPath() const { return *m_pAiUnit->GetUltraPath(); }
NVec3 CAIController::GetDestination() const { return m_pAiUnit->GetDestination(); }
NVec3 CAIController::GetFacing() const { return AI::Vec2dToPoint({}, GetDir()); }

bool CAIController::IsFacingTargetPoint(const NVec3& point, float leastCosine) const {
    const NVec3 direction = AI::Vec2dToPoint(GetPos(), point);
    return direction != NVec3() && direction.DotProduct(GetFacing()) >= leastCosine;
}

// Whether it stands at the portal by which its path leaves the mesh, and must leave it for this point too. A path that
// ends there, since its goal was barred, isn't worth keeping: nothing would ever move it off that cell.
static bool IsAboutToCross(const AI::UltraPath& path, const AILocation& here, const NVec3& point) {
    const AI::PortalLink* next = path.GetPortalLinks().Empty() ? nullptr : path.GetPortalLinks().Front();
    if (!next || next->GetMesh() != here.p_navMesh || !next->GetPortal()->Admits(AIPortal::kWalkOff)) return false;
    AILocation there;
    return path.IsPathComplete() && next->GetPortal()->HasCell(here.p_navCell) &&
           AI::GetPositionOnNavMesh(&there, point, AI::kDefaultTolerance) && there.p_navMesh != here.p_navMesh;
}

bool CAIController::SetDestination(const NVec3& point) {
    if (!m_pOwner->IsSwimming() && (m_pOwner->IsJumping() || m_pOwner->IsFalling())) return false;
    // A new path ends at the portal for its first ticks: who chases somebody beyond would never get across.
    if (!IsAboutToCross(GetPath(), m_currentAILocation, point)) m_pAiUnit->SetDest(point);
    return true;
}

void CAIController::SetControlState(ControlState state) {
    if (state == m_controlState) return;
    if (m_controlState == csIdle) ResetAiControl(false);
    if (m_controlState == csSmartObject) ResetSmartObject();
    m_controlState = state;
    if (state != csIdle) return;
    m_pOwner->SetMovementSpeed(0);
    m_timeMovingOnSpot = 0;
}

void CAIController::ResetAiControl(bool clearLocations) {
    ResetSmartObject();
    m_pPressurePad = {};
    GetPath().Clear();
    EndJump();
    m_isStuck = m_walkingOff = false;
    if (!clearLocations) return;
    UnblockAllCells();
    m_currentAILocation = m_lastValidAILocation = m_respotLocation = m_jumpBegLoc = m_jumpEndLoc = {};
    m_navFilter.GetTargetCellPtrRef() = nullptr;
}

void CAIController::DoIdle(float) {
    SetDestination(GetPos());
    SetControlState(csIdle);
    m_pOwner->SetMovementSpeed(0);
    m_pOwner->SetTurnDirection(GetFacing());
}

void CAIController::DoMoveTo(const NVec3& target, float seconds, bool walk) {
    SetDestination(target);
    SetControlState(csMoveTo);
    if (!m_losToDestination) return;
    SetControlState(csGoTo);
    DoSeek(seconds, target, kSteeringRate);
    if (walk) m_pOwner->SetMovementSpeed(std::min(m_pOwner->GetMovementSpeed(), kWalkingShare));
}

void CAIController::DoMoveFrom(const NVec3& point, float seconds) {
    constexpr float kClearance = 0.2f;
    SetDestination(point);
    SetControlState(csGoTo);
    const NVec3 here = GetPos();
    const NVec3 step = TurnToward(here - point, m_turnRate, seconds);
    SetMovementBlocked(
        !AI::Manager::Instance()->LineOfSight2d(m_currentAILocation.p_navMesh, here, here + step, kClearance));
    m_pOwner->SetMovementSpeed(m_movementBlocked ? 0 : 1);
}

void CAIController::DoEscapeHazard(float seconds) {
    AILocation safe;
    if (AI::Manager::Instance()->FindNearestHazardFreeLocation(this, safe)) DoMoveTo(safe.GetCenter(), seconds, false);
}

void CAIController::DoSnapToFaceDir(const NVec3& direction, float) {
    if (const NVec3 level = AI::Vec2dToPoint({}, direction); level != NVec3()) m_pOwner->SetTurnDirection(level);
}

void CAIController::DoTurnToFaceDir(const NVec3& direction, float rate, float seconds) {
    if (AI::Level(direction) == NVec3()) return;
    TurnToward(direction, rate, seconds);
    m_pOwner->SetMovementSpeed(0);
}

NVec3 CAIController::TurnToward(const NVec3& direction, float rate, float seconds) {
    NVec3 turned;
    AI::RotateVec2d(turned, GetFacing(), direction, RWS::Utils::DegToRad(rate * seconds));
    m_pOwner->SetTurnDirection(turned);
    return turned;
}

static bool HasRoom(const CAIController& self, const NVec3& way) {
    constexpr float kStep = 0.6f, kClearance = 0.2f;
    return AI::Manager::Instance()->LineOfSight2d(self.GetCurrentAILocation().p_navMesh, self.GetPos(),
                                                  self.GetPos() + way * kStep, kClearance);
}

// Who is held up by others tries one way after another to get by, but none that a border bars. Two who meet head on
// begin to the same side. Before a thing it pushes on, until it counts as stuck.
static NVec3 Sidestep(const CAIController& self, const NVec3& ahead, float secondsHeldUp) {
    constexpr float kPatience = 0.4f, kEachTry = 0.3f, kElbowRoom = 1.2f;
    constexpr float kDegrees[] = {60, -60, 120, -120, 180};
    if (secondsHeldUp <= kPatience || GenerateRepulsion(&self, nullptr, kElbowRoom) == NVec3()) return ahead;
    int tried = TruncToInt((secondsHeldUp - kPatience) / kEachTry) % std::ssize(kDegrees);
    NVec3 way = ahead;
    for (const float degrees : kDegrees) {
        NVec3 aside = ahead;
        aside.RotateAboutOriginInXZPlane(RWS::Utils::DegToRad(degrees));
        const bool isFree = HasRoom(self, aside);
        if (isFree) way = aside;
        if (isFree && tried-- == 0) break;
    }
    return way;
}

static bool IsSafe(const CAIController& self, const NVec3& way, int steps = 3) {
    constexpr float kStep = 0.4f;
    if (!HasRoom(self, way)) return false;
    for (int step = 1; step <= steps; ++step) {
        AILocation there;
        if (!AI::GetPositionOnNavMesh(&there, self.GetPos() + way * (kStep * step), AI::kDefaultTolerance) ||
            there.p_navCell->flags & AINavCell::kHazard) {
            return false;
        }
    }
    return true;
}

// Heroes go through each other. On his way to a foe the friend makes a bend round the player's hero, or he would strike
// from within him.
static NVec3 GoRound(const CAIController& self, const CCharacterBehaviour& hero, const NVec3& ahead) {
    constexpr float kRoom = 1.6f;
    const NVec3 toHim = AI::Vec2dToPoint(self.GetPos(), hero.GetNVecPos());
    const float bend = std::asin(kRoom / std::max(std::sqrt(self.DistanceSq2D(hero.GetNVecPos())), kRoom));
    if (ahead.DotProduct(toHim) <= std::cos(bend)) return ahead;
    const float side = ahead.z * toHim.x > ahead.x * toHim.z ? -bend : bend;
    for (const float turn : {side, -side}) {
        NVec3 past = toHim;
        past.RotateAboutOriginInXZPlane(turn);
        if (IsSafe(self, past)) return past;
    }
    return ahead;
}

// It slows down while it turns, and stands while the target is behind it: otherwise it would circle a near one.
void CAIController::DoSeek(float seconds, const NVec3& target, float rate) {
    constexpr float kArrived = 0.25f, kNear = 4;
    const float distanceSq = DistanceSq2D(target);
    float cap = 1, speed = 0;
    if (distanceSq > kArrived * kArrived) {
        NVec3 direction = Sidestep(*this, AI::Vec2dToPoint(GetPos(), target), m_timeMovingOnSpot);
        if (m_pTarget && m_pFollow) direction = GoRound(*this, *m_pFollow, direction);
        const float ahead = std::max(direction.DotProduct(GetFacing()), 0.0f);
        cap = ahead * ahead;
        TurnToward(direction, rate, seconds);
        speed = m_followWalk ? kWalkingShare : 1;
    }
    m_pOwner->SetMovementSpeed(speed);
    if (!IsJumping() || IsJumpPending())
        m_pOwner->SetMovementSpeedModifier(std::min(m_pOwner->GetMovementSpeedModifier(), cap));
    if (distanceSq < kNear * kNear) m_pOwner->SetAnimationSpeed(std::min(m_pOwner->GetAnimationSpeed(), 1.0f));
}

// Two in one body can't be told apart, and who stands before the view hides whom the player looks for. So he leaves the
// stretch between the hero and the view, and the one that the hero is about to run.
bool CAIController::MakeWay(const CAIController& leader, float seconds) {
    constexpr float kRoom = 1.2f, kBeforeTheView = 2.4f, kAhead = 2.5f;
    const auto step = [&](const NVec3& aside, bool walks) {
        m_followed = true;
        m_followWalk = walks;
        SetDestination(GetPos());
        SetControlState(csGoTo);
        DoSeek(seconds, GetPos() + aside, kSteeringRate);
        return true;
    };
    if (IsJumping() || IsJumpPending() || m_pOwner->IsFalling()) return false;
    NVec3 forward, right;
    m_pOwner->GetMovementBasisVectors(forward, right);
    const NVec3 apart = AI::Level(GetPos() - leader.GetPos()), facing = leader.GetFacing();
    for (const NVec3& stretch :
         {AI::Vec2dToPoint(forward, {}) * kBeforeTheView, facing * (kAhead * leader.GetOwner()->GetMovementSpeed())}) {
        const float length = std::max(stretch.SquaredLength(), RWS::Utils::kShortestRange);
        NVec3 aside = apart - stretch * std::clamp(apart.DotProduct(stretch) / length, 0.0f, 1.0f);
        if (aside.SquaredLength() >= kRoom * kRoom) continue;
        if (aside == NVec3()) aside = {facing.z, 0, -facing.x};
        aside.Normalize();
        if (!IsSafe(*this, aside)) aside = -aside;
        if (!IsSafe(*this, aside)) continue;
        return step(aside, false);
    }
    // Where he waits for a hero who stands, he shifts to the side, as far as the ground lets him.
    const float beside = apart.DotProduct(right), near = GetFollowDistanceMin(&leader);
    const bool hides = leader.GetOwner()->GetMovementSpeed() == 0 && apart.DotProduct(forward) < 0 &&
                       std::fabs(beside) < kRoom && apart.SquaredLength() < near * near;
    const NVec3 aside = beside < 0 ? -right : right;
    return hides && IsSafe(*this, aside, 2) && step(aside, true);
}

void CAIController::UpdateFollowPath(float seconds, float lookAhead) {
    constexpr float kHairpin = 0.5f, kBeyondHairpin = 3;
    NVec3 point;
    if (!GetPath().ProcessPathFollow(point, lookAhead)) return m_pOwner->SetMovementSpeed(0);
    // Where the path doubles back, the point ahead lies about where it stands: it would never get on.
    if (DistanceSq2D(point) < kHairpin * kHairpin) GetPath().ProcessPathFollow(point, kBeyondHairpin);
    DoSeek(seconds, point, kSteeringRate);
}

void CAIController::UpdateMovement(float seconds) {
    constexpr float kLookAheadInAir = 1.5f;
    ApproachPortal();
    m_pOwner->SetDiving(false);
    m_wantsWaterTransition = false;
    switch (m_controlState) {
        case csIdle:
            return m_pOwner->SetMovementSpeed(0);
        case csGoTo:  // the command has steered
            return UpdateJump(seconds);
        case csMoveTo:
            UpdateFollowPath(seconds, IsJumping() ? kLookAheadInAir : 0);
            return UpdateJump(seconds);
        case csSmartObject:
            return UpdateInSmartObject(seconds);
        case csFilter:
            return UpdateInFilter(seconds);
    }
}

// When it stands where its path leaves the mesh.
void CAIController::ApproachPortal() {
    AI::PortalLink link;
    const bool isThere = GetPath().MapLocationToPortalLink(link, m_lastValidAILocation) && link.GetSourceCell();
    const uint16_t flags = isThere ? link.GetPortal()->flags : 0;
    m_walkingOff = flags & AIPortal::kWalkOff;
    if (!isThere || flags & AIPortal::kJump || GetPath().IsLastCell(link.GetSourceCell())) return;
    if (flags & AIPortal::kSmartObject) {
        if (InSmartObject()) return;
        AI::ActivateSmartObjectParams offer{.p_startPortal = link.GetPortal(), .p_characterBehaviour = m_pOwner};
        RWS::SendMsg(AI::ActivateSmartObject, &offer);
        offer.accept ? BeginSmartObject(offer.p_aiSmartObject) : SetControlState(csIdle);
    } else if (flags & AIPortal::kArea) {
        m_customTargetLocation = link.GetSourceCellCentre();
        m_customTargetLocationFacePoint = link.GetTargetCellCentre();
        m_filterFlagSet = flags & AIPortal::kWaterFarSide;
        SetControlState(csFilter);
    }
}

// The object says when and where to jump. In the air it steers by itself, and brakes when it has gone too far.
void CAIController::UpdateInSmartObject(float seconds) {
    constexpr float kLeapingSpeed = 1.5f, kBraking = 0.5f;
    if (!InSmartObject()) return SetControlState(csIdle);
    m_pSmartObject->UpdateController(this, seconds);
    UpdateJump(seconds);
    if (m_jumpStatus == jsNone || m_jumpStatus == jsNeeded) return;
    const NVec3 landing = GetLandingPoint();
    const bool isPast = AI::Vec2dToPoint(GetPos(), landing).DotProduct(GetFacing()) < 0 &&
                        m_currentAILocation.p_navMesh == m_jumpEndLoc.p_navMesh;
    DoTurnToFace(landing, kSteeringRate, seconds);
    m_pOwner->SetMovementSpeed(isPast ? kBraking : 1);
    m_pOwner->SetMovementSpeedModifier(isPast ? 1 : kLeapingSpeed);
}

void CAIController::UpdateInFilter(float seconds) {
    constexpr float kLookAhead = 0.6f, kFacing = 0.995f, kNearSq = 0.75f;
    if (m_pOwner->GetCharacterType() == E_CharacterFilter_ThrennOfSea) {
        m_pOwner->SetDiving(!m_filterFlagSet);
        UpdateFollowPath(seconds, kLookAhead);
        m_wantsWaterTransition = IsFacingTargetPoint(m_customTargetLocationFacePoint, kFacing);
        return;
    }
    if (GetPos().SquareDistance(m_customTargetLocation) > kNearSq) DoSeek(seconds, m_customTargetLocation, m_turnRate);
    m_interactTriggered = true;
}

void CAIController::SetInteracting(bool interacting) {
    m_interacting = interacting;
    m_pOwner->SetTurnDirection(GetFacing());
    SetControlState(csIdle);
    if (!interacting) m_pAiUnit->RefreshPath();
}

void CAIController::BeginSmartObject(AI::CAiSmartObject* object) {
    RWS_ASSERT(!InSmartObject(), "Already attached to smart object");
    if (InSmartObject()) return;
    SetControlState(csSmartObject);  // first: who leaves csIdle lets go of his object
    m_pSmartObject = object;
}

void CAIController::EndSmartObject(AI::CAiSmartObject* object) {
    const bool isAnother = InSmartObject() && m_pSmartObject != object;
    RWS_ASSERT(!isAnother, "EndSmartObject called for wrong smart object!");
    if (isAnother) return;
    m_pSmartObject = {};
    SetControlState(csIdle);
    GetPath().SetTimeSinceValid(0);
}

void CAIController::ResetSmartObject() {
    if (m_pSmartObject) m_pSmartObject->Reset(this);
}

void CAIController::SetPressurePad(Interaction::CPressurePad* pad) { m_pPressurePad = pad; }

}  // namespace Characters
