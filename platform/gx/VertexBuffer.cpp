/*
 * Describes vertex formats to OpenGL and keeps geometry that is drawn many times. A vertex array
 * records where each attribute lies and which index buffer goes with it; VertexBuffer makes one
 * together with its two buffers and then fills them. Without a device the array stays 0, and
 * loading and destruction do nothing.
 */
#include "platform/gx/VertexBuffer.h"

#include "platform/gx/Device.h"
#include "platform/gx/VertexArray.h"

namespace gx {
namespace {

constexpr uint64_t offset(int bytes) { return uint64_t(bytes); }

void attribute(int location, uint8_t at, int size, GLenum type, bool normalized, const VertexFormat& format) {
    // The attribute stays disabled; the vertex shader is written to do without it.
    if (at == VertexFormat::kAbsent) return;
    glEnableVertexAttribArray(GLuint(location));
    glVertexAttribPointer(GLuint(location), size, type, normalized, format.stride, reinterpret_cast<void*>(offset(at)));
}

}  // namespace

GLuint makeVertexArray(const VertexFormat& format, GLuint vertices, GLuint indices) {
    GLuint array = 0;
    glGenVertexArrays(1, &array);
    // The index buffer's binding belongs to the bound array, and each attribute remembers the
    // vertex buffer bound at its call, so this order matters.
    Device::get()->bindArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    // Shorts arrive as whole numbers, 512 as 512.0; the matrices bring them to scale. The
    // locations here must agree with those in the vertex shader's text.
    attribute(0, format.position, 3, format.positionFraction < 0 ? GL_FLOAT : GL_SHORT, false, format);
    attribute(1, format.normal, 3, GL_FLOAT, false, format);
    // Normalized, so a byte of 255 reads as 1.0.
    for (int i = 0; i < 2; ++i) attribute(2 + i, format.color[i], 4, GL_UNSIGNED_BYTE, true, format);
    const GLenum coords = format.coordFraction < 0 ? GL_FLOAT : GL_SHORT;
    for (int i = 0; i < GX_MAX_TEXCOORD; ++i) attribute(4 + i, format.coord[i], 2, coords, false, format);
    return array;
}

VertexBuffer::VertexBuffer(const VertexFormat& format, const void* vertices, int count, const uint16_t* indices,
                           int indexCount)
    : m_format(format) {
    if (!Device::get()) return;
    glGenBuffers(2, m_buffers);
    m_array = makeVertexArray(format, m_buffers[0], m_buffers[1]);
    // Both buffers are still bound from makeVertexArray.
    glBufferData(GL_ARRAY_BUFFER, count * format.stride, vertices, GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indexCount * 2, indices, GL_STATIC_DRAW);
}

void VertexBuffer::load(const void* vertices, int count) {
    if (!m_array) return;
    // The indices stay, so the new vertices must cover the highest of them. The array needs no
    // change because the buffer keeps its name.
    glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, count * m_format.stride, vertices, GL_STREAM_DRAW);
}

VertexBuffer::~VertexBuffer() {
    if (!m_array) return;
    Device::get()->forgetArray(m_array);
    glDeleteVertexArrays(1, &m_array);
    glDeleteBuffers(2, m_buffers);
}

}  // namespace gx
