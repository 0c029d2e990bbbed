// A model that goes to whatever the cursor selects, and from zone to zone. It is never shown.
#pragma once

#include "game/Objects/Clumps/CClumpWithCollision.h"

class CPlayerMarker : public RWS::Entity<CPlayerMarker, ClumpBehaviour::CClumpWithCollision> {
public:
    using Entity::Entity;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    void ShowMarker(bool) { SetIsVisible(false); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPlayerMarker> kAttributes;

    void OnSelect(RWS::CMsg& msg);
    void OnIsVisible(RWS::CMsg& msg);
    void OnZoneActivate();
    void OnZoneDeactivate() { RemoveFromZone(GetZone()); }
};
