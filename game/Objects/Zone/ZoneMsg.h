// What zones tell the rest of the game, and what the rest tells them.
//
// During a change come, in this order: ZoneSpawnsDumping, ZoneDeactivate and ZoneUnCache of the old zone, then
// ZonePreCache and ZoneActivate of the new one; all of them carry the zone. The ids live as long as the zone manager:
// without it, sending one reaches nobody. Level data may send and hear any of them by name.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace ZoneMsg {

inline constexpr char ZoneActivateStr[] = "ZoneActivate";
inline constexpr char ZoneRestartStr[] = "ZoneRestart";                    // SPlayerRestartData*
inline constexpr char DURNHOLT_FIRST_DEATHStr[] = "DURNHOLT_FIRST_DEATH";  // the same, the first time ever
inline constexpr char ZoneSaveSpawnStr[] = "ZoneSaveSpawn";                // the same, from a checkpoint to the zones
inline constexpr char ZonePreDeactivateStr[] = "ZonePreDeactivate";        // from level data alone, like ZoneReset
inline constexpr char ZoneDeactivateStr[] = "ZoneDeactivate";
inline constexpr char ZoneResetStr[] = "ZoneReset";
inline constexpr char ZonePreCacheStr[] = "ZonePreCache";
inline constexpr char ZoneUnCacheStr[] = "ZoneUnCache";
inline constexpr char ZoneSpawnsDumpingStr[] = "ZoneSpawnsDumping";
inline constexpr char ZoneLoadTransitionsStr[] = "ZoneLoadTransitions";
inline constexpr char ZoneTransitionBeginStr[] = "ZoneTransitionBegin";  // the screen begins to fade out
inline constexpr char ZoneTransitionEndStr[] = "ZoneTransitionEnd";
inline constexpr char ZoneRespotAllStr[] = "ZoneRespotAll";
inline constexpr char ZoneRespotVectorStr[] = "ZoneRespotVector";  // RwV3d*: by how much everything is moved

extern RWS::CEventId ZoneActivate, ZoneRestart, DURNHOLT_FIRST_DEATH, ZoneSaveSpawn, ZonePreDeactivate, ZoneDeactivate,
    ZoneReset, ZonePreCache, ZoneUnCache, ZoneSpawnsDumping, ZoneLoadTransitions, ZoneTransitionBegin,
    ZoneTransitionEnd, ZoneRespotAll, ZoneRespotVector;

// For the zone manager.
void Register();
void UnRegister();

}  // namespace ZoneMsg
