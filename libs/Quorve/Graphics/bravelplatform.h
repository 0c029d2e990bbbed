// The world render of the pass renderer, and what the game does to the graphics chip behind the engine's back.
#pragma once

#include "libs/Quorve/Graphics/bravelcommon.h"

struct RpWorld;
struct RwTexture;

// Draws what the current camera sees of the world, and collects its atomics, as the flags say. `data` is ignored.
RpWorld* RwBravelWorldRender(RpWorld* world, RwUInt32 flags, void* data = nullptr);
RpWorldSector* RwBravelWorldSectorRender(RpWorldSector* sector, void* data);
// Draws an atomic at once, past its callback. False when it can't be drawn.
bool RwBravelAtomicRender(RpAtomic* atomic, RwUInt32 flags);

// Only for the callback manager, which shares the hooks out. Null: none.
void RwBravelRVLSetRenderCallbacks(RwBravelRvlTransformCB transform, RwBravelRvlTevCB preTev, RwBravelRvlTevCB postTev);
void RwBravelRVLConvertMatrix(const RwMatrix* matrix, Mtx* out);  // as it is, without turning to the chip's eye space
void RwBravelSetTexture(const RwTexture* texture, RwInt32 map);   // null: nothing happens
