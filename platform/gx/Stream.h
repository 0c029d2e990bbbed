// A ring of memory for vertices that are drawn once.
//
// Each draw takes the next piece. The ring has a few parts, and before one is written anew the chip must have drawn
// what the last round put there; as a rule that was long ago.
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
    void grow(int bytes);
    void enterNextPart();
    void write(int at, const void* data, int bytes);

    static constexpr int kParts = 4;
    GLuint m_buffer = 0, m_quads = 0;
    int m_partSize = 0, m_part = 0, m_end = 0;
    GLsync m_drawn[kParts] = {};  // passed when the part may be written again
    struct Array {
        VertexFormat format;
        GLuint indices, name;
    };
    std::vector<Array> m_arrays;
};

}  // namespace gx
