// The messages by which characters and their partners talk. What they carry is below and in CharacterMsgs.h.
//
// Those of the first group exist for the whole game, so that level data and state graphs may send them by name; a few
// more are registered with them, which no code sends or answers.
#pragma once

#include "game/Objects/Combat/DamageStruct.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "platform/rw/math/RwMatrix.h"

namespace Effects {
struct SFX_type;
}
namespace RWS {
class CEventHandler;
}

namespace Characters {

class CAttackClass;

// They carry the character.
extern RWS::CEventId MsgCharacterCreated, MsgCharacterIsDead, OnHealthChanged;
// What characters answer.
extern RWS::CEventId GetBoneMatrixWorldEvent;      // GetBoneMatrixWorld*
extern RWS::CEventId GetPositionEvent;             // GetPositionData*
extern RWS::CEventId GetCharacterBehaviour;        // CCharacterBehaviour**; to one handler
extern RWS::CEventId GetCCharacterBehaviourEvent;  // the answer is the message's own word
extern RWS::CEventId SetSDOEvent;                  // SDOData*
extern RWS::CEventId InflictDamageEvent;           // InflictDamage*
extern RWS::CEventId FMASetState;                  // the name of a state
extern RWS::CEventId OnStartedJump, OnStartedDoubleJump, DestroySelf;
// Between others.
extern RWS::CEventId OnPickupItem;             // PickupInfo*
extern RWS::CEventId OnEnemyKilled;            // EnemyKilledParams*
extern RWS::CEventId OnPlayerCharacterSelect;  // SPlayerCharacterSelectData*
extern RWS::CEventId GetProjectileWeapon;      // CProjectileWeapon**; to one handler
extern RWS::CEventId FMARespotPlayer;          // RwMatrix*
extern RWS::CEventId ResetScores, OnPlayerDeath, EnablePlayerControl, DisablePlayerControl, MovieStart, MovieEnd;

// For the play data, which lives as long as the game.
void RegisterCharacterEvents(RWS::CEventHandler*);
void UnregisterCharacterEvents(RWS::CEventHandler*);

// These exist while there is a character; the first one also with the play data.
extern RWS::CEventId GetPlayer;                    // sPlayerInfo*: by the pad that controls it
extern RWS::CEventId GetPlayerCharacter;           // sPlayerInfo*: by the player that its data names
extern RWS::CEventId ThrowProjectile;              // its own kind of shot
extern RWS::CEventId ThrowProjectileType;          // Weapons::FireEventArgs*
extern RWS::CEventId RainingAttackProjectileType;  // Weapons::RainingAttackArgs*

}  // namespace Characters

namespace Spawning {

// An item spawner's answer to a character that has offered itself: CItemSpawner*.
extern RWS::CEventId ItemSpawnerRef;

}  // namespace Spawning

// Fills `pos` with the bone's matrix in the world; the identity when there is no such bone.
struct GetBoneMatrixWorld {
    bool valid = false;
    uint32_t id = 0;
    RwMatrix pos;
};

struct GetPositionData {
    bool valid = false;
    RwMatrix pos;
};

// Characters take only `damage` and `flinchType` from it.
struct InflictDamage {
    Effects::SFX_type* hitEffect = nullptr;
    Characters::CAttackClass* attackClass = nullptr;
    float remainingHealth = 0;
    float damage = 0;
    Characters::eFlinchType flinchType = Characters::eFlinch_None;
    bool isMagicDamage = false;
};

// Sets a variable of a character's state graph.
struct SDOData {
    float value = 0;
    const char* name = nullptr;
};
