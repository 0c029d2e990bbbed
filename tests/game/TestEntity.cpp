#include "tests/game/TestEntity.h"

#include "game/QuorveFrameWork/Entities/AttributeTable.h"

const RWS::ClassId CTestEntity::kClassId = RWS::CClassFactory::Registrar<CTestEntity>("CTestEntity");

const RWS::AttributeTable<CTestEntity> CTestEntity::kAttributes = {
    {0, &CTestEntity::m_number},
    {1, &CTestEntity::m_text},
};

void CTestEntity::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    log += std::string(" +") + GetDebugName();
}

void CTestEntity::PostCreate(const RWS::CAttributePacket*) {
    log += std::string(" !") + GetDebugName();
    m_placeAtPostCreate = *GetPosition();
}
