/*
 * Keeps morph targets in a record on each geometry and weights in a record on each atomic. Targets
 * come from the stream or are made out of two meshes, and are checked against the geometry's mesh
 * before they are kept, so applying them needs no range checks. An animation is sampled at the
 * atomic's time, and its results land in the same weights that a caller can also set by hand. Both
 * records exist only once the plug-in is attached; until then the lookups yield null or zero.
 */
#include "platform/rw/anim/RpDMorph.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

constexpr RwUInt32 kDMorphTargetsChunk = 0xF14;

// Negative until the plug-in is attached; the functions below test this before they touch a
// record.
RwInt32 s_targetsOffset = -1, s_weightsOffset = -1;

struct AtomicWeights : rpDMorphAtomicData {
    AtomicWeights() = default;
    AtomicWeights(const AtomicWeights&) = delete;
    // Assigning copies nothing on purpose: the pointers and weights of one atomic must not pass to
    // its clone, which keeps its defaults.
    AtomicWeights& operator=(const AtomicWeights&) { return *this; }
};

// Calls visit(vertex, entry) for each vertex that changes.
template <class Visit>
void ForAllChanged(const RpDMorphTarget& target, Visit visit) {
    // `vertex` counts all vertices, `entry` only those that change, as the delta arrays have no
    // gaps. The code {0x03, 0x82} skips vertices 0 to 2 and then visits (3, 0) and (4, 1).
    size_t vertex = 0, entry = 0;
    for (const RwUInt8 code : target.rle) {
        const size_t end = vertex + (code & RpDMorphTarget::kLongestRun);
        for (; code & RpDMorphTarget::kChanged && vertex < end; ++vertex) {
            visit(vertex, entry++);
        }
        // A run without the bit doesn't enter the loop, so this is what skips its vertices.
        vertex = end;
    }
}

bool Fits(const RpDMorphTarget& target, const RpMesh& mesh) {
    // `reach` ends one past the last vertex that changes. For {0x02, 0x83} there are 3 entries and
    // a reach of 5: each array of the target must be empty or hold exactly 3, and the mesh's own
    // array must hold at least 5. A run of unchanged vertices at the end isn't counted, since
    // nothing is written there.
    size_t entries = 0, reach = 0;
    ForAllChanged(target, [&](size_t vertex, size_t entry) { reach = vertex + 1, entries = entry + 1; });
    const auto fits = [&](const auto& deltas, size_t length) {
        return deltas.empty() || (deltas.size() == entries && reach <= length);
    };
    const auto isFinite = [](const RwTexCoords& delta) { return std::isfinite(delta.u) && std::isfinite(delta.v); };
    return fits(target.vertices, mesh.vertices.size()) && fits(target.normals, mesh.normals.size()) &&
           fits(target.preLightColors, mesh.prelights.size()) && std::ranges::all_of(target.texCoords, isFinite) &&
           fits(target.texCoords, mesh.texCoords.empty() ? 0 : mesh.texCoords[0].size());
}

// Serves reading and writing alike, so the two can't drift apart. The order of the calls is the
// layout in the stream.
void DescribeTargets(ChunkIo& io, std::vector<RpDMorphTarget>& targets) {
    io.Count(targets, 24);
    for (RpDMorphTarget& target : targets) {
        io.Text(target.name);
        io.Array(target.rle);
        io.Array(target.vertices);
        io.Array(target.normals);
        io.Array(target.preLightColors);
        io.Array(target.texCoords);
    }
}

bool ReadTargets(RwStream* stream, RwInt32, RpGeometry* geometry, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kRead);
    // Read into a list of their own first, so that each passes the check against the mesh and gets
    // its place in `currValues`. The geometry's mesh must therefore be filled before this runs.
    std::vector<RpDMorphTarget> targets;
    DescribeTargets(io, targets);
    for (RpDMorphTarget& target : targets) {
        // IsGood is asked first, so nothing is added from a stream that couldn't be read. Targets
        // added before one that doesn't fit stay.
        io.Require(io.IsGood() && RpDMorphGeometryAddDMorphTarget(geometry, std::move(target)));
    }
    return io.IsGood();
}

bool WriteTargets(RwStream* stream, RwInt32, const RpGeometry* geometry, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kWrite);
    // The record is null for a geometry without targets, so this may only run for one that has
    // some; the callback that reports their number gives 0 for the others.
    DescribeTargets(io, RpDMorphGeometryGetData(const_cast<RpGeometry*>(geometry))->dMorphTargets);
    return io.IsGood();
}

void DescribeMorphAnimation(ChunkIo& io, RpDMorphAnimation& animation) {
    io.Value(animation.duration);
    // Also refuses a duration that isn't a number, as that comparison is false.
    io.Require(animation.duration >= 0);
    io.Count(animation.targets, 4);
    for (std::vector<RpDMorphAnimation::Key>& keys : animation.targets) {
        io.Count(keys, sizeof keys[0]);
        for (auto& [time, weight] : keys) {
            io.Value(time);
            io.Value(weight);
        }
        // WeightAt searches by halves and depends on this order. Keys with equal times are
        // allowed.
        io.Require(std::ranges::is_sorted(keys, {}, &RpDMorphAnimation::Key::time));
    }
}

RwReal WeightAt(const std::vector<RpDMorphAnimation::Key>& keys, RwReal time) {
    // The first key strictly after the time. Among keys of equal time the last one thus counts,
    // and the two times used below always differ, so the division is never by zero.
    const auto later = std::ranges::upper_bound(keys, time, {}, &RpDMorphAnimation::Key::time);
    if (later == keys.begin() || later == keys.end()) {
        // No keys give 0; before the first key its weight holds, from the last one on the last
        // weight does.
        return keys.empty() ? 0 : later == keys.end() ? keys.back().weight : later->weight;
    }
    const RpDMorphAnimation::Key& earlier = later[-1];
    // Between keys (0, 0) and (2, 1) the time 0.5 gives a share of 0.25 and so a weight of 0.25.
    return std::lerp(earlier.weight, later->weight, (time - earlier.time) / (later->time - earlier.time));
}

void TakeWeights(RpAtomic* atomic, rpDMorphAtomicData& data) {
    // Asking for the values also brings their number up to that of the targets, which the loop
    // below relies on.
    if (!data.animation || !RpDMorphAtomicGetDMorphValues(atomic)) {
        return;
    }
    // The animation may have been made for another number of targets: surplus tracks are ignored,
    // and weights without a track keep their value.
    for (size_t i = 0; i < std::min(data.values.size(), data.animation->targets.size()); ++i) {
        data.values[i] = WeightAt(data.animation->targets[i], data.time);
    }
}

// The whole part of so much of a channel's change, as far as it counts in a byte.
int PartOfChannel(RwUInt8 delta, RwReal weight) {
    // Dropping multiples of 256 changes nothing in a byte and keeps the conversion to int in
    // range: 200 * 1.5 = 300 becomes 44. An infinite weight gives NaN here, which counts as no
    // change.
    const RwReal part = std::fmod(delta * weight, 256.0f);
    return std::isnan(part) ? 0 : static_cast<int>(part);
}

}  // namespace

bool RpDMorphPluginAttach() {
    // Each record is registered only while its offset is negative, so attaching again is harmless
    // and repeats just what failed.
    if (s_targetsOffset < 0) {
        s_targetsOffset =
            RwRegisterRecord<rpDMorphGeometryData, RpGeometry>(RpGeometryRegisterPlugin, kDMorphTargetsChunk);
        RpGeometryRegisterPluginStream(
            kDMorphTargetsChunk, ReadTargets, WriteTargets,
            [](const RpGeometry* geometry, RwInt32, RwInt32) { return RpDMorphGeometryGetNumDMorphTargets(geometry); });
    }
    if (s_weightsOffset < 0) {
        s_weightsOffset = RwRegisterRecord<AtomicWeights, RpAtomic>(RpAtomicRegisterPlugin, kDMorphTargetsChunk);
    }
    return s_targetsOffset >= 0 && s_weightsOffset >= 0;
}

RwInt32 RpDMorphTarget::GetLockFlags() const {
    return (vertices.empty() ? 0 : rpGEOMETRYLOCKVERTICES) | (normals.empty() ? 0 : rpGEOMETRYLOCKNORMALS) |
           (preLightColors.empty() ? 0 : rpGEOMETRYLOCKPRELIGHT) | (texCoords.empty() ? 0 : rpGEOMETRYLOCKTEXCOORDS);
}

// `to` needs at least as many vertices as `from`, and as many normals if `from` has any. Colours
// and texture coordinates are not compared.
RpDMorphTarget RpDMorphTargetCreate(const char* name, const RpMesh& from, const RpMesh& to) {
    RpDMorphTarget target;
    target.name = name;
    for (size_t i = 0; i < from.vertices.size(); ++i) {
        const RwV3d way = to.vertices[i] - from.vertices[i];
        const RwV3d turn = from.normals.empty() ? RwV3d() : to.normals[i] - from.normals[i];
        // One code serves both arrays, so a vertex whose normal alone turns still gets an entry,
        // of zero length, among the vertices.
        const RwUInt8 kind = RwV3dLength(way) + RwV3dLength(turn) > 0 ? RpDMorphTarget::kChanged : 0;
        // The XOR clears the top bit when the kinds agree and leaves the length. 0x83 ^ 0x80 = 3
        // goes on; 0xFF ^ 0x80 = 0x7F is a full run and 0x05 ^ 0x80 = 0x85 another kind, so both
        // start a new one.
        const bool goesOn = !target.rle.empty() && (target.rle.back() ^ kind) < RpDMorphTarget::kLongestRun;
        // A new run begins as the bare kind, with length 0, and is raised to 1 at once.
        ++(goesOn ? target.rle.back() : target.rle.emplace_back(kind));
        if (kind) {
            target.vertices.push_back(way);
        }
        if (kind && !from.normals.empty()) {
            target.normals.push_back(turn);
        }
    }
    return target;
}

void RpDMorphTargetApply(const RpDMorphTarget& target, RpMesh& mesh, RwReal lastWeight, RwReal weight) {
    // Only the difference is added, so `lastWeight` must be what the mesh really has. The target
    // must fit the mesh, as nothing is checked here.
    const RwReal change = weight - lastWeight;
    ForAllChanged(target, [&](size_t vertex, size_t entry) {
        if (!target.vertices.empty()) {
            RwV3dIncrementScaled(&mesh.vertices[vertex], &target.vertices[entry], change);
        }
        if (!target.normals.empty()) {
            RwV3dIncrementScaled(&mesh.normals[vertex], &target.normals[entry], change);
        }
        if (!target.texCoords.empty()) {
            mesh.texCoords[0][vertex].u += change * target.texCoords[entry].u;
            mesh.texCoords[0][vertex].v += change * target.texCoords[entry].v;
        }
        if (target.preLightColors.empty()) {
            return;
        }
        // Taken out and put in as whole numbers, so that the way back ends where it began.
        for (const auto channel : {&RwRGBA::red, &RwRGBA::green, &RwRGBA::blue, &RwRGBA::alpha}) {
            const RwUInt8 delta = target.preLightColors[entry].*channel;
            // Each part is cut to a whole number before subtracting. With a delta of 200, going
            // from 0 to 1.5 takes 250 to 294, which wraps to 38; going back subtracts the same 44
            // and gives 250 again.
            mesh.prelights[vertex].*channel += PartOfChannel(delta, weight) - PartOfChannel(delta, lastWeight);
        }
    });
}

rpDMorphGeometryData* RpDMorphGeometryGetData(RpGeometry* geometry) {
    const bool hasTargets = RpDMorphGeometryGetNumDMorphTargets(geometry) > 0;
    return hasTargets ? RwPluginRecord<rpDMorphGeometryData>(geometry, s_targetsOffset) : nullptr;
}

RwInt32 RpDMorphGeometryGetNumDMorphTargets(const RpGeometry* geometry) {
    if (!geometry || s_targetsOffset < 0) {
        return 0;
    }
    return static_cast<RwInt32>(RwPluginRecord<rpDMorphGeometryData>(geometry, s_targetsOffset)->dMorphTargets.size());
}

bool RpDMorphGeometryAddDMorphTarget(RpGeometry* geometry, RpDMorphTarget target) {
    if (s_targetsOffset < 0 || !Fits(target, geometry->mesh)) {
        return false;
    }
    auto& data = *RwPluginRecord<rpDMorphGeometryData>(geometry, s_targetsOffset);
    data.dMorphTargets.push_back(std::move(target));
    // Both lists run in parallel; a new target begins unapplied.
    data.currValues.push_back(0);
    return true;
}

RpDMorphAnimation* RpDMorphAnimationStreamRead(RwStream* stream) {
    auto animation = std::make_unique<RpDMorphAnimation>();
    ChunkIo io(stream, ChunkIo::kRead);
    DescribeMorphAnimation(io, *animation);
    // A damaged animation is freed here; a good one passes to the caller, to be given to
    // RpDMorphAnimationDestroy.
    return io.IsGood() ? animation.release() : nullptr;
}

bool RpDMorphAnimationStreamWrite(const RpDMorphAnimation* animation, RwStream* stream) {
    return WriteChunk(stream, kRpDMorphAnimationChunk,
                      [&](ChunkIo& io) { DescribeMorphAnimation(io, *const_cast<RpDMorphAnimation*>(animation)); });
}

void RpDMorphAnimationDestroy(RpDMorphAnimation* animation) { delete animation; }

rpDMorphAtomicData* RpDMorphAtomicGetData(RpAtomic* atomic) {
    return s_weightsOffset >= 0 ? RwPluginRecord<AtomicWeights>(atomic, s_weightsOffset) : nullptr;
}

void RpDMorphAtomicInitialize(RpAtomic* atomic) {
    rpDMorphAtomicData* data = RpDMorphAtomicGetData(atomic);
    // Only the first callback is kept, so a later call doesn't replace it with one that was set in
    // the meantime.
    if (data && !data->defRenderCallBack) {
        data->defRenderCallBack = RpAtomicGetRenderCallBack(atomic);
    }
}

RwReal* RpDMorphAtomicGetDMorphValues(RpAtomic* atomic) {
    const size_t count = RpDMorphGeometryGetNumDMorphTargets(atomic->geometry);
    rpDMorphAtomicData* data = count ? RpDMorphAtomicGetData(atomic) : nullptr;
    if (!data) {
        return nullptr;
    }
    // Weights for targets added since the last call begin at 0. Growing may move the array, so a
    // pointer from an earlier call shouldn't be kept.
    data->values.resize(count);
    return data->values.data();
}

void RpDMorphAtomicSetAnimation(RpAtomic* atomic, const RpDMorphAnimation* animation) {
    if (rpDMorphAtomicData* data = RpDMorphAtomicGetData(atomic)) {
        data->animation = animation;
        data->time = 0;
        // Makes the first pose count at once; with null it returns early, and the weights stay.
        TakeWeights(atomic, *data);
    }
}

void RpDMorphAtomicSetAnimLoopCallBack(RpAtomic* atomic, RpAtomicCallBack callback, void* callbackData) {
    if (rpDMorphAtomicData* data = RpDMorphAtomicGetData(atomic)) {
        data->loopCallBack = callback;
        data->loopCallBackData = callbackData;
    }
}

void RpDMorphAtomicAddTime(RpAtomic* atomic, RwReal seconds) {
    rpDMorphAtomicData* data = RpDMorphAtomicGetData(atomic);
    if (!data || !data->animation) {
        return;
    }
    data->time += seconds;
    if (const RwReal duration = data->animation->duration; data->time > duration) {
        // With a duration of 2, a time of 2.25 becomes 0.25, while exactly 2 stays at the end. A
        // duration of 0 is kept away from fmod, which would give NaN.
        data->time = duration > 0 ? std::fmod(data->time, duration) : 0;
        if (data->loopCallBack) {
            // Called once, however many rounds the step covered. It may change or remove the
            // animation, as TakeWeights looks at it afresh; the atomic must survive it.
            data->loopCallBack(atomic, data->loopCallBackData);
        }
    }
    TakeWeights(atomic, *data);
}
