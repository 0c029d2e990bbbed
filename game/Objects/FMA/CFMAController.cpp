/*
 * Turns its trigger message into the state message, with the state's name as data.
 */
#include "game/Objects/FMA/CFMAController.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

const RWS::ClassId CFMAController::kClassId = RWS::CClassFactory::Registrar<CFMAController>("CFMAController");

const RWS::AttributeTable<CFMAController> CFMAController::kAttributes = {
    {0, &CFMAController::mTriggerEvent, &CFMAController::Trigger},
    {1, &CFMAController::mStateName},
};

void CFMAController::Trigger() {
    const Characters::CCharacterBehaviour* player = RWS::MainLoop::GetUpdateData()->Player;
    // A dying player holds the sequence back, but having no player at all doesn't. The cast is
    // only there because message data isn't const.
    if (!player || !player->IsDying()) RWS::SendMsg(m_setStateMsg, const_cast<char*>(mStateName));
}
