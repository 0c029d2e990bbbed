/*
 * Copies vertices and indices that are drawn once into a ring buffer and reports where they
 * landed. Both ways of adding first bind a vertex array for the format, then reserve a piece and
 * write it. Reserving moves to the next part of the ring when the current one is full, waiting on
 * that part's fence, and allocates new memory when a piece is larger than a part. The fences are
 * what allows the copy itself to go ahead without synchronization.
 */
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
    // Each quad becomes two triangles: 0, 1, 2, 0, 2, 3, then 4, 5, 6, 4, 6, 7. The last index is
    // 16384 * 4 - 1 = 65535, the largest that 16 bits hold.
    for (int first = 0; first < kMostQuads * 4; first += 4) {
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(first + corner));
    }
    Device::get()->bindArray(0);
    glGenBuffers(1, &m_quads);
    glBindBuffer(GL_ARRAY_BUFFER, m_quads);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &m_buffer);
    grow(2 << 20);
}

void Stream::bindArray(const VertexFormat& format, GLuint indices) {
    // A vertex array refers to the buffer by name, so these stay valid when grow gives the same
    // buffer new memory.
    for (const Array& array : m_arrays) {
        if (array.indices == indices && array.format == format) return Device::get()->bindArray(array.name);
    }
    m_arrays.push_back({format, indices, makeVertexArray(format, m_buffer, indices)});
}

int Stream::reserve(int bytes, int alignment) {
    // A stride needn't be a power of two, hence the division: 100 with a stride of 12 becomes 108.
    // Only a multiple of the stride can be given as a whole vertex number.
    const auto aligned = [&](int at) { return (at + alignment - 1) / alignment * alignment; };
    glBindBuffer(GL_ARRAY_BUFFER, m_buffer);
    // The extra alignment covers what rounding up may skip at the beginning of a part.
    if (bytes + alignment > m_partSize) grow(bytes + alignment);
    if (aligned(m_end) + bytes > (m_part + 1) * m_partSize) enterNextPart();
    const int at = aligned(m_end);
    m_end = at + bytes;
    return at;
}

// The driver keeps the old memory until it is drawn.
void Stream::grow(int partSize) {
    glBindBuffer(GL_ARRAY_BUFFER, m_buffer);
    glBufferData(GL_ARRAY_BUFFER, partSize * kParts, nullptr, GL_STREAM_DRAW);
    // The fences guarded the old memory; nothing has been drawn from the new one yet.
    for (GLsync& drawn : m_drawn) {
        glDeleteSync(drawn);
        drawn = nullptr;
    }
    m_partSize = partSize;
    m_part = m_end = 0;
}

void Stream::enterNextPart() {
    // The fence covers only draws issued before it, so a piece must be drawn before the next one
    // is added.
    m_drawn[m_part] = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    m_part = (m_part + 1) % kParts;
    m_end = m_part * m_partSize;
    GLsync& drawn = m_drawn[m_part];
    if (!drawn) return;
    glClientWaitSync(drawn, GL_SYNC_FLUSH_COMMANDS_BIT, GL_TIMEOUT_IGNORED);
    glDeleteSync(drawn);
    drawn = nullptr;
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
