// A platform that goes ahead while somebody rides it, and back to its start when nobody has for a moment.
//
// Its data must say that it moves, and that it doesn't stop at the end of its path.
#pragma once

#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"

namespace Interaction {

class CMovingPressurePlatform : public RWS::Entity<CMovingPressurePlatform, CMovingPlatform> {
public:
    using Entity::Entity;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    // While it goes ahead it takes along everybody who touches it.
    bool OnInteract(Context* context, const Physics::SHitInfo& hit) override;
    // Who stays on it keeps it going.
    void DuringInteraction(Context* context, const Physics::SHitInfo& hit) override { OnInteract(context, hit); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CMovingPressurePlatform> kAttributes;
    void ChooseSpeed(RWS::CMsg& msg);

    bool mActivated = false;
    float mMaxSpeed = 0;
    float mReturnSpeedScalar = 1;
    float mReleaseCountdown = 0;  // seconds until it turns back
};

}  // namespace Interaction
