// A pad that rides on the platform that it names, as it was placed beside it. It is only a sensor: the deck carries.
#pragma once

#include "game/Objects/Generic/HashedName.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Interaction {

class CMovingPlatform;

class CTravellingPressurePad : public RWS::Entity<CTravellingPressurePad, CPressurePad> {
public:
    using Entity::Entity;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    CMovingPlatform* GetPlatform();  // null for as long as there is none of that name

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CTravellingPressurePad> kAttributes;
    void FindPlatform() { GetPlatform(); }
    void Follow();

    HashedName mPlatformName;
    RWS::WeakPtr<CMovingPlatform> mPlatform;
    RwMatrix mLocalMatrix;  // on the platform
};

}  // namespace Interaction
