#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

namespace ZoneMsg {

RWS::CEventId ZoneActivate, ZoneRestart, DURNHOLT_FIRST_DEATH, ZoneSaveSpawn, ZonePreDeactivate, ZoneDeactivate,
    ZoneReset, ZonePreCache, ZoneUnCache, ZoneSpawnsDumping, ZoneLoadTransitions, ZoneTransitionBegin,
    ZoneTransitionEnd, ZoneRespotAll, ZoneRespotVector;

static constexpr RWS::NamedMsg kMsgs[] = {
    {ZoneActivate, ZoneActivateStr},
    {ZoneRestart, ZoneRestartStr},
    {DURNHOLT_FIRST_DEATH, DURNHOLT_FIRST_DEATHStr},
    {ZoneSaveSpawn, ZoneSaveSpawnStr},
    {ZonePreDeactivate, ZonePreDeactivateStr},
    {ZoneDeactivate, ZoneDeactivateStr},
    {ZoneReset, ZoneResetStr},
    {ZonePreCache, ZonePreCacheStr},
    {ZoneUnCache, ZoneUnCacheStr},
    {ZoneSpawnsDumping, ZoneSpawnsDumpingStr},
    {ZoneLoadTransitions, ZoneLoadTransitionsStr},
    {ZoneTransitionBegin, ZoneTransitionBeginStr},
    {ZoneTransitionEnd, ZoneTransitionEndStr},
    {ZoneRespotAll, ZoneRespotAllStr},
    {ZoneRespotVector, ZoneRespotVectorStr},
};

void Register() { RWS::RegisterMsgs(kMsgs); }

void UnRegister() { RWS::UnRegisterMsgs(kMsgs); }

}  // namespace ZoneMsg
