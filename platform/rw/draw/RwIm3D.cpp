/*
 * Keeps one batch of vertices in s_batch and draws from it as often as asked. RwIm3DTransform
 * fills the batch and works out its matrix to the eye once, both render calls go through Draw, and
 * RwIm3DEnd empties it. The batch is shared by all callers, so a second transform replaces the
 * first.
 */
#include "platform/rw/draw/RwIm3D.h"

#include <vector>

#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/pipe/Immediate.h"
#include "platform/rw/pipe/Transform.h"

// What was transformed last, until RwIm3DEnd.
static struct {
    std::vector<RwIm3DVertex> vertices;
    gx::VertexFormat format;
    Mtx modelView;
} s_batch;

bool RwIm3DTransform(const RwIm3DVertex* vertices, RwUInt32 count, const RwMatrix* matrix, RwUInt32 flags) {
    if (!host::window().gl || !count) {
        return false;
    }
    s_batch.vertices.assign(vertices, vertices + count);
    // Reset first, so that a colour or coordinate offset of the previous batch doesn't linger when
    // its flag is missing now.
    s_batch.format = {};
    s_batch.format.stride = sizeof(RwIm3DVertex);
    if (flags & rwIM3D_VERTEXRGBA) {
        s_batch.format.color[0] = offsetof(RwIm3DVertex, r);
    }
    if (flags & rwIM3D_VERTEXUV) {
        s_batch.format.coord[0] = offsetof(RwIm3DVertex, u);
    }
    s_batch.modelView = RxMatrixToEye(matrix);
    return true;
}

static bool Draw(GXPrimitive primitive, const RwImVertexIndex* indices, RwInt32 count) {
    // Nothing was transformed yet, or RwIm3DEnd came already. A transform that returns false
    // leaves the earlier batch as it was.
    if (s_batch.vertices.empty()) {
        return false;
    }
    RxImmediateSetup(s_batch.modelView);
    gx::draw(primitive, s_batch.format, s_batch.vertices.data(), static_cast<int>(s_batch.vertices.size()), indices,
             count);
    return true;
}

bool RwIm3DRenderPrimitive(RwPrimitiveType type) { return Draw(RxPrimitive(type), nullptr, 0); }

bool RwIm3DRenderIndexedPrimitive(RwPrimitiveType type, const RwImVertexIndex* indices, RwInt32 count) {
    return Draw(RxPrimitive(type), indices, count);
}

bool RwIm3DEnd() {
    s_batch.vertices.clear();
    return true;
}
