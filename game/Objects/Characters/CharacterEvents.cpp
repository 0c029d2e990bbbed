#include "game/Objects/Characters/CharacterEvents.h"

#include <iterator>

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

RWS::CEventId Spawning::ItemSpawnerRef;

namespace Characters {

RWS::CEventId MsgCharacterCreated, MsgCharacterIsDead, OnHealthChanged;
RWS::CEventId GetBoneMatrixWorldEvent, GetPositionEvent, GetCharacterBehaviour, GetCCharacterBehaviourEvent;
RWS::CEventId SetSDOEvent, InflictDamageEvent, FMASetState, OnStartedJump, OnStartedDoubleJump, DestroySelf;
RWS::CEventId OnPickupItem, OnEnemyKilled, OnPlayerCharacterSelect, GetProjectileWeapon, FMARespotPlayer;
RWS::CEventId ResetScores, OnPlayerDeath, EnablePlayerControl, DisablePlayerControl, MovieStart, MovieEnd;
RWS::CEventId GetPlayer, GetPlayerCharacter, ThrowProjectile, ThrowProjectileType, RainingAttackProjectileType;

namespace {

constexpr struct {
    RWS::CEventId* id;  // null: only data knows it
    const char *name, *format;
} kCharacterEvents[] = {
    {nullptr, "AIStartCarryEvent", "AIStartCarry*"},
    {&OnPickupItem, "OnPickupItem", "PickupInfo"},
    {&GetBoneMatrixWorldEvent, "GetBoneMatrixWorldEvent", "GetBoneMatrixWorld*"},
    {&GetPositionEvent, "GetPositionEvent", "NVec3*"},
    {&ResetScores, "ResetScores", ""},
    {nullptr, "GetTypeEvent", "AI::TargetType*"},
    {&SetSDOEvent, "SetSDOEvent", ""},
    {nullptr, "AttachChildFrameEvent", "AttachChildFrame*"},
    {&InflictDamageEvent, "InflictDamageEvent", "void"},
    {&GetCCharacterBehaviourEvent, "GetCCharacterBehaviourEvent", "GetCCharacterBehaviourEvent*"},
    {nullptr, "DetachChildFrameEvent", "RwFrame*"},
    {&MsgCharacterIsDead, "MsgCharacterIsDead", "CCharacterBehaviour*"},
    {&MsgCharacterCreated, "MsgCharacterCreated", "CCharacterBehaviour*"},
    {nullptr, "StartPickupEvent", "StartPickup*"},
    {&FMASetState, "FMASetState", "RwChar*"},
    {nullptr, "GasDamageEvent", "RwChar*"},
    {nullptr, "PauseEnemies", nullptr},
    {nullptr, "GetAITargetEvent", "CAITarget*"},
    {nullptr, "EnablePlayer", ""},
    {nullptr, "DisablePlayer", ""},
    {nullptr, "SetupCustomBehaviourTree", ""},
    {nullptr, "MsgAmbientSpeech_FindCharacter", ""},
    {nullptr, "MsgAmbientSpeech_Completed", ""},
    {nullptr, "GetPickupStateName", ""},
    {nullptr, "GetPutdownStateName", ""},
    {nullptr, "CancelObjectInteraction", ""},
    {&OnPlayerDeath, "OnPlayerDeath", ""},
    {&OnPlayerCharacterSelect, "OnPlayerCharacterSelect", ""},
    {&OnEnemyKilled, "OnEnemyKilled", ""},
    {&GetCharacterBehaviour, "GetCharacterBehaviour", ""},
    {&GetProjectileWeapon, "GetProjectileWeapon", ""},
    {&OnStartedJump, "OnStartedJump", ""},
    {&OnStartedDoubleJump, "OnStartedDoubleJump", ""},
    {&OnHealthChanged, "OnHealthChanged", ""},
    {&EnablePlayerControl, "EnablePlayerControl", ""},
    {&DisablePlayerControl, "DisablePlayerControl", ""},
    {&FMARespotPlayer, "FMARespotPlayer", "RwMatrix*"},
    {&MovieStart, "MovieStart", ""},
    {&MovieEnd, "MovieEnd", ""},
    {nullptr, "CanJump", ""},
    {nullptr, "StartJumpCooldown", ""},
    {nullptr, "ScaleDurnholtSpeed", ""},
    {&DestroySelf, "Characters::DestroySelf", nullptr},
};

RWS::CEventId& CharacterEventId(size_t row) {
    static RWS::CEventId s_unnamed[std::size(kCharacterEvents)];
    return kCharacterEvents[row].id ? *kCharacterEvents[row].id : s_unnamed[row];
}

}  // namespace

void RegisterCharacterEvents(RWS::CEventHandler*) {
    for (size_t row = 0; row < std::size(kCharacterEvents); ++row) {
        const auto& event = kCharacterEvents[row];
        RWS::CEventHandler::RegisterMsg(CharacterEventId(row), event.name, event.format);
    }
}

void UnregisterCharacterEvents(RWS::CEventHandler*) {
    for (size_t row = 0; row < std::size(kCharacterEvents); ++row) {
        RWS::CEventHandler::UnRegisterMsg(CharacterEventId(row));
    }
}

CCharacterBehaviour* GetPlayerPointer() {
    sPlayerInfo info;
    RWS::SendMsg(GetPlayer, &info);
    return info.pPlayer;
}

}  // namespace Characters
