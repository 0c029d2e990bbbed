// A shader as it runs, with the numbers that it was last given.
#pragma once

#include <epoxy/gl.h>

#include "platform/gx/Uniforms.h"

namespace gx {

class Program {
public:
    // The one for this state and these vertices; built when it is asked for the first time.
    static Program& find(const State& state, const VertexFormat& format);

    explicit Program(const ShaderKey& key);
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    GLuint name() const { return m_name; }
    uint8_t maps() const { return m_maps; }                 // bits: the textures that it reads
    void load(const State& state, const DrawFrame& frame);  // while it is in use

private:
    ShaderPart m_vertexPart, m_fragmentPart;
    uint8_t m_maps;
    GLuint m_name = 0;
    GLint m_vertexLocation, m_fragmentLocation, m_lightLocation;
    std::vector<Row> m_vertex, m_lights;
    std::vector<IntegerRow> m_fragment;
};

}  // namespace gx
