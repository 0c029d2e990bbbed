/*
 * Ties skins to geometries and skeletons to atomics through plugin records, streams the skins, and
 * computes posed vertices on the CPU. RpSkinPluginAttach has to come first: until it has set the
 * two offsets, the getters give null and the setters have no effect. A skin from a stream or from
 * a caller goes through RpSkinGeometrySetSkin, whose checks let RpSkinTransform index bones and
 * weights without testing them again.
 */
#include "platform/rw/anim/RpSkin.h"

#include <algorithm>
#include <memory>

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

constexpr RwUInt32 kSkinChunk = 0xF10;

RwInt32 s_geometryOffset = -1, s_atomicOffset = -1;

// Assigning a record shares the skin. RpSkinGeometrySetSkin puts a new object in place and doesn't
// alter the old one, so other holders keep theirs.
struct GeometrySkin {
    std::shared_ptr<RpSkin> skin;
};

struct AtomicSkeleton {
    // The hierarchy's watchers hold the address of this field, so the record must not move while
    // it follows one. The destructor takes the address out again.
    RpHAnimHierarchy* hierarchy = nullptr;
    // The copy of an atomic belongs to another clump, whose skeleton it must be given.
    AtomicSkeleton& operator=(const AtomicSkeleton&) { return *this; }
    AtomicSkeleton() = default;
    AtomicSkeleton(const AtomicSkeleton&) = delete;
    ~AtomicSkeleton() { Follow(nullptr); }

    // Leaves the old hierarchy before joining the new one, so following the same one twice still
    // leaves a single entry. Null only leaves.
    void Follow(RpHAnimHierarchy* skeleton) {
        if (hierarchy) {
            std::erase(hierarchy->watchers, &hierarchy);
        }
        hierarchy = skeleton;
        if (hierarchy) {
            hierarchy->watchers.push_back(&hierarchy);
        }
    }
};

// All four indices of a vertex must name a bone, even those with weight 0. A NaN weight fails too,
// since both comparisons are false for it.
bool IsSound(const RpSkin& skin, size_t numVertices) {
    const auto isBone = [&](RwUInt8 index) { return index < skin.skinToBone.size(); };
    const auto isWeight = [](RwReal weight) { return weight >= 0 && weight <= 1; };
    return skin.boneIndices.size() == numVertices && skin.boneWeights.size() == numVertices &&
           std::all_of(skin.boneIndices.begin(), skin.boneIndices.end(),
                       [&](const auto& indices) { return std::all_of(indices.begin(), indices.end(), isBone); }) &&
           std::all_of(skin.boneWeights.begin(), skin.boneWeights.end(),
                       [&](const auto& weights) { return std::all_of(weights.begin(), weights.end(), isWeight); });
}

void DescribeSkin(ChunkIo& io, RpSkin& skin) {
    // Serves both directions, so reading and writing share one layout. The count comes first
    // because the loop below needs skinToBone at its full size when reading.
    io.Count(skin.skinToBone, 48);
    for (RwMatrix& matrix : skin.skinToBone) {
        for (RwV3d* row : {&matrix.right, &matrix.up, &matrix.at, &matrix.pos}) {
            io.Value(*row);
        }
    }
    io.Array(skin.boneIndices);
    io.Array(skin.boneWeights);
}

// Fills a local skin, so damaged data leaves the geometry's own untouched. The geometry must have
// its vertices by now, as their number is checked against the skin.
bool ReadSkin(RwStream* stream, RwInt32, RpGeometry* geometry, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kRead);
    RpSkin skin;
    DescribeSkin(io, skin);
    return io.IsGood() && RpSkinGeometrySetSkin(geometry, std::move(skin));
}

bool WriteSkin(RwStream* stream, RwInt32, const RpGeometry* geometry, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kWrite);
    // Needs a geometry with a skin; for others the size callback in RpSkinPluginAttach gives 0.
    DescribeSkin(io, *RpSkinGeometryGetSkin(geometry));
    return io.IsGood();
}

}  // namespace

bool RpSkinPluginAttach() {
    if (s_geometryOffset < 0) {
        s_geometryOffset = RwRegisterRecord<GeometrySkin, RpGeometry>(RpGeometryRegisterPlugin, kSkinChunk);
        RpGeometryRegisterPluginStream(kSkinChunk, ReadSkin, WriteSkin,
                                       [](const RpGeometry* geometry, RwInt32, RwInt32 size) {
                                           return RpSkinGeometryGetSkin(geometry) ? size : 0;
                                       });
    }
    if (s_atomicOffset < 0) {
        s_atomicOffset = RwRegisterRecord<AtomicSkeleton, RpAtomic>(RpAtomicRegisterPlugin, kSkinChunk);
    }
    return s_geometryOffset >= 0 && s_atomicOffset >= 0;
}

RpSkin* RpSkinGeometryGetSkin(const RpGeometry* geometry) {
    return s_geometryOffset >= 0 ? RwPluginRecord<GeometrySkin>(geometry, s_geometryOffset)->skin.get() : nullptr;
}

bool RpSkinGeometrySetSkin(RpGeometry* geometry, RpSkin skin) {
    if (s_geometryOffset < 0 || !IsSound(skin, geometry->mesh.vertices.size())) {
        return false;
    }
    RwPluginRecord<GeometrySkin>(geometry, s_geometryOffset)->skin = std::make_shared<RpSkin>(std::move(skin));
    geometry->changed |= rpGEOMETRYLOCKVERTICES;  // for those who keep it skinned
    return true;
}

RwInt32 RpSkinGetNumBones(const RpSkin* skin) { return static_cast<RwInt32>(skin->skinToBone.size()); }
const RwMatrix* RpSkinGetSkinToBoneMatrices(const RpSkin* skin) { return skin->skinToBone.data(); }

RpHAnimHierarchy* RpSkinAtomicGetHAnimHierarchy(const RpAtomic* atomic) {
    return s_atomicOffset >= 0 ? RwPluginRecord<AtomicSkeleton>(atomic, s_atomicOffset)->hierarchy : nullptr;
}

void RpSkinAtomicSetHAnimHierarchy(RpAtomic* atomic, RpHAnimHierarchy* hierarchy) {
    if (s_atomicOffset >= 0) {
        RwPluginRecord<AtomicSkeleton>(atomic, s_atomicOffset)->Follow(hierarchy);
    }
}

void RpSkinTransform(const RpSkin* skin, const RpMesh* mesh, RpHAnimHierarchy* hierarchy, RwV3d* vertices,
                     RwV3d* normals) {
    // Shared by all calls, so two must not run at the same time.
    static std::vector<RwMatrix> bones;  // keeps its room from one draw to the next
    // A bone that the skeleton hasn't got stays where the skin has it.
    bones.assign(skin->skinToBone.size(), RwMatrix{});
    // The two may differ in size: with 20 bones and 15 nodes, the last 5 bones keep the default
    // matrix.
    const size_t count = std::min(bones.size(), static_cast<size_t>(hierarchy->numNodes));
    for (size_t i = 0; i < count; ++i) {
        RwMatrixMultiply(&bones[i], &skin->skinToBone[i], &hierarchy->matrixArray[i]);
    }
    for (size_t i = 0; i < mesh->vertices.size(); ++i) {
        // Running sums, which rely on RwV3d starting at zero. With weights 0.75 and 0.25, moved x
        // values of 4 and 8 add up to 5.
        RwV3d vertex, normal;
        for (size_t k = 0; k < 4; ++k) {
            const RwReal weight = skin->boneWeights[i][k];
            if (weight == 0) {
                continue;
            }
            const RwMatrix& bone = bones[skin->boneIndices[i][k]];
            RwV3d moved;
            RwV3dTransformPoint(&moved, &mesh->vertices[i], &bone);
            RwV3dIncrementScaled(&vertex, &moved, weight);
            if (normals) {
                RwV3dTransformVector(&moved, &mesh->normals[i], &bone);
                RwV3dIncrementScaled(&normal, &moved, weight);
            }
        }
        // Stored only after all four bones have read the source vertex, which this may overwrite
        // when the mesh is its own output.
        vertices[i] = vertex;
        if (normals) {
            // Blending shortens normals: two at right angles, each weighted 0.5, add up to a
            // length of about 0.71.
            normals[i] = RwV3dNormalize(normal);
        }
    }
}
