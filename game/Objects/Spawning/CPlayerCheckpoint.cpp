/*
 * Answers its message by sending its own matrix as restart data to the zone; the data is a local
 * of TellZone, so a receiver who needs it later has to copy it.
 */
#include "game/Objects/Spawning/CPlayerCheckpoint.h"

#include "game/Objects/Zone/SPlayerRestartData.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Spawning {

const RWS::ClassId CPlayerCheckpoint::kClassId = RWS::CClassFactory::Registrar<CPlayerCheckpoint>("CPlayerCheckpoint");

const RWS::AttributeTable<CPlayerCheckpoint> CPlayerCheckpoint::kAttributes = {
    {0, &CPlayerCheckpoint::m_EnableEvent, &CPlayerCheckpoint::TellZone},
};

void CPlayerCheckpoint::TellZone() {
    SPlayerRestartData restart(*GetMatrix());
    RWS::SendMsg(ZoneMsg::ZoneSaveSpawn, &restart);
}

}  // namespace Spawning
