// Delta morphs: a geometry has targets, each a change of some of its vertices; an atomic has a weight for each of them.
//
// The weights are applied when the atomic is drawn, before its skin, to a copy: the geometry stays as it is, and clones
// share it. An animation belongs to whoever read it, and is taken off its atomics before they are given time again.
#pragma once

#include <string>
#include <vector>

#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpMesh.h"

struct RwStream;

inline constexpr RwUInt32 kRpDMorphAnimationChunk = 0xF09;

bool RpDMorphPluginAttach();

struct RpDMorphTarget {
    // A byte of the code with this bit stands for so many vertices that change, one without it for some that don't.
    static constexpr RwUInt8 kChanged = 0x80, kLongestRun = 0x7F;

    RwInt32 GetLockFlags() const;  // of the arrays that it changes

    std::string name;
    std::vector<RwUInt8> rle;
    // Each is empty, or has an entry for every vertex that changes.
    std::vector<RwV3d> vertices, normals;
    std::vector<RwRGBA> preLightColors;  // added to each channel, which wraps
    std::vector<RwTexCoords> texCoords;  // of the first set
};

// What leads from the places and normals of one mesh to those of another one with as many.
RpDMorphTarget RpDMorphTargetCreate(const char* name, const RpMesh& from, const RpMesh& to);
// Takes a mesh that has the target with one weight to where it has it with another.
void RpDMorphTargetApply(const RpDMorphTarget& target, RpMesh& mesh, RwReal lastWeight, RwReal weight);

struct rpDMorphGeometryData {
    std::vector<RpDMorphTarget> dMorphTargets;
    std::vector<RwReal> currValues;  // the weights that the geometry's own arrays have; 0 unless somebody applies some
};

rpDMorphGeometryData* RpDMorphGeometryGetData(RpGeometry* geometry);  // null without targets
RwInt32 RpDMorphGeometryGetNumDMorphTargets(const RpGeometry* geometry);
bool RpDMorphGeometryAddDMorphTarget(RpGeometry* geometry, RpDMorphTarget target);  // false: it doesn't fit the mesh

struct RpDMorphAnimation {
    struct Key {
        RwReal time, weight;
    };
    RwReal duration = 0;
    std::vector<std::vector<Key>> targets;  // each in the order of time; a straight line leads from key to key
};

// Reading begins behind the chunk's header; null when it is damaged.
RpDMorphAnimation* RpDMorphAnimationStreamRead(RwStream* stream);
bool RpDMorphAnimationStreamWrite(const RpDMorphAnimation* animation, RwStream* stream);  // writes the header too
void RpDMorphAnimationDestroy(RpDMorphAnimation* animation);

// A clone begins without any of this.
struct rpDMorphAtomicData {
    std::vector<RwReal> values;
    const RpDMorphAnimation* animation = nullptr;
    RwReal time = 0;
    RpAtomicCallBack loopCallBack = nullptr;
    void* loopCallBackData = nullptr;
    // What it had when it was initialised; while this is null, it is drawn without its weights. The callback itself is
    // never exchanged: fades do that too, and not in turn.
    RpAtomicCallBackRender defRenderCallBack = nullptr;
};

rpDMorphAtomicData* RpDMorphAtomicGetData(RpAtomic* atomic);  // null when the plug-in isn't attached
void RpDMorphAtomicInitialize(RpAtomic* atomic);              // from now on it is drawn with its weights
RwReal* RpDMorphAtomicGetDMorphValues(RpAtomic* atomic);      // one for each target; null without any
// At its beginning; null takes it away and leaves the weights.
void RpDMorphAtomicSetAnimation(RpAtomic* atomic, const RpDMorphAnimation* animation);
// Called when the time passes the end, before the weights of the wrapped time are taken.
void RpDMorphAtomicSetAnimLoopCallBack(RpAtomic* atomic, RpAtomicCallBack callback, void* data);
void RpDMorphAtomicAddTime(RpAtomic* atomic, RwReal seconds);
