// One drawable thing: a geometry at a frame, usually part of a clump.
//
// RpAtomicRender calls its render callback; the default one draws it. `BrFlags`, `renderFrame`, `alpha` and
// `overrideAlpha` belong to the pass renderer and the effects above the engine.
#pragma once

#include <vector>

#include "platform/rw/core/RwObject.h"
#include "platform/rw/core/RwPlugin.h"
#include "platform/rw/core/RwResources.h"

struct RpClump;
struct RpGeometry;
struct RpWorld;
struct RpWorldSector;
struct RxPipeline;
struct RpAtomic;
RW_PLUGIN_FUNCTIONS(RpAtomic)

using RpAtomicCallBack = RpAtomic* (*)(RpAtomic* atomic, void* data);
using RpAtomicCallBackRender = RpAtomic* (*)(RpAtomic* atomic);

enum RpAtomicFlag : RwUInt8 { rpATOMICCOLLISIONTEST = 0x01, rpATOMICRENDER = 0x04 };

RpAtomic* RpAtomicDefaultRenderCallBack(RpAtomic* atomic);

struct RpAtomic : RwObjectHasFrame {
    RpAtomic() : RwObjectHasFrame{{rpATOMIC, rpATOMICCOLLISIONTEST | rpATOMICRENDER}} {}
    ~RpAtomic() { RwObjectSetFrame(this, nullptr); }  // last: plug-ins find it on its frame while they end

    RpGeometry* geometry = nullptr;  // may be null; set by RpAtomicSetGeometry only
    RpAtomic *previousOfGeometry = nullptr, *nextOfGeometry = nullptr;
    RpClump* clump = nullptr;
    RpWorld* world = nullptr;
    RwSphere boundingSphere;       // in the frame's space
    RwSphere worldBoundingSphere;  // valid after RpAtomicGetWorldBoundingSphere
    RpAtomicCallBackRender renderCallBack = RpAtomicDefaultRenderCallBack;
    RxPipeline* pipeline = nullptr;  // null: the default
    RwResEntryPtr instance;          // the drawing side's: its shape when that isn't the geometry's

    std::vector<RpWorldSector*> sectors;  // that it belongs to; the world keeps them up to date

    RwUInt16 BrFlags = 0x0101;  // pass mask, light channels
    RwUInt16 renderFrame = 0;   // when it was last visited
    RwUInt8 alpha = 255;
    RwInt32 overrideAlpha = 0;
};

RpAtomic* RpAtomicCreate();
void RpAtomicDestroy(RpAtomic* atomic);  // leaves its clump, world and frame
// Shares the geometry; has no frame, clump or world yet, and starts in pass 0 and light channel 0.
RpAtomic* RpAtomicClone(const RpAtomic* atomic);

RpAtomic* RpAtomicRender(RpAtomic* atomic);
RpAtomicCallBackRender RpAtomicGetRenderCallBack(const RpAtomic* atomic);
void RpAtomicSetRenderCallBack(RpAtomic* atomic, RpAtomicCallBackRender callback);  // null: the default

RwFrame* RpAtomicGetFrame(const RpAtomic* atomic);
void RpAtomicSetFrame(RpAtomic* atomic, RwFrame* frame);
RpGeometry* RpAtomicGetGeometry(const RpAtomic* atomic);
void RpAtomicSetGeometry(RpAtomic* atomic, RpGeometry* geometry);  // takes over its bounding sphere
RpClump* RpAtomicGetClump(const RpAtomic* atomic);
RpWorld* RpAtomicGetWorld(const RpAtomic* atomic);
RwUInt32 RpAtomicGetFlags(const RpAtomic* atomic);
void RpAtomicSetFlags(RpAtomic* atomic, RwUInt32 flags);

RwSphere* RpAtomicGetBoundingSphere(RpAtomic* atomic);             // writable in place
const RwSphere* RpAtomicGetWorldBoundingSphere(RpAtomic* atomic);  // null without a frame

void RpAtomicSetAlpha(RpAtomic* atomic, RwUInt8 alpha);  // and switches the override on
bool RpAtomicOverridesAlpha(const RpAtomic* atomic);
RwUInt8 RpAtomicOverrideAlpha(const RpAtomic* atomic, RwUInt8 alpha);  // its own, or the given one without override
