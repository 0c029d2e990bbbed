// A model: a tree of frames with atomics, lights and cameras on it.
//
// What is put into a clump enters the clump's world, and leaves it when it is taken out. The atomics keep their order,
// which levels of detail and visibility masks rely on.
#pragma once

#include <vector>

#include "platform/rw/world/RpAtomic.h"

struct RpClump;
struct RpLight;
struct RwCamera;
struct RwStream;
RW_PLUGIN_FUNCTIONS(RpClump)

inline constexpr RwUInt32 kRpClumpChunk = 0xF02;

struct RpClump : RwObjectHasFrame {
    RpClump() : RwObjectHasFrame{{rpCLUMP}} {}

    std::vector<RpAtomic*> atomics;
    std::vector<RpLight*> lights;
    std::vector<RwCamera*> cameras;
    RpWorld* world = nullptr;
};

RpClump* RpClumpCreate();
// Destroys what is in it, and its frames unless another clump hangs on the same root.
void RpClumpDestroy(RpClump* clump);
// Copies the frames and what hangs on them; geometries and materials are shared.
RpClump* RpClumpClone(const RpClump* clump);

RwFrame* RpClumpGetFrame(const RpClump* clump);
void RpClumpSetFrame(RpClump* clump, RwFrame* frame);  // the one it had remains, for the caller to destroy
RpWorld* RpClumpGetWorld(const RpClump* clump);

void RpClumpAddAtomic(RpClump* clump, RpAtomic* atomic);  // at the end
void RpClumpRemoveAtomic(RpClump* clump, RpAtomic* atomic);
RwInt32 RpClumpGetNumAtomics(const RpClump* clump);
void RpClumpAddLight(RpClump* clump, RpLight* light);
void RpClumpRemoveLight(RpClump* clump, RpLight* light);
void RpClumpAddCamera(RpClump* clump, RwCamera* camera);
void RpClumpRemoveCamera(RpClump* clump, RwCamera* camera);

// A callback that returns null ends the walk. It may destroy what it was called for.
RpClump* RpClumpForAllAtomics(RpClump* clump, RpAtomicCallBack callback, void* data);

RpClump* RpClumpRender(RpClump* clump);  // the atomics that have the render flag, through their callbacks

// Both begin behind the chunk's header. Null when the chunk is damaged or a plug-in refuses it.
RpClump* RpClumpStreamRead(RwStream* stream);
bool RpClumpStreamWrite(const RpClump* clump, RwStream* stream);  // writes the header too
