#include "game/Objects/Characters/CharacterMsgs.h"

#include "game/ProgressTracking/CSessionData.h"

namespace Characters {

CCharacterBehaviour* GetPlayerPointer() {
    const auto* session = Session::CSessionData::GetInstance();
    return session ? session->GetPlayerCharacter(0) : nullptr;
}

}  // namespace Characters
