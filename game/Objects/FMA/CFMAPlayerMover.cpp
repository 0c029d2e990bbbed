/*
 * Answers its trigger by sending out its own matrix.
 */
#include "game/Objects/FMA/CFMAPlayerMover.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"

const RWS::ClassId CFMAPlayerMover::kClassId = RWS::CClassFactory::Registrar<CFMAPlayerMover>("CFMAPlayerMover");

const RWS::AttributeTable<CFMAPlayerMover> CFMAPlayerMover::kAttributes = {
    {0, &CFMAPlayerMover::mTriggerEvent, &CFMAPlayerMover::Trigger},
};

void CFMAPlayerMover::Trigger() {
    // This lives on the stack, so a receiver mustn't keep the pointer after Trigger returns.
    FMARespotData respot{GetMatrix()};
    RWS::SendMsg(m_respotMsg, &respot);
}
