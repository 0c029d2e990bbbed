#include "platform/gx/Stream.h"

#include <algorithm>
#include <cstring>

#include "platform/gx/Device.h"

namespace gx {

Stream& Stream::get() {
    static Stream stream;
    return stream;
}

Stream::Stream() {
    std::vector<uint16_t> indices;
    for (int first = 0; first < kMostQuads * 4; first += 4) {
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(first + corner));
    }
    Device::get()->bindArray(0);
    glGenBuffers(1, &m_quads);
    glBindBuffer(GL_ARRAY_BUFFER, m_quads);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &m_buffer);
    glBindBuffer(GL_ARRAY_BUFFER, m_buffer);
    glBufferData(GL_ARRAY_BUFFER, m_size, nullptr, GL_STREAM_DRAW);
}

void Stream::bindArray(const VertexFormat& format, GLuint indices) {
    for (const Array& array : m_arrays) {
        if (array.indices == indices && array.format == format) return Device::get()->bindArray(array.name);
    }
    m_arrays.push_back({format, indices, makeVertexArray(format, m_buffer, indices)});
}

int Stream::reserve(int bytes, int alignment) {
    glBindBuffer(GL_ARRAY_BUFFER, m_buffer);
    int at = (m_end + alignment - 1) / alignment * alignment;
    if (at + bytes > m_size) {
        m_size = std::max(m_size, bytes);
        glBufferData(GL_ARRAY_BUFFER, m_size, nullptr, GL_STREAM_DRAW);
        at = 0;
    }
    m_end = at + bytes;
    return at;
}

void Stream::write(int at, const void* data, int bytes) {
    void* memory = glMapBufferRange(GL_ARRAY_BUFFER, at, bytes,
                                    GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
    if (memory) std::memcpy(memory, data, size_t(bytes));
    glUnmapBuffer(GL_ARRAY_BUFFER);
}

Stream::Place Stream::add(const VertexFormat& format, const void* vertices, int count, const uint16_t* indices,
                          int indexCount) {
    bindArray(format, m_buffer);
    // One piece for both, as a new beginning between them would lose the first.
    const int vertexBytes = (count * format.stride + 3) & ~3;
    const int at = reserve(vertexBytes + indexCount * 2, format.stride);
    write(at, vertices, count * format.stride);
    if (indexCount) write(at + vertexBytes, indices, indexCount * 2);
    return {at / format.stride, uint64_t(at + vertexBytes)};
}

int Stream::addQuads(const VertexFormat& format, const void* vertices, int count) {
    bindArray(format, m_quads);
    const int at = reserve(count * format.stride, format.stride);
    write(at, vertices, count * format.stride);
    return at / format.stride;
}

}  // namespace gx
