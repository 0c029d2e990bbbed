/*
 * Draws vertices given in screen pixels by lending the shared gx state an orthographic projection
 * for the length of one draw. Both public render calls end in Draw, which saves projection and
 * culling, replaces them, sets up the immediate stages, draws, and puts the two back. Without a GL
 * window nothing is drawn, yet the render calls still return true.
 */
#include "platform/rw/draw/RwIm2D.h"

#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/pipe/Immediate.h"

static void Draw(GXPrimitive primitive, const RwIm2DVertex* vertices, RwInt32 count, const RwUInt16* indices,
                 RwInt32 numIndices) {
    if (!host::window().gl) {
        return;
    }
    gx::VertexFormat format;
    format.stride = sizeof(RwIm2DVertex);
    format.color[0] = offsetof(RwIm2DVertex, r);
    format.coord[0] = offsetof(RwIm2DVertex, u);

    // The camera's projection stays for whoever asks for it. A flat picture has no back.
    gx::State& state = gx::state();
    const GXProjection projection = state.projection;
    const GXCullMode cull = state.cull;
    constexpr float kBefore = 1.0f / (1 << 16);  // what lies on the near plane may be cut where a card rounds
    // The eye looks along negative z, so distances are negated screen depths: near is 1/65536 and
    // far is -1, which takes in z from -1/65536 to 1.
    state.projection =
        C_MTXOrtho(0, static_cast<float>(state.viewport.height), 0, static_cast<float>(state.viewport.width),
                   kBefore - RwIm2DGetNearScreenZ(), -RwIm2DGetFarScreenZ());
    state.cull = GX_CULL_NONE;
    RxImmediateSetup({});
    gx::draw(primitive, format, vertices, count, indices, numIndices);
    state.projection = projection;
    state.cull = cull;
}

bool RwIm2DRenderPrimitive(RwPrimitiveType type, const RwIm2DVertex* vertices, RwInt32 count) {
    Draw(RxPrimitive(type), vertices, count, nullptr, 0);
    return true;
}

bool RwIm2DRenderLine(const RwIm2DVertex* vertices, RwInt32 count, RwInt32 first, RwInt32 second) {
    // Indices are 16 bits wide, so both numbers must lie between 0 and 65535.
    const RwUInt16 indices[] = {static_cast<RwUInt16>(first), static_cast<RwUInt16>(second)};
    Draw(GX_LINES, vertices, count, indices, 2);
    return true;
}

RwReal RwIm2DGetNearScreenZ() { return 0; }
RwReal RwIm2DGetFarScreenZ() { return 1; }
