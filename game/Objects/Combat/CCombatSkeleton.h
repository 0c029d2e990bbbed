// The capsules that follow a character's bones and strike for it.
//
// Each has a body in the combat group that belongs to the character; whoever it touches asks the character's combat
// context for the blow. A body is 0.4 high however long its bone is, and lies across it. The matrices of the bones and
// of the owner are borrowed: the skeleton goes first.
//
// It is built by Start, then for each set Start, AddCapsule..., End, then End.
#pragma once

#include <cstdint>
#include <vector>

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

namespace Characters {
class CCharacterBehaviour;
}
namespace Physics {
class CPhysicsObject;
class CPhysicsRigidBody;
}  // namespace Physics

namespace Combat {

struct S_SimpleCapsule {
    NVec3 p1, p2;  // in the world
    float radius = 0;
};

class CCombatSkeleton {
public:
    CCombatSkeleton() = default;
    CCombatSkeleton(const CCombatSkeleton&) = delete;
    ~CCombatSkeleton();

    void StartCombatSkeleton(uint32_t numSets, const RwMatrix* world, Characters::CCharacterBehaviour* owner);
    void StartWeaponCapsuleSet(uint32_t numCapsules, uint32_t weaponId);
    void AddCapsule(const RwMatrix* bone1, const RwMatrix* bone2, float radius, float additionalLength,
                    const NVec3& offset, uint32_t boneIndex);
    void EndWeaponCapsuleSet();
    void EndCombatSkeleton();

    void SetActiveWeapon(uint32_t mask) { mActiveWeaponIDs = mask; }  // counts from the next EnableCombatSkeleton on
    void EnableCombatSkeleton(bool enable);
    void UpdateCombatSkeleton();

    Characters::CCharacterBehaviour* GetOwner() const { return mOwner; }
    uint32_t GetBoneIdFromCapsule(const Physics::CPhysicsObject* body) const;  // of its first end; 0 for a stranger
    bool GetSimpleCapsule(uint32_t set, uint32_t capsule, S_SimpleCapsule& out) const;  // without its offset

private:
    struct S_CombatCapsule {
        const RwMatrix *l_tm1, *l_tm2;  // in the owner's space
        float radius, additional_length;
        RwMatrix matrix;
        NVec3 offset, previous_position;
        uint32_t bone_id;
        Physics::CPhysicsRigidBody* m_rigidBody;  // null when the world had no room
    };
    struct S_WeaponCapsuleSet {
        uint32_t weapon_id;
        std::vector<S_CombatCapsule> capsules;
    };

    bool CheckBuilding() const;
    Physics::CPhysicsRigidBody* CreateBody(float radius) const;
    S_SimpleCapsule GetEnds(const S_CombatCapsule& capsule) const;

    Characters::CCharacterBehaviour* mOwner = nullptr;
    const RwMatrix* mWTMatrix = nullptr;
    std::vector<S_WeaponCapsuleSet> mCapsuleSets;
    uint32_t mActiveWeaponIDs = 0;
    bool mEnabled = false, mCreatingStructs = false;
};

}  // namespace Combat
