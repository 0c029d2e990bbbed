// A ring of memory for vertices that are drawn once.
//
// Each draw takes the next piece. At the end the driver hands out fresh memory for the same buffer, so that nothing is
// overwritten that is still being drawn.
#pragma once

#include <vector>

#include "platform/gx/VertexArray.h"

namespace gx {

class Stream {
public:
    static Stream& get();

    // Both bind what a draw call needs; the result says where the vertices begin in it, and the indices, in bytes.
    struct Place {
        int firstVertex = 0;
        uint64_t indices = 0;
    };
    Place add(const VertexFormat& format, const void* vertices, int count, const uint16_t* indices, int indexCount);
    int addQuads(const VertexFormat& format, const void* vertices, int count);  // first vertex; indices begin at 0

    static constexpr int kMostQuads = 16384;  // that 16-bit indices reach

private:
    Stream();
    void bindArray(const VertexFormat& format, GLuint indices);
    int reserve(int bytes, int alignment);  // where, with room for the bytes behind it
    void write(int at, const void* data, int bytes);

    GLuint m_buffer = 0, m_quads = 0;
    int m_size = 4 << 20, m_end = 0;
    struct Array {
        VertexFormat format;
        GLuint indices, name;
    };
    std::vector<Array> m_arrays;
};

}  // namespace gx
