/*
 * Writes the text of a vertex shader for a shader key. Position, lighting, colours, texture
 * coordinates and fog are added to the body in turn, only as far as the key uses them. Each
 * uniform is requested through get, which returns the text that stands for it in the shader.
 * Inputs, uniform declarations and outputs are put in front at the end, when the body is complete.
 */
#include "platform/gx/ShaderPart.h"

namespace gx {
namespace {

// The rows of a light: position and cosine of the cone, direction and 1 / radius (0: directional, the position then
// points to the light), colour and steepness of the cone's edge.
constexpr const char* kLight = R"(uniform vec4 L[48];
vec3 light(vec3 eye, vec3 normal, vec2 range) {
    vec3 sum = vec3(0.0);
    int end = int(range.y) * 3;
    for (int i = int(range.x) * 3; i < end; i += 3) {
        vec3 to = L[i].xyz - (L[i + 1].w > 0.0 ? eye : vec3(0.0));
        float distance = max(length(to), 1e-6);
        to /= distance;
        float cone = clamp((-dot(to, L[i + 1].xyz) - L[i].w) * L[i + 2].w, 0.0, 1.0);
        sum += L[i + 2].rgb * (max(dot(normal, to), 0.0) * max(1.0 - distance * L[i + 1].w, 0.0) * cone);
    }
    return sum;
}
)";
// The shader text contains these two numbers as literals, so changing a constant means changing
// the text as well.
static_assert(kMostLightRows == 48 && kLightRows == 3);

// Good for one call of write, since the text and outputs pile up in the members. It holds only a
// reference to the key, which must outlive it.
class VertexWriter {
public:
    explicit VertexWriter(const ShaderKey& key) : m_key(key) {}

    ShaderPart write() {
        m_body = fill(
            "    vec4 position = vec4(inPosition, 1.0);\n"
            "    gl_Position = % * position.x + % * position.y + % * position.z + %;\n",
            get(Slot::Clip, 0, 4, 0), get(Slot::Clip, 0, 4, 1), get(Slot::Clip, 0, 4, 2), get(Slot::Clip, 0, 4, 3));
        // Eye position and normal serve the light function alone, so without a lit channel both
        // they and the function are left out.
        const bool lit = m_key.channel[0].lit || m_key.channel[1].lit;
        if (lit) {
            // The normal has w = 0, so the matrix's offset doesn't move it. The lower limit on its
            // squared length keeps a zero normal at zero instead of dividing by it.
            m_body += fill(
                "    vec3 eye = %;\n    vec3 normal = %;\n"
                "    normal *= inversesqrt(max(dot(normal, normal), 1e-12));\n",
                transform(Slot::Eye, 0, 3, "position"), transform(Slot::Normal, 0, 3, "vec4(inNormal, 0.0)"));
        }
        for (int i = 0; i < 2; ++i) {
            if (m_key.channel[i].used) channel(i);
        }
        for (int i = 0; i < GX_MAX_TEXCOORD; ++i) {
            if (m_key.usedCoords() & 1 << i) coord(i);
        }
        if (m_key.fog != GX_FOG_NONE) {
            m_outputs += "out float fog;\n";
            m_body += fill("    fog = dot(%, position);\n", get(Slot::Depth));
        }
        // The declaration stands before the body in the text but is asked for only now, after the
        // calls of get that the body makes.
        m_part.text = fill("#version 330 core\n%%%%void main() {\n%}\n", inputs(), m_part.declaration('V', "vec4"),
                           m_outputs, lit ? kLight : "", m_body);
        return m_part;
    }

private:
    std::string get(Slot::Kind kind, int index = 0, int size = 1, int row = 0) {
        return m_part.get('V', kind, index, size, row);
    }

    std::string transform(Slot::Kind kind, int index, int rows, std::string_view vector) {
        // For two rows the result is like "vec2(dot(A, v), dot(B, v))", where A and B stand for
        // the rows' names.
        std::string result = fill("vec%(", rows);
        // Three rows are requested whatever the number used, which matches the three that the fill
        // functions write.
        for (int row = 0; row < rows; ++row) {
            result += fill(row ? ", dot(%, %)" : "dot(%, %)", get(kind, index, 3, row), vector);
        }
        return result + ")";
    }

    // What the vertices don't have is a constant.
    std::string inputs() const {
        std::string result = "layout(location = 0) in vec3 inPosition;\n";
        // The constants let the body name the normal and the colours in either case. Missing
        // coordinates get none; coord writes their value in place.
        result +=
            m_key.normals ? "layout(location = 1) in vec3 inNormal;\n" : "const vec3 inNormal = vec3(0.0, 0.0, 1.0);\n";
        for (int i = 0; i < 2; ++i) {
            result += m_key.colors & 1 << i ? fill("layout(location = %) in vec4 inColor%;\n", 2 + i, i)
                                            : fill("const vec4 inColor% = vec4(1.0);\n", i);
        }
        for (int i = 0; i < GX_MAX_TEXCOORD; ++i) {
            if (m_key.coords & 1 << i) result += fill("layout(location = %) in vec2 inCoord%;\n", 4 + i, i);
        }
        return result;
    }

    void channel(int i) {
        const ChannelKey& channel = m_key.channel[i];
        m_outputs += fill("out vec4 color%;\n", i);
        m_body += fill("    color% = ", i);
        // GX_SRC_REG gives the material colour, GX_SRC_VTX the vertex colour and GX_SRC_REG_VTX
        // their product.
        if (channel.material != GX_SRC_VTX) m_body += get(Slot::Material, i);
        if (channel.material == GX_SRC_REG_VTX) m_body += " * ";
        if (channel.material != GX_SRC_REG) m_body += fill("inColor%", i);
        m_body += ";\n";
        if (channel.lit) {
            // Ambient and lights are capped at 1 together before they multiply the colour, so
            // light can't raise it above the material. Alpha isn't lit.
            m_body += fill("    color%.rgb *= min(%.rgb + light(eye, normal, %.%), 1.0);\n", i, get(Slot::Ambient, i),
                           get(Slot::Lights), i ? "zw" : "xy");
        }
        // Must follow the lighting, as the vertex colour is added to its result: 0.7 and 0.5 give
        // 1.0 after the cap. Alpha is multiplied instead.
        if (channel.prelit) {
            m_body +=
                fill("    color% = vec4(min(color%.rgb + inColor%.rgb, 1.0), color%.a * inColor%.a);\n", i, i, i, i, i);
        }
    }

    void coord(int i) {
        const GXTexGen& gen = m_key.gen[i];
        // Unlike in lighting, the normal has w = 1 here, so the matrix's offset moves the
        // coordinate.
        std::string source = gen.source == GX_TG_POS ? "position" : "vec4(inNormal, 1.0)";
        if (gen.source >= GX_TG_TEX0) {
            const int index = gen.source - GX_TG_TEX0;
            // The coordinate read can be another than the one written: generator 0 may take
            // inCoord3. If the vertices lack it, 0, 0 is used.
            source = m_key.coords & 1 << index ? fill("vec4(inCoord%, 1.0, 1.0)", index) : "vec4(0.0, 0.0, 1.0, 1.0)";
        }
        const int size = gen.type == GX_TG_MTX3x4 ? 3 : 2;
        m_outputs += fill("out vec% coord%;\n", size, i);
        // An identity matrix needs no uniform: the vec2 or vec3 around the source just drops the
        // components left over.
        m_body += fill("    coord% = vec%(%);\n", i, size,
                       gen.matrix == GX_IDENTITY ? source : transform(Slot::TexMatrix, i, size, source));
    }

    const ShaderKey& m_key;
    ShaderPart m_part;
    std::string m_outputs, m_body;
};

}  // namespace

ShaderPart writeVertexPart(const ShaderKey& key) { return VertexWriter(key).write(); }

}  // namespace gx
