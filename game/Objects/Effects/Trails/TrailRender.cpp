// A trail as triangles: a row of vertices for each of its spans, darker from row to row.
#include <algorithm>

#include "game/Objects/Effects/Trails/Trail.h"
#include "game/System/Graphics/Shapes/Ribbon.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace Effects {

namespace {

struct StRenderKeyRef {
    const TrailKey* Key;
    int Alpha;  // 0 to 255
    float u0;
};

struct TrailMesh {
    void AddRow(const StRenderKeyRef& row, int numLocators, bool joined);
    std::vector<RwIm3DVertex> vertices;
    std::vector<RwImVertexIndex> indices;
};

// Joins the row to the one added just before it, with two triangles for each gap between locators.
// With 3 locators the second row starts at vertex 3, and its first gap gives 0, 1, 3 and 1, 4, 3.
void TrailMesh::AddRow(const StRenderKeyRef& row, int numLocators, bool joined) {
    const int first = static_cast<int>(vertices.size());
    for (int j = 0; joined && j < numLocators - 1; ++j) {
        const int before = first - numLocators + j, here = first + j;
        for (int index : {before, before + 1, here, before + 1, here + 1, here}) {
            indices.push_back(static_cast<RwImVertexIndex>(index));
        }
    }
    const auto light = static_cast<RwUInt8>(row.Alpha);
    for (int j = 0; j < numLocators; ++j) {
        const RwV3d& place = row.Key->span[j];
        const float v = static_cast<float>(j) / static_cast<float>(numLocators - 1);
        vertices.push_back({place.x, place.y, place.z, 0, 0, 0, light, light, light, light, row.u0, v});
    }
}

}  // namespace

void Trail::ImediateRender() {
    const bool isLong = m_Length > kLongTrail;
    // At a distance of 1/32 and a length of 0.5 each row loses 1/240, so the ribbon is dark after
    // 240 rows.
    const float fadeStep = isLong ? 1.0f / kMaxSpans : m_TargetPolyLength / 15 / m_Length;
    const float uScale = isLong ? 15 : 3 / m_Length;  // repeats of the texture in a second
    // In a long trail this pins u to 0 at the newest span, so the texture travels with the head.
    // In a short one each span keeps its u.
    const float uOffset = isLong ? m_RenderStack.GetKey(0)->time * uScale : 0;

    StRenderKeyRef rows[kMaxSpans];
    const int count = m_RenderStack.GetLength();
    float fade = 1;
    for (int i = 0; i < count; ++i) {
        const TrailKey* key = m_RenderStack.GetKey(i);
        // The newest row is black, so the ribbon starts softly instead of with a hard edge.
        const int alpha = i == 0 ? 0 : std::clamp(TruncToInt(255 * fade * key->intensity), 0, 255);
        rows[i] = {key, alpha, key->time * uScale - uOffset};
        fade = std::max(0.0f, fade - fadeStep);
    }

    static TrailMesh mesh;  // keeps its room from one draw to the next
    mesh.vertices.clear();
    mesh.indices.clear();
    for (int i = 0; i < count; ++i) {
        const bool joined = i > 0 && (rows[i].Alpha > 0 || rows[i - 1].Alpha > 0);
        // Keeps a dark row whose successor is lit: AddRow takes the last vertices added as the
        // neighbour, so that row must be there.
        const bool leadsOn = i + 1 < count && rows[i + 1].Alpha > 0;
        if (joined || leadsOn) mesh.AddRow(rows[i], NumLocators(), joined);
    }
    DrawGlowingRibbon(mesh.vertices, mesh.indices, m_Texture, RwFrameGetLTM(RpClumpGetFrame(m_Clump)),
                      rwIM3D_VERTEXRGBA);
}

}  // namespace Effects
