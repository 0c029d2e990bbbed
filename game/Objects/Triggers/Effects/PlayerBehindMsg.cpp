#include "game/Objects/Triggers/Effects/PlayerBehindMsg.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/QuorveFrameWork/Messages/Payload.h"

namespace Triggers {

bool FindPlayerBehindMsg(const RWS::CMsg& msg, const Characters::CPlayerController*& player) {
    player = nullptr;
    const auto* character = RWS::GetPayload<const Characters::CCharacterBehaviour>(msg, Characters::kCharacterFormat);
    if (!character) return true;
    if (!character->IsPlayer()) {
        const Characters::CAIController* mind = character->GetAIController();
        character = mind ? mind->GetAttacker() : nullptr;
    }
    if (character && character->IsPlayer()) player = character->GetPlayerController();
    return player != nullptr;
}

}  // namespace Triggers
