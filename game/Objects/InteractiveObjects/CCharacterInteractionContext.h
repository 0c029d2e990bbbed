// As what a character takes part in interactions. Every character has exactly one.
#pragma once

#include "game/Objects/Combat/CCollisionContext.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace Interaction {

class CCharacterInteractionContext : public Combat::CCollisionContext {
public:
    void SetParent(Characters::CCharacterBehaviour* character) { m_parentChar = character; }
    Characters::CCharacterBehaviour* GetCharacter() const { return m_parentChar; }

private:
    Characters::CCharacterBehaviour* m_parentChar = nullptr;
};

}  // namespace Interaction
