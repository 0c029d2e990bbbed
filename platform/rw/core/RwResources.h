// What the drawing side keeps for an object: a geometry's vertices on the graphics card, a raster's texture.
//
// The object owns its entry. Freeing the entry is always allowed: it is made anew at the next draw.
#pragma once

#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwTypes.h"

struct RwResEntry {
    virtual ~RwResEntry() = default;
};
using RwResEntryPtr = OwnedPtr<RwResEntry>;

void RwResourcesFreeResEntry(RwResEntryPtr& entry);

// The figures that reports show. Entries live on the heap, so the arena is a budget and nothing is ever thrown out.
RwUInt32 RwResourcesGetArenaSize();
RwUInt32 RwResourcesGetArenaUsage();
void RwResourcesCount(RwInt32 bytes);  // entries tell their size when they are made and, negative, when they go
