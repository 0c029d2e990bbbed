// As what a character takes part in interactions. Every character has exactly one.
#pragma once

#include "game/Objects/Combat/CCollisionContext.h"

namespace Characters {
class CCharacterBehaviour;
class CCharacterFilter;
}  // namespace Characters
namespace Physics {
class CPhysicsObjectsHolder;
}

namespace Interaction {

class CCharacterInteractionContext : public Combat::CCollisionContext {
public:
    void SetParent(Characters::CCharacterBehaviour* character) { m_parentChar = character; }
    Characters::CCharacterBehaviour* GetCharacter() const { return m_parentChar; }

private:
    Characters::CCharacterBehaviour* m_parentChar = nullptr;
};

// Null for a holder that is null or no character.
CCharacterInteractionContext* GetInteractionContext(Physics::CPhysicsObjectsHolder* holder);
// All things collide with the filter's owner, and the characters that it lets in.
bool PassesCollisionFilter(const Characters::CCharacterFilter& filter, Physics::CPhysicsObjectsHolder* other);

}  // namespace Interaction
