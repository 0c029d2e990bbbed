/*
 * Leads from a physics holder to the character behind it, by way of its collision context for
 * interaction, and lets a filter judge that character by type.
 */
#include "game/Objects/InteractiveObjects/CCharacterInteractionContext.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Interaction {

CCharacterInteractionContext* GetInteractionContext(Physics::CPhysicsObjectsHolder* holder) {
    // The cast checks nothing: whatever is filed under eCollisionContext_Interaction must be a
    // CCharacterInteractionContext.
    return static_cast<CCharacterInteractionContext*>(
        holder ? holder->GetCollisionContext(Combat::eCollisionContext_Interaction) : nullptr);
}

bool PassesCollisionFilter(const Characters::CCharacterFilter& filter, Physics::CPhysicsObjectsHolder* other) {
    const CCharacterInteractionContext* context = GetInteractionContext(other);
    // Without a context the filter isn't asked at all, and the answer is yes.
    return !context || filter.PassesFilter(context->GetCharacter()->GetCharacterType(),
                                           Characters::E_CharacterFilterContextCollision);
}

}  // namespace Interaction
