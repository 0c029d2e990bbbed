// One step of a change of zones, waiting in the zone manager's queue.
#pragma once

#include "game/misc/OptionalText.h"

struct CZoneCmd {
    enum ZoneCmd {
        ZoneCmd_LoadAssets,  // name and filter: two streams that stay
        ZoneCmd_LoadTxd,
        ZoneCmd_LoadZone,
        ZoneCmd_LoadStream,
        ZoneCmd_DumpSpawns,
        ZoneCmd_Dump,
        ZoneCmd_Activate,
        ZoneCmd_StopSyncFX,
        ZoneCmd_Purge,
        ZoneCmd_FadeOut,
        ZoneCmd_FadeIn,
        ZoneCmd_Quit,
        ZoneCmd_FMV,
        ZoneCmd_LoadTransitions,
        ZoneCmd_WaitForAudioEnd,
        ZoneCmd_DestroyPlayers,
        ZoneCmd_Count
    };

    // Only one of equal commands waits. No name equals every name.
    bool Equals(ZoneCmd cmd, const OptionalText& name) const {
        return mCmd == cmd && (!mName || !name || *mName == *name);
    }

    ZoneCmd mCmd;
    OptionalText mName{}, mFilter{};  // the zone or file
    int mParam[2] = {};
};
