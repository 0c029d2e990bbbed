/*
 * Gathers vertices that arrive one attribute at a time into a single interleaved array and draws
 * it in GXEnd. GXBegin resets the shared state. Each vertex must start with its position, which
 * counts it, and repeat the attributes of the first one in the same order, since the format is
 * noted only once.
 */
#include <cstring>
#include <vector>

#include "platform/gx/gx.h"

// The calls of the first vertex tell the format; the others only add their bytes.

namespace {

struct Immediate {
    GXPrimitive primitive = GX_QUADS;
    gx::VertexFormat format;
    std::vector<uint8_t> bytes;  // keeps its room from one use to the next
    int count = 0;
    int colors = 0, coords = 0;
} s_immediate;

void add(const void* data, size_t size) {
    const auto* bytes = static_cast<const uint8_t*>(data);
    s_immediate.bytes.insert(s_immediate.bytes.end(), bytes, bytes + size);
    // During the first vertex the stride grows with each attribute, so it is also the offset of
    // the next one: position, normal and colour make it 12, 24, then 28. It must stay within 255.
    if (s_immediate.count == 1) s_immediate.format.stride = uint8_t(s_immediate.bytes.size());
}

}  // namespace

void GXBegin(GXPrimitive primitive) {
    s_immediate.primitive = primitive;
    s_immediate.format = {};
    s_immediate.bytes.clear();
    s_immediate.count = s_immediate.colors = s_immediate.coords = 0;
}

void GXPosition3f32(float x, float y, float z) {
    const float position[] = {x, y, z};
    // Comes before add(), which takes a count of 1 as the sign of the first vertex.
    ++s_immediate.count;
    add(position, sizeof(position));
}

void GXNormal3f32(float x, float y, float z) {
    const float normal[] = {x, y, z};
    if (s_immediate.count == 1) s_immediate.format.normal = s_immediate.format.stride;
    add(normal, sizeof(normal));
}

void GXColor4u8(uint8_t r, uint8_t g, uint8_t b, uint8_t a) {
    const uint8_t color[] = {r, g, b, a};
    // A second colour in the same vertex takes the next entry.
    if (s_immediate.count == 1) s_immediate.format.color[s_immediate.colors++] = s_immediate.format.stride;
    add(color, sizeof(color));
}

void GXTexCoord2f32(float s, float t) {
    const float coord[] = {s, t};
    if (s_immediate.count == 1) s_immediate.format.coord[s_immediate.coords++] = s_immediate.format.stride;
    add(coord, sizeof(coord));
}

void GXEnd() { gx::draw(s_immediate.primitive, s_immediate.format, s_immediate.bytes.data(), s_immediate.count); }
