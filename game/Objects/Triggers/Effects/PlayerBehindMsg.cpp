#include "game/Objects/Triggers/Effects/PlayerBehindMsg.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"

namespace Triggers {

bool FindPlayerBehindMsg(const RWS::CMsg& msg, const Characters::CPlayerController*& player) {
    player = nullptr;
    if (!msg.pData || !RWS::MsgHasFormat(msg, Characters::kCharacterFormat)) return true;
    const Characters::CCharacterBehaviour* character = Characters::GetCharacterInMsg(msg);
    if (!character->IsPlayer()) {
        const Characters::CAIController* mind = character->GetAIController();
        character = mind ? mind->GetAttacker() : nullptr;
    }
    if (character && character->IsPlayer()) player = character->GetPlayerController();
    return player != nullptr;
}

}  // namespace Triggers
