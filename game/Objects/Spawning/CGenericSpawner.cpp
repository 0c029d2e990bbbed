/*
 * Turns each arrival of the trigger message into one request in the spawn queue, provided that the
 * inherited spawn flag is set and the class name passes its check. The callback data goes with
 * size 0, so the bare pointer is handed on and must outlive the request.
 */
#include "game/Objects/Spawning/CGenericSpawner.h"

#include "game/Objects/Spawning/SpawnUtils.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Spawning {

const RWS::ClassId CGenericSpawner::kClassId = RWS::CClassFactory::Registrar<CGenericSpawner>("CGenericSpawner");

const RWS::AttributeTable<CGenericSpawner> CGenericSpawner::kAttributes = {
    {0, RWS::TextOrNull<&CGenericSpawner::mClassName>},
    {1, &CGenericSpawner::m_SpawnTriggerEvent, &CGenericSpawner::DoSpawn},
};

CGenericSpawner::CGenericSpawner(const RWS::CAttributePacket& packet) : CBaseSpawner(packet) { LinkCacheMsgs(*this); }

void CGenericSpawner::HandleEvents(RWS::CMsg& msg) {
    CacheWithZone(msg, mClassName);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CGenericSpawner::DoSpawn() {
    if (mDoSpawn && CheckClassName(mClassName)) QueueSpawn(mClassName, mAttr, mCBfoo, mCBData, 0, nullptr);
}

}  // namespace Spawning
