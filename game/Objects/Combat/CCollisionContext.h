// What a contact in the physics world may ask a holder for, by kind.
#pragma once

namespace Combat {

enum ECollisionContextKind : unsigned {
    eCollisionContext_Combat,       // a character that attacks
    eCollisionContext_Interaction,  // a character that touches things
    eCollisionContext_DamageArea,
};

class CCollisionContext {
protected:
    ~CCollisionContext() = default;
};

}  // namespace Combat
