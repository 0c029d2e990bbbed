/*
 * Turns a draw call into OpenGL work. Both forms of draw give up early without a device, without
 * vertices or when the frame isn't seen. Otherwise prepare finds the program for the current state
 * and vertex format, loads its uniforms, binds its textures and sets the pixel state. Only then
 * are the vertices taken from a finished buffer or copied into the shared stream, and drawn.
 */
#include <algorithm>
#include <cmath>

#include "platform/gx/Device.h"
#include "platform/gx/Program.h"
#include "platform/gx/Stream.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"

namespace gx {
namespace {

// Indexed by GXPrimitive, so the order must follow that enum. The last entry stands for GX_QUADS,
// which a vertex buffer draws as triangles through its indices.
constexpr GLenum kPrimitives[] = {GL_POINTS,         GL_LINES,        GL_LINE_STRIP, GL_TRIANGLES,
                                  GL_TRIANGLE_STRIP, GL_TRIANGLE_FAN, GL_TRIANGLES};

// The sign of the determinant of the left 3x3 part tells it: scaling x by -1 gives -1, so true.
// Translation plays no part.
bool mirrors(const Mtx& matrix) {
    const auto& m = matrix.m;
    return m[0][0] * (m[1][1] * m[2][2] - m[1][2] * m[2][1]) - m[0][1] * (m[1][0] * m[2][2] - m[1][2] * m[2][0]) +
               m[0][2] * (m[1][0] * m[2][1] - m[1][1] * m[2][0]) <
           0;
}

// Mirroring turns the winding of every face around, so the culled side is swapped to keep front
// faces front.
GXCullMode cullMode(const State& state) {
    if (state.cull == GX_CULL_NONE || state.cull == GX_CULL_ALL || !mirrors(state.position)) return state.cull;
    return state.cull == GX_CULL_BACK ? GX_CULL_FRONT : GX_CULL_BACK;
}

// Fixed-point numbers with n fraction bits are scaled by 2^-n, so 6 gives 1/64. A negative count
// leaves them as they are.
float scaleOf(int8_t fraction) { return fraction < 0 ? 1.f : std::ldexp(1.f, -fraction); }

// Everything but the vertices.
void prepare(Device& device, GXPrimitive primitive, const VertexFormat& format) {
    const State& now = state();
    Program& program = Program::find(now, format);
    device.use(program.name());
    program.load(now, {scaleOf(format.positionFraction), scaleOf(format.coordFraction), primitive <= GX_LINESTRIP});
    for (int i = 0; i < GX_MAX_TEXMAP; ++i) {
        if (program.maps() & 1 << i) device.bindTexture(i, now.map[i]);
    }
    device.set({now.blend, now.depth, cullMode(now), now.colorUpdate, now.alphaUpdate, now.viewport, now.scissor});
}

// Draws in parts of at most kMost vertices. That is a multiple of 4, so no quad is torn apart.
// Each quad takes 6 indices, so 8 vertices give 12. The indices are read from the start for each
// part, and the base vertex moves them to where the part lies.
void drawQuads(const VertexFormat& format, const void* vertices, int count) {
    constexpr int kMost = Stream::kMostQuads * 4;
    const auto* bytes = static_cast<const uint8_t*>(vertices);
    for (int done = 0; done < count; done += kMost) {
        const int part = std::min(count - done, kMost);
        const int first = Stream::get().addQuads(format, bytes + size_t(done) * format.stride, part);
        glDrawElementsBaseVertex(GL_TRIANGLES, part / 4 * 6, GL_UNSIGNED_SHORT, nullptr, first);
    }
}

}  // namespace

void draw(GXPrimitive primitive, const VertexBuffer& vertices, int first, int count) {
    Device* device = Device::get();
    if (!device || !count || !host::frameIsSeen()) return;
    prepare(*device, primitive, vertices.format());
    device->bindArray(vertices.array());
    // `first` counts indices of two bytes, while OpenGL wants an offset in bytes: 6 becomes 12.
    glDrawElements(kPrimitives[primitive], count, GL_UNSIGNED_SHORT, reinterpret_cast<void*>(uint64_t(first) * 2));
}

void draw(GXPrimitive primitive, const VertexFormat& format, const void* vertices, int count, const uint16_t* indices,
          int indexCount) {
    Device* device = Device::get();
    if (!device || !count || !host::frameIsSeen()) return;
    prepare(*device, primitive, format);
    // Quads ignore any indices passed in.
    if (primitive == GX_QUADS) return drawQuads(format, vertices, count);
    const Stream::Place place = Stream::get().add(format, vertices, count, indices, indexCount);
    if (!indices) {
        glDrawArrays(kPrimitives[primitive], place.firstVertex, count);
    } else {
        glDrawElementsBaseVertex(kPrimitives[primitive], indexCount, GL_UNSIGNED_SHORT,
                                 reinterpret_cast<void*>(place.indices), place.firstVertex);
    }
}

}  // namespace gx
