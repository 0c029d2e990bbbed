#include "game/Objects/Generic/CToTeleport.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

const RWS::ClassId CToTeleport::kClassId = RWS::CClassFactory::Registrar<CToTeleport>("CToTeleport");

// 2 asks for the camera to jump along, which it does when the hero has arrived.
const RWS::AttributeTable<CToTeleport> CToTeleport::kAttributes = {
    {0, &CToTeleport::mTriggerMsg, &CToTeleport::Teleport},
    {1, &CToTeleport::mPlayerNum},
};

void CToTeleport::Teleport() {
    Characters::sPlayerInfo player{nullptr, mPlayerNum};
    RWS::SendMsg(Characters::GetPlayerCharacter, &player);
    if (!player.pPlayer) return;
    if (Characters::CAIController* mind = player.pPlayer->GetAIController()) mind->ForceRespotLocation(GetNVecPos());
    player.pPlayer->DoTeleport(*GetMatrix(), false);
}
