#include "platform/rw/core/RwResources.h"

static RwUInt32 s_arenaSize = 8 << 20;
static RwInt32 s_arenaUsage = 0;

void RwResourcesFreeResEntry(RwResEntryPtr& entry) { entry.reset(); }

void RwResourcesSetArenaSize(RwUInt32 bytes) { s_arenaSize = bytes; }
RwUInt32 RwResourcesGetArenaSize() { return s_arenaSize; }
RwUInt32 RwResourcesGetArenaUsage() { return static_cast<RwUInt32>(s_arenaUsage); }
void RwResourcesCount(RwInt32 bytes) { s_arenaUsage += bytes; }
