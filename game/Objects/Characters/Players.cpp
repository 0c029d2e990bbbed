/*
 * Finds the players by sending GetPlayer with a number and acts on whoever answers. No list is
 * kept here, so each call asks afresh.
 */
#include "game/Objects/Characters/Players.h"

#include "game/AI/Manager.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"

namespace Characters {

RWS::CEventId PlayerDropIn, PlayerDropOut, OnPlayerDropIn, OnPlayerDropOut;

static constexpr uint32_t kLastPlayerNumber = 5;

static CCharacterBehaviour* AskForPlayer(uint32_t number) {
    // The pointer starts as null, so a number that nobody answers for comes back as no player.
    sPlayerInfo query{nullptr, number};
    RWS::SendMsg(GetPlayer, &query);
    return query.pPlayer;
}

// The word is a pad, and pads count from 0, unlike the player numbers, which start at 1.
void DropPlayer2() { RWS::SendMsg(PlayerDropOut, RWS::MsgWordFromInt(1)); }

Camera::CBaseCamera* GetSelectedCamera() {
    const Camera::CCameraDirector* director = Camera::CCameraDirector::Instance();
    return director ? director->GetSelectedCamera() : nullptr;
}

void ForEveryPlayer(bool (*callback)(CPlayerController*, void*), void* data) {
    for (uint32_t number = 1; number <= kLastPlayerNumber; ++number) {
        const CCharacterBehaviour* hero = AskForPlayer(number);
        // A number without a hero or a controller is passed over; it does not end the walk.
        if (hero && hero->GetPlayerController() && !callback(hero->GetPlayerController(), data)) return;
    }
}

CBaseBehaviour* GetFirstPlayer() {
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    return frame ? frame->Player : nullptr;
}

void TeleportPlayers(const NVec3& position, const NVec3& direction) {
    for (uint32_t number = 1; number < kLastPlayerNumber; ++number) {
        if (CCharacterBehaviour* hero = AskForPlayer(number)) hero->Teleport(position, direction);
    }
    // Reaches the player characters that an AI controller drives. One that was already moved above
    // just gets the same place again.
    for (const CAIController* controller : AI::Manager::Instance()->GetAIControllers()) {
        if (controller->IsPlayer() && controller->GetOwner()) controller->GetOwner()->Teleport(position, direction);
    }
}

}  // namespace Characters
