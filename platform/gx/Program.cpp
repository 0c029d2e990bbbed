/*
 * Builds the OpenGL programs that draws need and sends them their numbers. Program::find reduces
 * state and vertex format to a key and looks it up in one table, which buildShaders can fill
 * beforehand; a new key constructs a Program, which writes, compiles and links both parts. After
 * that load, called while the program is in use, fills rows from the state and uploads an array
 * only if its bytes differ from the copy kept here.
 */
#include "platform/gx/Program.h"

#include <algorithm>
#include <cstring>
#include <unordered_map>

#include "platform/gx/Device.h"
#include "platform/gx/ShaderText.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"

namespace gx {
namespace {

GLuint compile(GLenum type, const std::string& text) {
    const GLuint shader = glCreateShader(type);
    const char* start = text.c_str();
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char why[1024] = "";
    glGetShaderInfoLog(shader, sizeof(why), nullptr, why);
    host::fatal(std::string("The graphics driver refuses a shader: ") + why + "\n" + text);
}

// Keeps the rows and says whether they are new. A program begins with zeros, as OpenGL has it.
template <class T>
bool renew(std::vector<T>& kept, const T* rows, int count) {
    if (!count || std::memcmp(kept.data(), rows, sizeof(T) * size_t(count)) == 0) return false;
    std::copy(rows, rows + count, kept.data());
    return true;
}

}  // namespace

// Growing this map doesn't move its entries, so find may keep a pointer to one and hand out
// references.
static std::unordered_map<ShaderKey, Program, ShaderKeyHash>& all() {
    static std::unordered_map<ShaderKey, Program, ShaderKeyHash> programs;
    return programs;
}

static bool s_listed = false;  // what is needed has been built

int shadersBuilt() { return int(all().size()); }

void buildShaders(std::span<const char* const> list) {
    // Program's constructor calls the device, so nothing can be built without one; s_listed then
    // stays false and find logs nothing.
    if (!Device::get()) return;
    for (const char* text : list) {
        const ShaderKey key = toShaderKey(text);
        all().try_emplace(key, key);
    }
    s_listed = true;
}

Program& Program::find(const State& state, const VertexFormat& format) {
    static std::pair<const ShaderKey, Program>* last = nullptr;
    const ShaderKey key = makeShaderKey(state, format);
    if (last && last->first == key) return last->second;
    // The second key is the argument for Program's constructor, which runs in place because a
    // Program can't be copied. If the key is known, nothing is built.
    const auto [program, isNew] = all().try_emplace(key, key);
    if (isNew && s_listed) host::log("A picture waits for a shader that isn't in the list: " + toText(key));
    last = &*program;
    return last->second;
}

Program::Program(const ShaderKey& key)
    : m_vertexPart(writeVertexPart(key)), m_fragmentPart(writeFragmentPart(key)), m_maps(key.usedMaps()) {
    const GLuint shaders[] = {compile(GL_VERTEX_SHADER, m_vertexPart.text),
                              compile(GL_FRAGMENT_SHADER, m_fragmentPart.text)};
    m_name = glCreateProgram();
    for (GLuint shader : shaders) glAttachShader(m_name, shader);
    glLinkProgram(m_name);
    // An attached shader is only marked here; OpenGL frees it along with the program.
    for (GLuint shader : shaders) glDeleteShader(shader);
    GLint good = 0;
    glGetProgramiv(m_name, GL_LINK_STATUS, &good);
    if (!good) host::fatal("The graphics driver refuses a program:\n" + m_vertexPart.text + m_fragmentPart.text);

    m_vertexLocation = glGetUniformLocation(m_name, "V");
    m_fragmentLocation = glGetUniformLocation(m_name, "F");
    m_lightLocation = glGetUniformLocation(m_name, "L");
    m_vertex.resize(m_vertexPart.rows);
    m_fragment.resize(m_fragmentPart.rows);
    if (m_lightLocation >= 0) m_lights.resize(kMostLightRows);

    // glUniform1i writes to the program in use, so this comes before the loop, which makes map3
    // read texture unit 3.
    Device::get()->use(m_name);
    for (int i = 0; i < GX_MAX_TEXMAP; ++i) {
        if (maps() & 1 << i) glUniform1i(glGetUniformLocation(m_name, ("map" + std::to_string(i)).c_str()), i);
    }
}

void Program::load(const State& state, const DrawFrame& frame) {
    // Serves the vertex rows first and the lights afterwards, so the upload of the former must
    // precede fillLights.
    Row rows[kMostLightRows];
    IntegerRow integers[16 + GX_MAX_TEXMAP + 2 * GX_MAX_INDTEXMTX];
    fillVertex(m_vertexPart.slots, state, frame, rows);
    if (renew(m_vertex, rows, m_vertexPart.rows)) glUniform4fv(m_vertexLocation, m_vertexPart.rows, &rows->x);
    fillFragment(m_fragmentPart.slots, state, integers);
    if (renew(m_fragment, integers, m_fragmentPart.rows)) {
        glUniform4iv(m_fragmentLocation, m_fragmentPart.rows, &integers->x);
    }
    if (m_lightLocation < 0) return;
    // Rows past count keep their older values, alike in m_lights and in the program, so later
    // comparisons still hold.
    const int count = fillLights(state, rows);
    if (renew(m_lights, rows, count)) glUniform4fv(m_lightLocation, count, &rows->x);
}

}  // namespace gx
