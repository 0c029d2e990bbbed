// CWaterFilter: into the water, in it, and out again.
#include <algorithm>
#include <cmath>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Volumes/CWaterFilter.h"
#include "game/System/Core/Build.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"

namespace Interaction {

namespace {

constexpr int16_t kBanks = Physics::eCollisionFilterStatic | Physics::eCollisionFilterKinematic;
constexpr int16_t kBanksAndThings = kBanks | Physics::eCollisionFilterDefault;
constexpr float kDeepest = 100;

// Its object is null when nothing is hit.
Physics::SRayCastResult Probe(const NVec3& from, const NVec3& to, int16_t groups) {
    Physics::SRayCastResult hit;
    Physics::CBulletPhysics::GetInstance()->RayCast(from, to, hit, Physics::eCollisionFilterCharacter, groups, true);
    return hit;
}

AILocation FindCellBelow(const NVec3& point, float up = 1) {
    AILocation location;
    AI::GetPositionOnNavMesh(&location, SnapToGroundAndPlatforms(point, up, kDeepest), AI::kDefaultTolerance);
    return location;
}

bool HasMeshOfKind(const NVec3& point, uint32_t kind, float tolerance) {
    AILocation location;
    return AI::GetPositionOnNavMeshByType2d(&location, point, kind, tolerance);
}

// Somebody else stands where he would land. His cell may be large: it counts only what is near the spot.
class CrowdCheck : public AI::cCustomNavFilter {
public:
    CrowdCheck(AI::cAIAgent* self, const NVec3& spot) : cCustomNavFilter(self), m_spot(spot) {}
    bool IsBlocked(AINavCell*, AI::cAIBlocker* blocker) override {
        constexpr float kRoom = 0.8f;
        const AI::cAIUnit* unit = blocker ? blocker->GetAIUnit() : nullptr;
        return unit && unit->GetParent() != m_pParent && AI::InRange2d(unit->GetParent()->GetPos(), m_spot, kRoom);
    }

private:
    NVec3 m_spot;
};

void SetSpeedUpwards(Physics::CPhysicsCharacterController& body, float speed, float gravity) {
    RwV3d velocity = body.GetLinearVelocity();
    velocity.y = speed;
    body.SetVelocity(&velocity);
    body.SetGravity(gravity);
}

}  // namespace

NVec3 SnapToGroundAndPlatforms(const NVec3& point, float up, float down) {
    const auto ground = Probe(point + GLOBAL_UP_VECTOR * up, point - GLOBAL_UP_VECTOR * down, kBanks);
    return ground.m_physicsObject ? NVec3(ground.m_hitPosition) : point;
}

bool CWaterFilter::IsPosOnDynamicNav(const NVec3& point) {
    const AINavMesh* mesh = FindCellBelow(point).p_navMesh;
    return mesh && mesh->Moves();
}

bool CWaterFilter::GetGroundPoint(const NVec3& point, NVec3& ground) const {
    constexpr float kLevel = 0.99f;
    const auto hit = Probe(point + GLOBAL_UP_VECTOR, point - GLOBAL_UP_VECTOR * mDiveableDepth, kBanksAndThings);
    if (hit.m_physicsObject) ground = hit.m_hitPosition;
    return hit.m_physicsObject && hit.m_hitNormal.y > kLevel;
}

bool CWaterFilter::OnInteract(Context* context, const Physics::SHitInfo&) {
    Character& character = *context->GetCharacter();
    Physics::CPhysicsCharacterController* body = character.GetPhysicsController();
    if (!body || character.IsDead() || character.IsDying() || character.IsWaterJumping()) return false;
    const NVec3 place = character.GetNVecPos();
    if (character.IsSwimming()) {
        if (!IsWet(place)) StopSwimming(context, true);
        return true;
    }
    const bool dives = DivesIn(character);
    if (!dives && (!IsPosBelowSurface(place) || IsOverDryLand(place))) return false;
    SetSpeedUpwards(*body, 0, 0);
    character.DoSwimming(true, !dives);
    return true;
}

// The cells of a bank are also found from right beside it, where the ground is the bottom.
bool CWaterFilter::IsOverDryLand(const NVec3& point) const {
    const AINavMesh* mesh = FindCellBelow(point).p_navMesh;
    return mesh && mesh->flags == 0 && !IsPosBelowSurface(SnapToGroundAndPlatforms(point, 1, kDeepest));
}

// He is about to walk off dry land, and would come down in open water.
bool CWaterFilter::DivesIn(const Character& character) const {
    constexpr float kDiveLength = 3.388f, kWaist = 0.5f, kWaterTolerance = 1, kPlatformTolerance = 4;
    if (character.DiveBlocked() || character.IsRespotCoolOffActive()) return false;
    NVec3 direction = character.GetTurnDirection();
    direction.Normalize();
    const NVec3 place = character.GetNVecPos(), waist = place + GLOBAL_UP_VECTOR * kWaist;
    const NVec3 way = direction * (kDiveLength + mEnterEdgeDistance);
    return character.IsWalkingOffNavMesh(place, place + direction) && IsOverDryLand(place) &&
           !Probe(waist, waist + way, kBanksAndThings).m_physicsObject &&
           HasMeshOfKind(place + way, AINavMesh::kWater, kWaterTolerance) &&
           !HasMeshOfKind(place + way, AINavMesh::kMoves, kPlatformTolerance);
}

void CWaterFilter::OnReject(Context* context, const Physics::SHitInfo&) {
    Character& character = *context->GetCharacter();
    if (IsPosBelowSurface(character.GetNVecPos())) character.ReceiveDamage({.damage = mNonSwimmerDamage});
}

void CWaterFilter::PhysicsTick(RWS::CMsg& msg) {
    const auto* step = static_cast<const Physics::SPhysicsUpdateData*>(msg.pData);
    if (!step) return;
    for (Context* context : m_prevInteractiveObjects) HandleInteraction(context, step->m_timeStep);
    UpdateStopSwimming(step->m_timeStep);
    if (kDeveloper && gbShowWaterSurfacesDebug) ShowSurfaces();
}

void CWaterFilter::HandleInteraction(Context* context, float) {
    constexpr float kStepBack = 0.01f;
    Character& character = *context->GetCharacter();
    if (character.IsWaterJumping() || !character.GetPhysicsController()) return;
    const NVec3 place = character.GetNVecPos();
    const bool nearTop = GetSurfacePoint(place.y, mDesiredHeightBelowSurface);
    if (kDeveloper && gbShowWaterDetectionDebug) {
        DebugLib::Sphere({place.x, mSurfaceHeight, place.z}, 0.2f, DebugLib::g_colWhite);
    }
    // Only a swimmer climbs out: who falls back in and still runs against the bank swims first. Nothing changes before
    // his graph has heard the last word, or it would never learn of it.
    const bool heard = !character.IsSwimmingNews();
    if (character.IsSwimming() && heard && nearTop && !character.IsDiving() && WantsOut(context)) {
        StopSwimming(context, false);
        character.Respot(place - character.GetAt() * kStepBack, true);
    } else if (!IsWet(place)) {
        if (character.IsSwimming()) StopSwimming(context, true);
        return;
    } else if (!character.IsSwimming() && (heard || !WantsOut(context))) {
        character.DoSwimming(true, true);
    }
    NVec3 ground;
    ControlHeight(context, character.IsDiving() && GetGroundPoint(place, ground) ? &ground : nullptr, nearTop);
    character.SetUnderWater(character.IsDiving() || !nearTop);
    FixCharacterPosition(character);
}

void CWaterFilter::ControlHeight(Context* context, const NVec3* ground, bool nearTop) const {
    const Character& character = *context->GetCharacter();
    Physics::CPhysicsCharacterController& body = *character.GetPhysicsController();
    if (character.IsDiving() && !ground) {
        body.SetGravity(mSinkForce);
    } else if (nearTop) {
        SpringToSurface(context);
        SetSpeedUpwards(body, 0, 0);
    } else if (!character.IsDiving()) {
        SetSpeedUpwards(body, std::max(body.GetLinearVelocity().y, 0.0f), -mRiseForce);
    } else if (const float lowest = ground->y + mMinimumHeightFromGround; character.GetNVecPos().y < lowest) {
        SpringToHeight(context, lowest);
        SetSpeedUpwards(body, 0, 0);
    }
}

void CWaterFilter::SpringToHeight(Context* context, float height) const {
    const Character& character = *context->GetCharacter();
    Physics::CPhysicsCharacterController* body = character.GetPhysicsController();
    if (!body) return;
    RwMatrix centre = body->GetTransform();
    centre.pos.y += (height - centre.pos.y - character.GetModelDisplacement().pos.y) * mSpringToSurfaceDamping;
    RWS_ASSERT(std::isfinite(centre.pos.y), GetDebugName() << ": a swimmer's height is no number");
    body->Respot(&centre, false);
}

// Who has got under the lowest ground is put on top of it.
void CWaterFilter::FixCharacterPosition(Character& character) {
    constexpr float kFrom = -100, kTo = 10, kClearance = 0.2f;
    Physics::CPhysicsCharacterController& body = *character.GetPhysicsController();
    RwMatrix centre = body.GetTransform();
    NVec3 spot;
    if (!character.FindSpotOnCollision(character.GetNVecPos(), spot, kBanks, kFrom, kTo, nullptr)) return;
    if (!(spot.y > centre.pos.y)) return;
    centre.pos.y = spot.y + kClearance;
    body.Respot(&centre, true);
}

void CWaterFilter::ReorientCharacterCollision(Character& character) {
    const RwV3d right = character.GetRight();
    RwMatrix flat;
    RwMatrixRotate(&flat, &right, 90, rwCOMBINEREPLACE);
    if (Physics::CPhysicsCharacterController* body = character.GetPhysicsController()) body->SetShapeRotation(flat);
}

bool CWaterFilter::WantsOut(Context* context) const {
    constexpr float kReach = 1.4f, kBeach = 0.707f, kBelowSurface = 0.1f;
    const Character& character = *context->GetCharacter();
    const NVec3 place = character.GetNVecPos(), forward = character.GetForward();
    const auto bank = Probe(place, place + forward * kReach, kBanks);
    if (!bank.m_physicsObject) return false;
    const CPhysicsObjectsHolder* holder = bank.m_physicsObject->GetHolder();
    if (holder && (!holder->CanLandOn() || bank.m_hitNormal.y > kBeach)) return false;
    NVec3 normal = bank.m_hitNormal;
    normal.Normalize();
    return place.y > mSurfaceHeight - kBelowSurface && character.GetMovementSpeed() > mExitSpeedTolerance &&
           -forward.DotProduct(normal) > std::cos(RWS::Utils::DegToRad(mExitFacingAngle)) && HasRoomToClimb(character);
}

bool CWaterFilter::HasRoomToClimb(const Character& character) const {
    constexpr float kHeadroom = 1, kInland = 2, kHalfWidth = 0.5f;
    const float height = kHeadroom + mDesiredHeightBelowSurface + mAtSurfaceTolerance;
    const NVec3 low = character.GetNVecPos() + GLOBAL_UP_VECTOR * height, high = low + character.GetForward() * kInland;
    for (const float side : {kHalfWidth, -kHalfWidth}) {
        const NVec3 from = low + character.GetRight() * side, to = high + character.GetRight() * side;
        if (kDeveloper && gbShowWaterExitDetectionDebug) {
            for (const NVec3& end : {from, to}) DebugLib::Sphere(end, 0.25f, DebugLib::g_colWhite);
        }
        if (Probe(from, to, kBanks).m_physicsObject) return false;
    }
    const AILocation landing = FindCellBelow(high, 2), below = FindCellBelow(low);
    if (!landing.p_navMesh || IsPosBelowSurface(landing.GetCenter())) return false;
    // The cells of a bank are also found from right beside it.
    const bool leadsOut = landing.p_navMesh != below.p_navMesh || !IsPosBelowSurface(below.GetCenter());
    CrowdCheck crowd(character.GetAIController(), high);
    return leadsOut && !landing.p_navCell->IsBlocked(&AI::sc_blockerCheck) && !landing.p_navCell->IsBlocked(&crowd);
}

void CWaterFilter::StopSwimming(Context* context, bool force) {
    if (Character* character = context->GetCharacter()) character->DoSwimming(false, force);
    RemoveHazardAreas();
}

void CWaterFilter::OnInteractionStopped(Context* context) {
    constexpr float kGraceSeconds = 0.5f;
    if (WantsOut(context)) return StopSwimming(context, false);
    const NVec3 place = context->GetCharacter()->GetNVecPos();
    if (IsPointInThisWater(place) && IsWet(place)) return;
    mStopSwimmingInteractingObjects.push_back({kGraceSeconds, context});
    RemoveHazardAreas();
}

// One leaves in a step at most.
void CWaterFilter::UpdateStopSwimming(float seconds) {
    auto& waiting = mStopSwimmingInteractingObjects;
    for (auto entry = waiting.begin(); entry != waiting.end(); ++entry) {
        Context* context = entry->InteractionContext;
        if (!WasInteracting(context)) {
            if (context->GetCharacter()->IsWaterJumping()) continue;
            entry->InteractionTimer -= seconds;
            if (entry->InteractionTimer > 0) continue;
            const bool swimsOn = std::ranges::any_of(
                mWaterFilters, [&](const CWaterFilter* water) { return water->WasInteracting(context); });
            if (!swimsOn) StopSwimming(context, true);
        }
        waiting.erase(entry);
        return;
    }
}

// He may be freed before his grace is over; and with the water's pull for gravity he would rise into the sky.
void CWaterFilter::OnCharacterIsDead(RWS::CMsg& msg) {
    auto* dead = static_cast<Character*>(msg.pData);
    Context* context = GetInteractionContext(dead);
    std::erase_if(mStopSwimmingInteractingObjects,
                  [&](const auto& entry) { return entry.InteractionContext == context; });
    if (dead && dead->IsSwimming()) StopSwimming(context, true);
}

}  // namespace Interaction
