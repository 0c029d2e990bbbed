#include "game/Objects/Zone/CZone.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/CClassFactory.h"

static const RWS::ClassId s_classId = RWS::CClassFactory::Registrar<CZone>("CZone");

CZone::CZone(const RWS::CAttributePacket& packet) : mWorld(FindResource<RpWorld>(packet, "rwID_WORLD")) {
    if (CZoneManager* zones = CZoneManager::GetInstance()) zones->SetActiveZone(this);
}

CZone::~CZone() {
    CZoneManager* zones = CZoneManager::GetInstance();
    if (zones && zones->GetActiveZone() == this) zones->SetActiveZone(nullptr);
}
