/*
 * Keeps a running total of the bytes that entries report, beside a fixed budget of 8 MiB.
 */
#include "platform/rw/core/RwResources.h"

static RwInt32 s_arenaUsage = 0;

void RwResourcesFreeResEntry(RwResEntryPtr& entry) { entry.reset(); }

RwUInt32 RwResourcesGetArenaSize() { return 8 << 20; }
RwUInt32 RwResourcesGetArenaUsage() { return static_cast<RwUInt32>(s_arenaUsage); }
void RwResourcesCount(RwInt32 bytes) { s_arenaUsage += bytes; }
