// The cylinder below a falling character in which he can still land. It notices when fixed ground is in it.
//
// Its maker owns it and lets it follow the character, whom it mustn't outlive. The game makes none.
#pragma once

#include "game/Objects/Physics/CCollisionObject.h"

namespace Characters {
class CCharacterBehaviour;
}

class FallBox : public Physics::CCollisionObject {
public:
    FallBox(Characters::CCharacterBehaviour* owner, float fallingSpeed);
    void OnHit(const Physics::SHitInfo&) override { m_bHasHit = true; }
    const RwMatrix* GetCollisionObjectMatrix() const override { return &mTransform; }
    bool HasHitCB() const { return true; }

    void Update(float /*seconds*/);
    bool HasHit() const { return m_bHasHit; }  // ever
    void Render() const;                       // for developers

private:
    static constexpr float mHeight = 40;
    void Measure();

    Characters::CCharacterBehaviour* m_pOwner;
    float mPreviousFallingVelocity;
    RwMatrix mTransform;  // its centre
    RwV3d mDimensions;    // radius, half its height, radius
    bool m_bHasHit = false;
};
