#include "game/Objects/Generic/CCharacterTeleporter.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

const RWS::ClassId CCharacterTeleporter::kClassId =
    RWS::CClassFactory::Registrar<CCharacterTeleporter>("CCharacterTeleporter");

const RWS::Attribute<CCharacterTeleporter> CCharacterTeleporter::kAttributes[] = {
    {0, &CCharacterTeleporter::mTeleporterNameMsg, &CCharacterTeleporter::Teleport},
};

void CCharacterTeleporter::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CCharacterTeleporter::PostCreate(const RWS::CAttributePacket*) {
    Characters::ExpectCharacterIn(mTeleporterNameMsg);
}

void CCharacterTeleporter::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

void CCharacterTeleporter::Teleport(RWS::CMsg& msg) {
    Characters::CCharacterBehaviour* character = Characters::GetCharacterInMsg(msg);
    if (!character) return;
    if (Characters::CAIController* mind = character->GetAIController()) mind->ForceRespotLocation(GetNVecPos());
    character->Respot(GetMatrix(), true);
}
