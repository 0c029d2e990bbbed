// Vertices in memory and on the chip.
#pragma once

#include "platform/gx/GXState.h"

namespace gx {

// Where the attributes lie in a vertex, in bytes. Positions are three and coordinates two floats, or 16-bit numbers
// with so many bits behind the point; normals three floats, colours four bytes.
struct VertexFormat {
    static constexpr uint8_t kAbsent = 255;
    uint8_t stride = 0;
    uint8_t position = 0, normal = kAbsent;
    uint8_t color[2] = {kAbsent, kAbsent};
    uint8_t coord[8] = {kAbsent, kAbsent, kAbsent, kAbsent, kAbsent, kAbsent, kAbsent, kAbsent};
    int8_t positionFraction = -1, coordFraction = -1;  // -1: floats
    bool operator==(const VertexFormat&) const = default;
};

// Vertices and indices that stay, for geometry that is drawn many times.
class VertexBuffer {
public:
    VertexBuffer(const VertexFormat& format, const void* vertices, int count, const uint16_t* indices, int indexCount);
    ~VertexBuffer();
    VertexBuffer(const VertexBuffer&) = delete;
    VertexBuffer& operator=(const VertexBuffer&) = delete;

    void load(const void* vertices, int count);  // takes the place of the vertices that it had

    const VertexFormat& format() const { return m_format; }
    unsigned array() const { return m_array; }  // OpenGL's; 0 without a picture

private:
    VertexFormat m_format;
    unsigned m_array = 0, m_buffers[2] = {};
};

}  // namespace gx
