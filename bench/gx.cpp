// 500 draws of 200 triangles each with the plain material program, against a bare OpenGL loop with one fixed shader
// that draws the same triangles. This is the one place outside platform/gx that speaks OpenGL.
#include "platform/gx/gx.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

#include "game/QuorveFrameWork/Memory.h"
#include "platform/host/host.h"

namespace {

// Two triangles a square make the 200 of each draw, from 11 x 11 = 121 vertices and 600 indices.
constexpr int kDraws = 500, kSide = 10, kFrames = 60;  // a patch has 10 x 10 squares

// Both contenders read this layout by offset and stride: the format of Layer and the attributes of
// Bare must follow any change here.
struct Vertex {
    float x, y, z;
    uint8_t color[4];
    float s, t;
};

struct Patch {
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;

    Patch() {
        for (int y = 0; y <= kSide; ++y) {
            for (int x = 0; x <= kSide; ++x) {
                // The coordinates run from 0 to 1 and the position from -0.5 to 0.5, so a patch is
                // one unit wide around its centre. The colours reach 10 * 20 = 200 and fit a byte;
                // an alpha of 200 makes the blending matter.
                const float s = float(x) / kSide, t = float(y) / kSide;
                vertices.push_back({s - 0.5f, t - 0.5f, 0, {200, uint8_t(x * 20), uint8_t(y * 20), 200}, s, t});
            }
        }
        for (int y = 0; y < kSide; ++y) {
            for (int x = 0; x < kSide; ++x) {
                const int corner = y * (kSide + 1) + x;
                // A row has 11 vertices, so from a corner 1 is the next in the row, 11 the one in
                // the next row and 12 the one across. Corner 0 gives 0, 1, 12 and 0, 12, 11; the
                // last corner, 108, reaches vertex 120.
                for (int step : {0, 1, kSide + 2, 0, kSide + 2, kSide + 1}) indices.push_back(uint16_t(corner + step));
            }
        }
    }
};

// Patches of 50 x 50 pixels, spread so that each pixel is covered four times.
Mtx place(int draw) {
    Mtx matrix;
    // The screen is 2 units wide for 640 pixels, so one unit is 320 pixels and the patch becomes
    // 50 wide. The height works the same with 240.
    matrix.m[0][0] = 50 / 320.f;
    matrix.m[1][1] = 50 / 240.f;
    // Steps through 25 columns from -0.96 to 0.96, as the next line does through 20 rows from
    // -0.95 to 0.95. Draw 1 lands at 7 / 12.5 - 0.96 = -0.4 and 0.1 - 0.95 = -0.85.
    matrix.m[0][3] = float(draw * 7 % 25) / 12.5f - 0.96f;
    matrix.m[1][3] = float(draw % 20) / 10 - 0.95f;
    // As 13 and 500 share no factor, each of the 500 draws gets a depth of its own, from 0 to
    // 0.998, in a mixed order that gives the depth test something to decide.
    matrix.m[2][3] = float(draw * 13 % 500) / 500;
    return matrix;
}

class Layer {
public:
    // The texture is kept by reference and must outlive the layer.
    Layer(const Patch& patch, const gx::Texture& texture)
        : m_texture(texture),
          m_buffer(format(), patch.vertices.data(), int(patch.vertices.size()), patch.indices.data(),
                   int(patch.indices.size())),
          m_count(int(patch.indices.size())) {}

    void frame() {
        gx::clear({0, 0, 640, 480}, {});
        GXSetViewport({0, 0, 640, 480});
        GXSetProjection({});
        GXSetZMode(true, GX_LEQUAL, true);
        GXSetBlendMode(GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_INVSRCALPHA);
        GXSetNumTexGens(1);
        GXSetNumChans(1);
        for (int i = 0; i < kDraws; ++i) {
            // As the engine sets up each object.
            GXTexObj object;
            GXInitTexObj(&object, &m_texture, GX_REPEAT, GX_REPEAT);
            GXLoadTexObj(object, 0);
            GXLoadPosMtxImm(place(i));
            GXSetTexCoordGen(0, GX_TG_MTX2x4, GX_TG_TEX0, GX_IDENTITY);
            GXSetTevOrder(0, 0, 0, GX_COLOR0A0);
            // Texture times vertex colour, the same formula as in the fragment shader of Bare, so
            // both produce comparable pixels.
            GXSetTevOp(0, GX_MODULATE);
            GXSetNumTevStages(1);
            gx::draw(GX_TRIANGLES, m_buffer, 0, m_count);
        }
    }

private:
    static gx::VertexFormat format() {
        gx::VertexFormat format;
        format.stride = sizeof(Vertex);
        format.color[0] = offsetof(Vertex, color);
        format.coord[0] = offsetof(Vertex, s);
        return format;
    }

    const gx::Texture& m_texture;
    gx::VertexBuffer m_buffer;
    int m_count;
};

class Bare {
public:
    // Everything that stays the same from draw to draw is prepared here once, so that a frame of
    // Bare pays for little more than its matrices and draw calls.
    Bare(const Patch& patch, GLuint texture) : m_texture(texture), m_count(GLsizei(patch.indices.size())) {
        m_program = glCreateProgram();
        attach(GL_VERTEX_SHADER, R"(#version 330 core
            layout(location = 0) in vec3 position; layout(location = 1) in vec4 color; layout(location = 2) in vec2 coord;
            uniform mat4 matrix; out vec4 c; out vec2 t;
            void main() { gl_Position = matrix * vec4(position, 1.0); c = color; t = coord; })");
        attach(GL_FRAGMENT_SHADER, R"(#version 330 core
            uniform sampler2D map; in vec4 c; in vec2 t; out vec4 pixel;
            void main() { pixel = texture(map, t) * c; })");
        glLinkProgram(m_program);
        // A uniform has its location only once the program is linked.
        m_matrix = glGetUniformLocation(m_program, "matrix");
        glGenVertexArrays(1, &m_array);
        // The vertex array remembers the attributes and the index buffer bound from here on. That
        // is why it is bound before them, and why frame() only has to bind it again.
        glBindVertexArray(m_array);
        GLuint buffers[2];
        glGenBuffers(2, buffers);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(patch.vertices.size() * sizeof(Vertex)), patch.vertices.data(),
                     GL_STATIC_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
        // Two bytes an index, 1,200 in all, which matches GL_UNSIGNED_SHORT in the draw call.
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, m_count * 2, patch.indices.data(), GL_STATIC_DRAW);
        // The locations 0, 1 and 2 are those declared in the vertex shader. Each call also ties
        // the attribute to the vertex buffer bound at that time.
        attribute(0, 3, GL_FLOAT, offsetof(Vertex, x));
        attribute(1, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        attribute(2, 2, GL_FLOAT, offsetof(Vertex, s));

        glGenFramebuffers(1, &m_target);
        glBindFramebuffer(GL_FRAMEBUFFER, m_target);
        buffer(GL_RGBA8, GL_COLOR_ATTACHMENT0);
        buffer(GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    }

    void frame() {
        // Sets each state it relies on, because the layer has used the same context before and may
        // have left other values.
        glBindFramebuffer(GL_FRAMEBUFFER, m_target);
        // A scissor rectangle left on would also cut the clear below.
        glDisable(GL_SCISSOR_TEST);
        glViewport(0, 0, 640, 480);
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_LEQUAL);
        // The depth buffer is cleared only while depth writes are on.
        glDepthMask(true);
        glEnable(GL_BLEND);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        glUseProgram(m_program);
        glBindVertexArray(m_array);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, m_texture);
        // Without a sampler object on the unit, the texture's own parameters count, among them the
        // filter set next.
        glBindSampler(0, 0);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        for (int i = 0; i < kDraws; ++i) {
            const Mtx m = place(i);
            // OpenGL takes the matrix column by column. The rows for y and z are negated: draw 0,
            // at y = -0.95, moves to 0.95, and a greater depth value ends up nearer.
            const float columns[] = {m.m[0][0], 0, 0,  0, 0,         -m.m[1][1], 0,          0,
                                     0,         0, -1, 0, m.m[0][3], -m.m[1][3], -m.m[2][3], 1};
            glUniformMatrix4fv(m_matrix, 1, false, columns);
            // With an index buffer bound, the null pointer means an offset of zero into it.
            glDrawElements(GL_TRIANGLES, m_count, GL_UNSIGNED_SHORT, nullptr);
        }
    }

private:
    void attach(GLenum type, const char* text) {
        const GLuint shader = glCreateShader(type);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(m_program, shader);
    }
    static void attribute(GLuint location, int size, GLenum type, size_t offset) {
        glEnableVertexAttribArray(location);
        // Only bytes are normalized: a colour of 200 arrives in the shader as 200 / 255, about
        // 0.78, while floats pass unchanged.
        glVertexAttribPointer(location, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<void*>(offset));
    }
    // Needs the target framebuffer bound, since it attaches the new storage to that one. Colour
    // and depth get the same size, as both pass through here.
    static void buffer(GLenum format, GLenum attachment) {
        GLuint name;
        glGenRenderbuffers(1, &name);
        glBindRenderbuffer(GL_RENDERBUFFER, name);
        glRenderbufferStorage(GL_RENDERBUFFER, format, 640, 528);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, name);
    }

    GLuint m_program, m_array, m_target, m_texture;
    GLint m_matrix;
    GLsizei m_count;
};

// Of all the driver's threads together; what other programs do meanwhile doesn't count.
template <class Work>
double milliseconds(const Work& work) {
    const std::clock_t begin = std::clock();
    work();
    // Waits for the queued commands within the measured span, or their cost would fall into a
    // later frame.
    glFinish();
    return double(std::clock() - begin) * 1000 / CLOCKS_PER_SEC;
}

// Takes a copy, because nth_element reorders it. Of 60 times it returns the one at index 30 in
// order, so a few slow frames, such as the first, hardly count.
double median(std::vector<double> times) {
    std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
    return times[times.size() / 2];
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.virtualTime = true;
    host::start(options);

    std::vector<uint8_t> texels(64 * 64 * 4);
    // The product is taken modulo 128 before 128 is added, so the bytes lie between 128 and 255:
    // the second is 165, the fifth 148.
    for (size_t i = 0; i < texels.size(); ++i) texels[i] = uint8_t(128 + i * 37 % 128);
    gx::Texture texture(GX_TF_RGBA8, 64, 64);
    texture.load(0, texels.data());

    // Both know nothing of each other's state, so each program gets its own part of the run.
    const Patch patch;
    std::vector<double> layerTimes, bareTimes;
    {
        Layer layer(patch, texture);
        for (int i = 0; i < kFrames; ++i) layerTimes.push_back(milliseconds([&] { layer.frame(); }));
    }
    // Draws with the same OpenGL texture as the layer, which is already gone by now.
    Bare bare(patch, texture.name());
    for (int i = 0; i < kFrames; ++i) bareTimes.push_back(milliseconds([&] { bare.frame(); }));
    const double layer = median(layerTimes), fixed = median(bareTimes);
    std::printf(
        "500 draws of 200 triangles: %.1f ms of processor time; bare OpenGL %.1f ms; ratio %.2f (goal: at most 1.5)\n",
        layer, fixed, layer / fixed);
}
