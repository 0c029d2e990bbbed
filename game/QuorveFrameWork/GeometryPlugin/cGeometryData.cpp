/*
 * Keeps a lazily filled record in each geometry through a plug-in: box, sphere and the reach of
 * each bone. Attaching yields the offset that the getter needs, and the first request measures the
 * vertices; later ones return the same record, so later changes to the vertices don't show in it.
 */
#include "game/QuorveFrameWork/GeometryPlugin/cGeometryData.h"

#include <algorithm>
#include <optional>

#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpGeometry.h"

using Record = std::optional<cGeometryData>;

static RwInt32 s_offset = -1;

// The centre is the middle of the box, so the sphere holds all vertices but needn't be the
// smallest.
static RwSphere GetSphere(const std::vector<RwV3d>& vertices, const RwBBox& box) {
    RwSphere sphere{(box.sup + box.inf) * 0.5f, 0};
    for (const RwV3d& vertex : vertices) sphere.radius = std::max(sphere.radius, RwV3dLength(vertex - sphere.center));
    return sphere;
}

static std::vector<StBoneData> GetBones(const std::vector<RwV3d>& vertices, const RpSkin& skin) {
    // Minus one marks a bone that moves nothing; a radius of 0 still counts.
    std::vector<float> radii(skin.skinToBone.size(), -1.0f);
    for (size_t i = 0; i < vertices.size(); ++i) {
        for (size_t j = 0; j < skin.boneWeights[i].size(); ++j) {
            if (skin.boneWeights[i][j] <= 0) continue;
            const size_t bone = skin.boneIndices[i][j];
            RwV3d place;
            // In the bone's own space the bone is the origin, so the length is the distance to it.
            RwV3dTransformPoint(&place, &vertices[i], &skin.skinToBone[bone]);
            radii[bone] = std::max(radii[bone], RwV3dLength(place));
        }
    }
    std::vector<StBoneData> bones;
    for (size_t bone = 0; bone < radii.size(); ++bone) {
        if (radii[bone] >= 0) bones.push_back({static_cast<int>(bone), radii[bone]});
    }
    return bones;
}

static cGeometryData Measure(const RpGeometry& geometry) {
    const std::vector<RwV3d>& vertices = geometry.mesh.vertices;
    cGeometryData data{RpMeshGetBBox(geometry.mesh), {}, {}};
    data.m_BoundingSphere = GetSphere(vertices, data.m_BoundingBox);
    if (const RpSkin* skin = RpSkinGeometryGetSkin(&geometry)) data.m_BoneData = GetBones(vertices, *skin);
    return data;
}

bool GeometryDataPluginAttach() {
    constexpr RwUInt32 kId = 0xFE02;  // never written to a stream
    // Attaching again keeps the first offset.
    if (s_offset < 0) s_offset = RwRegisterRecord<Record, RpGeometry>(RpGeometryRegisterPlugin, kId);
    return s_offset >= 0;
}

const cGeometryData* RpGeometryGetData(RpGeometry* geometry) {
    if (s_offset < 0) return nullptr;
    Record& record = *RwPluginRecord<Record>(geometry, s_offset);
    if (!record) record = Measure(*geometry);
    return &*record;
}
