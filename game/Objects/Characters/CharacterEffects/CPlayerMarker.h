// A model that goes to whatever the cursor selects, and from zone to zone. It is never shown.
#pragma once

#include "game/Objects/Clumps/CClumpWithCollision.h"

class CPlayerMarker : public ClumpBehaviour::CClumpWithCollision {
public:
    explicit CPlayerMarker(const RWS::CAttributePacket& packet);
    ~CPlayerMarker() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void ShowMarker(bool) { SetIsVisible(false); }

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CPlayerMarker> kAttributes[];

    void OnSelect(RWS::CMsg& msg);
    void OnIsVisible(RWS::CMsg& msg);
    void OnZoneActivate();
    void OnZoneDeactivate() { RemoveFromZone(GetZone()); }
};
