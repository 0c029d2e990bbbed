#include "game/Objects/Generic/CCharacterTeleporter.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

const RWS::ClassId CCharacterTeleporter::kClassId =
    RWS::CClassFactory::Registrar<CCharacterTeleporter>("CCharacterTeleporter");

const RWS::AttributeTable<CCharacterTeleporter> CCharacterTeleporter::kAttributes = {
    {0, &CCharacterTeleporter::mTeleporterNameMsg, &CCharacterTeleporter::Teleport},
};

void CCharacterTeleporter::PostCreate(const RWS::CAttributePacket*) {
    Characters::ExpectCharacterIn(mTeleporterNameMsg);
}

void CCharacterTeleporter::Teleport(RWS::CMsg& msg) {
    Characters::CCharacterBehaviour* character = Characters::GetCharacterInMsg(msg);
    if (!character) return;
    if (Characters::CAIController* mind = character->GetAIController()) mind->ForceRespotLocation(GetNVecPos());
    if (character->IsTeleporting()) {
        character->DoTeleport(*GetMatrix(), false);  // or the view would wait for him where he doesn't arrive any more
    } else {
        character->Respot(GetMatrix(), true);
    }
}
