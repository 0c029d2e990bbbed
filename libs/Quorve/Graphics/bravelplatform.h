// The world render of the pass renderer, and what the game does to the graphics chip behind the engine's back.
#pragma once

#include "libs/Quorve/Graphics/bravelcommon.h"

struct RpWorld;
struct RwTexture;

// Draws what the current camera sees of the world, and collects its atomics, as the flags say. `data` is ignored.
RpWorld* RwBravelWorldRender(RpWorld* world, RwUInt32 flags, void* data = nullptr);
RpWorldSector* RwBravelWorldSectorRender(RpWorldSector* sector, void* data);
// Shows the graphics driver all sectors and the atomics of these passes, with the present state: what it prepares at
// the first use of a texture, a mesh or a program would be felt when the player turns round. No pixel changes, no
// atomic's callback is called, and the pass lists stay as they are.
void RwBravelWorldPrepare(RpWorld* world, RwUInt32 passMask, RwUInt32 flags);
// Draws an atomic at once, past its callback. False when it can't be drawn.
bool RwBravelAtomicRender(RpAtomic* atomic, RwUInt32 flags);

// Only for the callback manager, which shares the hooks out. Null: none.
void RwBravelRVLSetRenderCallbacks(RwBravelRvlTransformCB transform, RwBravelRvlTevCB preTev, RwBravelRvlTevCB postTev);
void RwBravelRVLConvertMatrix(const RwMatrix* matrix, Mtx* out);  // as it is, without turning to the chip's eye space
void RwBravelSetTexture(const RwTexture* texture, RwInt32 map);   // null: nothing happens

// The two surfaces that the picture is shown from, in turn: 640 x 480 pixels of 2 bytes (brightness and, by turns, one
// of two colour differences). Null for any other index, and for all but in game_debug.
void* RwBravelRVLGetXFB(RwInt32 index);

// Who hands pictures to a developer's computer: asked before each show with the surface that comes next and room to
// work in. The surfaces are filled only while somebody is connected. Only game_debug calls it.
struct RwBravelScreenshots {
    void (*service)(void* frameBuffer, void* workingBuffer, RwUInt32 workingBufferSize);
    bool (*isConnected)();
};
void RwBravelRVLSetScreenshots(const RwBravelScreenshots& screenshots);
