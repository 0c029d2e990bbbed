/*
 * Keeps physics capsules on a character's bones, grouped into sets by weapon, so that the physics
 * world can find what an attack touches. It is built in order: StartCombatSkeleton, then for each
 * weapon StartWeaponCapsuleSet and its AddCapsule calls, then EndCombatSkeleton; updates do
 * nothing until that last call. From then on UpdateCombatSkeleton reads the bones, works out each
 * capsule's ends and moves its body there, while EnableCombatSkeleton decides which bodies take
 * part. Bone and world matrices are held by pointer, so they must outlive the skeleton.
 */
#include "game/Objects/Combat/CCombatSkeleton.h"

#include <cmath>
#include <string>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"

namespace Combat {

// Its z axis runs from the first end to the second.
static RwMatrix PlaceCapsule(const S_SimpleCapsule& ends, const NVec3& offset) {
    constexpr float kShortest = 0.001f, kSteep = 0.7f;
    const NVec3 axis = ends.p2 - ends.p1;
    NVec3 right{1, 0, 0}, up{0, 1, 0}, at{0, 0, 1};
    // Ends that nearly meet give no direction to normalise. The capsule then keeps the world's
    // axes.
    if (const float length = axis.Length(); length >= kShortest) {
        at = axis / length;
        // The cross product with the world's up shrinks to nothing as the axis nears the vertical,
        // so above 0.7 the z axis is used instead. An axis straight up (0, 1, 0) then gives right
        // (1, 0, 0) and up (0, 0, -1).
        right = std::fabs(at.y) > kSteep ? at.CrossProduct({0, 0, 1}) : GLOBAL_UP_VECTOR.CrossProduct(at);
        right.Normalize();
        up = at.CrossProduct(right);
    }
    // The offset counts from the middle between the ends, along the capsule's own axes; a positive
    // x goes against right.
    const NVec3 centre = ends.p1 + axis * 0.5f - right * offset.x + up * offset.y + at * offset.z;
    return {.right = right, .up = up, .at = at, .pos = centre};
}

CCombatSkeleton::~CCombatSkeleton() {
    for (const S_WeaponCapsuleSet& set : mCapsuleSets) {
        for (const S_CombatCapsule& capsule : set.capsules) {
            // The bodies belong to the skeleton and are given back here. A capsule whose body
            // couldn't be created has null.
            if (capsule.m_rigidBody) Physics::CBulletPhysics::GetInstance()->ReleaseObject(capsule.m_rigidBody);
        }
    }
}

void CCombatSkeleton::StartCombatSkeleton(uint32_t numSets, const RwMatrix* world,
                                          Characters::CCharacterBehaviour* owner) {
    RWS_ASSERT(!mCreatingStructs, "Cant Start a new struct till you terminate the last!");
    mCreatingStructs = true;
    // Sets from an earlier build stay, and new ones are added behind them.
    mCapsuleSets.reserve(numSets);
    mWTMatrix = world;
    mOwner = owner;
}

bool CCombatSkeleton::CheckBuilding() const {
    RWS_ASSERT(mCreatingStructs, "You haven't started a combat skeleton!");
    // Returned besides the assertion, so that callers can leave without touching a skeleton that
    // isn't being built.
    return mCreatingStructs;
}

void CCombatSkeleton::StartWeaponCapsuleSet(uint32_t numCapsules, uint32_t weaponId) {
    if (!CheckBuilding()) return;
    // The id is used as bits, matched against the active weapons' mask: a mask of 6 picks the sets
    // 2 and 4, but not 1.
    mCapsuleSets.push_back({weaponId, {}});
    mCapsuleSets.back().capsules.reserve(numCapsules);
}

void CCombatSkeleton::AddCapsule(const RwMatrix* bone1, const RwMatrix* bone2, float radius, float additionalLength,
                                 const NVec3& offset, uint32_t boneIndex) {
    if (!CheckBuilding() || mCapsuleSets.empty()) return;
    // Until the first update, the capsule's matrix and previous position are those of the world
    // matrix, not of its bones.
    mCapsuleSets.back().capsules.push_back(
        {bone1, bone2, radius, additionalLength, *mWTMatrix, offset, mWTMatrix->pos, boneIndex, CreateBody(radius)});
}

Physics::CPhysicsRigidBody* CCombatSkeleton::CreateBody(float radius) const {
    using namespace Physics;
    constexpr float kHeight = 0.4f;
    constexpr int16_t kMeets = eCollisionFilterStatic | eCollisionFilterCharacter | eCollisionFilterCombat;
    RwMatrix place;
    // The world matrix may carry a scale, while a rigid body is placed by rotation and position
    // alone.
    RwMatrixOrthoNormalize(&place, mWTMatrix);
    CPhysicsRigidBody* body = CBulletPhysics::GetInstance()->CreateRigidBodyCapsule(place, radius, kHeight, 0, 0,
                                                                                    eCollisionFilterCombat, kMeets);
    if (!body) return nullptr;
    // Contacts are to be noticed, not to push anybody away.
    body->SetNoContactResponse(true);
    body->SetDebugName((std::string(mOwner ? mOwner->GetDebugName() : "") + ":CombatSkeleton").c_str());
    if (mOwner) mOwner->AddPhysicsObject(body, nullptr);
    body->SetActive(mEnabled);  // the holder has switched it on
    return body;
}

// Closes nothing: further capsules would still go to the last set, until another one is started.
void CCombatSkeleton::EndWeaponCapsuleSet() { CheckBuilding(); }

void CCombatSkeleton::EndCombatSkeleton() {
    CheckBuilding();
    // Lets UpdateCombatSkeleton work from now on.
    mCreatingStructs = false;
}

void CCombatSkeleton::EnableCombatSkeleton(bool enable) {
    mEnabled = enable;
    for (const S_WeaponCapsuleSet& set : mCapsuleSets) {
        // The & binds before the &&, so this asks for a shared bit. The mask is read at this
        // moment; after it changes, the bodies follow with the next call.
        const bool strikes = mEnabled && set.weapon_id & mActiveWeaponIDs;
        for (const S_CombatCapsule& capsule : set.capsules) {
            if (capsule.m_rigidBody) capsule.m_rigidBody->SetActive(strikes);
        }
    }
}

void CCombatSkeleton::UpdateCombatSkeleton() {
    if (mCreatingStructs) return;
    for (S_WeaponCapsuleSet& set : mCapsuleSets) {
        for (S_CombatCapsule& capsule : set.capsules) {
            // Taken before the matrix is replaced, so it is the place of the last update and the
            // two give the way covered since. Sets that aren't active keep an older place.
            if (set.weapon_id & mActiveWeaponIDs) capsule.previous_position = capsule.matrix.pos;
            capsule.matrix = PlaceCapsule(GetEnds(capsule), capsule.offset);
            // Bodies that are switched off are moved as well, so they are already in place when an
            // attack enables them.
            if (capsule.m_rigidBody) capsule.m_rigidBody->Respot(capsule.matrix);
        }
    }
}

S_SimpleCapsule CCombatSkeleton::GetEnds(const S_CombatCapsule& capsule) const {
    // Squared, so bones closer than 0.01 count as one point.
    constexpr float kSamePoint = 1e-4f;  // squared
    RwV3d first, second;
    RwV3dTransformPoint(&first, &capsule.l_tm1->pos, mWTMatrix);
    RwV3dTransformPoint(&second, &capsule.l_tm2->pos, mWTMatrix);
    const NVec3 bone = NVec3(second) - NVec3(first);
    // The additional length is put on at both ends: bones 2 apart with 0.5 give a way of 3. Two
    // bones at one point have no direction and would mean a division by zero, so the capsule
    // stretches along the world's z, here 1 long.
    const NVec3 beyond = bone.SquaredLength() > kSamePoint ? bone * (capsule.additional_length / bone.Length())
                                                           : NVec3(0, 0, capsule.additional_length);
    return {NVec3(first) - beyond, NVec3(second) + beyond, capsule.radius};
}

uint32_t CCombatSkeleton::GetBoneIdFromCapsule(const Physics::CPhysicsObject* body) const {
    RWS_ASSERT(body, "Cant find bone_id on NULL capsule!");
    for (const S_WeaponCapsuleSet& set : mCapsuleSets) {
        for (const S_CombatCapsule& capsule : set.capsules) {
            // Compared by address. The 0 for a body that isn't found can't be told from a bone
            // whose index is 0.
            if (body && capsule.m_rigidBody == body) return capsule.bone_id;
        }
    }
    return 0;
}

bool CCombatSkeleton::GetSimpleCapsule(uint32_t set, uint32_t capsule, S_SimpleCapsule& out) const {
    RWS_ASSERT(set < mCapsuleSets.size(), "Capsule Set index is out of range");
    if (set >= mCapsuleSets.size()) return false;
    const std::vector<S_CombatCapsule>& capsules = mCapsuleSets[set].capsules;
    RWS_ASSERT(capsule < capsules.size(), "Capsule index is out of range");
    if (capsule >= capsules.size()) return false;
    // Worked out from the bones as they are now, not as of the last update, and without the
    // capsule's offset. When the result is false, out is left as it was.
    out = GetEnds(capsules[capsule]);
    return true;
}

}  // namespace Combat
