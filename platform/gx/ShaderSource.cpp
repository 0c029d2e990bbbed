/*
 * Turns a ShaderKey into the GLSL text of a vertex and a fragment shader, with the layout of their
 * uniform arrays. writeShader runs a VertexWriter and then a FragmentWriter; both append
 * statements to a body while Slots hands out array rows to whatever asks for them. Declarations
 * are put in front only when the body is finished, because it decides the array's size, the
 * textures and the registers that need a start value. The two parts meet in the outputs coord,
 * color and fog, whose names and types must agree.
 */
#include "platform/gx/ShaderSource.h"

namespace gx {
namespace {

std::string text(int number) { return std::to_string(number); }

// Hands out places in one of the arrays.
class Slots {
public:
    // Holds a reference to the caller's vector, which thus receives the layout and must outlive
    // this object.
    Slots(std::vector<Slot>& slots, char array) : m_slots(slots), m_array(array) {}

    // Finds the slot or appends it at the array's end; size matters only when it is appended.
    // After Clip with 4 rows, a Material gets V[4], and a TexMatrix begins at V[5].
    std::string get(Slot::Kind kind, int index = 0, int size = 1, int row = 0) {
        for (const Slot& slot : m_slots) {
            if (slot.kind == kind && slot.index == index) return element(slot.at + row);
        }
        m_slots.push_back({kind, uint8_t(index), uint8_t(m_size)});
        m_size += size;
        return element(m_size - size + row);
    }
    // The product of three rows, or some of them, with a vector of four numbers whose last is 1.
    std::string transform(Slot::Kind kind, int index, int rows, const std::string& vector) {
        std::string result = "vec" + text(rows) + "(";
        for (int row = 0; row < rows; ++row) {
            // Reserves 3 rows even if only 2 are used, so the slot's size doesn't depend on the
            // caller. A matrix at V[5] with two rows gives "vec2(dot(V[5], position), dot(V[6],
            // position))".
            result += (row ? ", " : "") + std::string("dot(") + get(kind, index, 3, row) + ", " + vector + ")";
        }
        return result + ")";
    }
    std::string declaration(const char* type) const {
        // GLSL has no arrays of size zero, so an unused one isn't declared. The size is final only
        // after the last get.
        return m_size ? std::string("uniform ") + type + " " + m_array + "[" + text(m_size) + "];\n" : "";
    }

    int size() const { return m_size; }

private:
    // The brackets make the right side a string first; without them the char would be added to a
    // pointer.
    std::string element(int at) const { return m_array + ("[" + text(at) + "]"); }

    std::vector<Slot>& m_slots;
    char m_array;
    int m_size = 0;
};

// Both parts take the type from here, since an output and its input must match for the program to
// link.
std::string coordType(const GXTexGen& gen) { return gen.type == GX_TG_MTX3x4 ? "vec3" : "vec2"; }

// Decides the coordinates for both writers, so that each input of the fragment part has its
// output. Stages with coordinates 0 and 2 give 0b101.
uint8_t usedCoords(const ShaderKey& key) {
    uint8_t coords = 0;
    for (int i = 0; i < key.stages; ++i) {
        if (key.stage[i].coord != GX_TEXCOORD_NULL) coords |= uint8_t(1 << key.stage[i].coord);
    }
    return coords;
}

// Good for one call of write, since m_outputs is only appended to; rows is meaningful after it.
// The key is held by reference.
class VertexWriter {
public:
    VertexWriter(const ShaderKey& key, std::vector<Slot>& slots) : m_key(key), m_slots(slots, 'V') {}

    std::string write() {
        // Position's last number is 1, so the fourth column is added as it is. The order in which
        // these calls run isn't fixed, but each asks for 4 rows, so whichever comes first reserves
        // all of Clip, from V[0] to V[3].
        m_body = "    vec4 position = vec4(inPosition, 1.0);\n    gl_Position = " + m_slots.get(Slot::Clip, 0, 4) +
                 " * position.x + " + m_slots.get(Slot::Clip, 0, 4, 1) + " * position.y + " +
                 m_slots.get(Slot::Clip, 0, 4, 2) + " * position.z + " + m_slots.get(Slot::Clip, 0, 4, 3) + ";\n";
        const bool lit = m_key.channel[0].lit || m_key.channel[1].lit;
        if (lit) {
            // The normal's last number is 0, which keeps a translation out of it. The lower bound
            // lets a zero normal stay zero instead of dividing by zero. This text must precede the
            // channels, whose light call names eye and normal.
            m_body += "    vec3 eye = " + m_slots.transform(Slot::Eye, 0, 3, "position") +
                      ";\n    vec3 normal = " + m_slots.transform(Slot::Normal, 0, 3, "vec4(inNormal, 0.0)") +
                      ";\n    normal *= inversesqrt(max(dot(normal, normal), 1e-12));\n";
        }
        for (int i = 0; i < 2; ++i) {
            if (m_key.channel[i].used) channel(i);
        }
        for (int i = 0; i < GX_MAX_TEXCOORD; ++i) {
            if (usedCoords(m_key) & 1 << i) coord(i);
        }
        if (m_key.fog != GX_FOG_NONE) {
            m_outputs += "out float fog;\n";
            // Left unclamped here: the fragment part clamps after interpolation, so the limits of
            // the fog are met within a triangle and not just at its corners.
            m_body += "    fog = dot(" + m_slots.get(Slot::Depth) + ", position);\n";
        }
        return "#version 330 core\n" + inputs() + m_slots.declaration("vec4") + m_outputs + (lit ? kLight : "") +
               "void main() {\n" + m_body + "}\n";
    }
    int rows() const { return m_slots.size(); }

private:
    // The rows of a light: position and cosine of the cone, direction and 1 / radius (0: directional, its position then
    // points to it), colour and steepness of the cone's edge.
    static constexpr const char* kLight = R"(uniform vec4 L[48];
vec3 light(vec3 eye, vec3 normal, vec2 range) {
    vec3 sum = vec3(0.0);
    int end = int(range.y) * 3;
    for (int i = int(range.x) * 3; i < end; i += 3) {
        vec3 to = L[i].xyz - (L[i + 1].w > 0.0 ? eye : vec3(0.0));
        float far = max(length(to), 1e-6);
        to /= far;
        float cone = clamp((-dot(to, L[i + 1].xyz) - L[i].w) * L[i + 2].w, 0.0, 1.0);
        sum += L[i + 2].rgb * (max(dot(normal, to), 0.0) * max(1.0 - far * L[i + 1].w, 0.0) * cone);
    }
    return sum;
}
)";

    // The locations are fixed: position 0, normal 1, colours from 2, coordinates from 4, so
    // coordinate 3 is at 7. A missing normal or colour becomes a constant of the same name, so the
    // body can use it regardless; a missing coordinate isn't declared, and coord puts a constant
    // in its place.
    std::string inputs() const {
        std::string result = "layout(location = 0) in vec3 inPosition;\n";
        if (m_key.normals)
            result += "layout(location = 1) in vec3 inNormal;\n";
        else
            result += "const vec3 inNormal = vec3(0.0, 0.0, 1.0);\n";
        for (int i = 0; i < 2; ++i) {
            if (m_key.colors & 1 << i)
                result += "layout(location = " + text(2 + i) + ") in vec4 inColor" + text(i) + ";\n";
            else
                result += "const vec4 inColor" + text(i) + " = vec4(1.0);\n";
        }
        for (int i = 0; i < GX_MAX_TEXCOORD; ++i) {
            if (m_key.coords & 1 << i)
                result += "layout(location = " + text(4 + i) + ") in vec2 inCoord" + text(i) + ";\n";
        }
        return result;
    }

    void channel(int i) {
        const ChannelKey& channel = m_key.channel[i];
        const std::string color = "color" + text(i), vertex = "inColor" + text(i);
        m_outputs += "out vec4 " + color + ";\n";
        std::string material;
        // A material that is neither GX_SRC_VTX nor GX_SRC_REG passes both tests and becomes a
        // product, such as "V[4] * inColor0". One of the tests succeeds in any case, so the text
        // isn't empty.
        if (channel.material != GX_SRC_VTX) material = m_slots.get(Slot::Material, i);
        if (channel.material != GX_SRC_REG) material += (material.empty() ? "" : " * ") + vertex;
        m_body += "    " + color + " = " + material + ";\n";
        if (channel.lit) {
            // Light changes the colour but not alpha, and is limited to 1 before it scales the
            // material. The slot's pairs are a beginning and an end: 2 and 4 make light() walk
            // rows 6 to 11 of L. A light with radius 100 at distance 25 counts 1 - 25 / 100 =
            // 0.75; with 1 / radius 0 it doesn't fade.
            m_body += "    " + color + ".rgb *= min(" + m_slots.get(Slot::Ambient, i) + ".rgb + light(eye, normal, " +
                      m_slots.get(Slot::Lights) + (i ? ".zw" : ".xy") + "), 1.0);\n";
        }
        // Has to follow the lighting, to which it adds the vertex colour: 0.5 and 0.7 end at 1.0.
        // Alpha is multiplied instead.
        if (channel.prelit) {
            m_body += "    " + color + " = vec4(min(" + color + ".rgb + " + vertex + ".rgb, 1.0), " + color + ".a * " +
                      vertex + ".a);\n";
        }
    }

    void coord(int i) {
        const GXTexGen& gen = m_key.gen[i];
        // Here the normal gets 1 as its last number, so unlike in the lighting a matrix can also
        // shift it.
        std::string source = gen.source == GX_TG_POS ? "position" : "vec4(inNormal, 1.0)";
        if (gen.source >= GX_TG_TEX0) {
            const int index = gen.source - GX_TG_TEX0;
            // The third number is 1, so that with three components and no matrix the later
            // division by z changes nothing.
            source =
                m_key.coords & 1 << index ? "vec4(inCoord" + text(index) + ", 1.0, 1.0)" : "vec4(0.0, 0.0, 1.0, 1.0)";
        }
        // Only GX_TG_MTX3x4 yields a third component, which texel in the fragment part divides by.
        const int rows = gen.type == GX_TG_MTX3x4 ? 3 : 2;
        m_outputs += "out " + coordType(gen) + " coord" + text(i) + ";\n";
        m_body += "    coord" + text(i) + " = " +
                  (gen.matrix == GX_IDENTITY ? source + (rows == 3 ? ".xyz" : ".xy")
                                             : m_slots.transform(Slot::TexMatrix, i, rows, source)) +
                  ";\n";
    }

    const ShaderKey& m_key;
    Slots m_slots;
    std::string m_outputs, m_body;
};

// Like VertexWriter it serves for one write. The stages are written in their order, and m_written
// and m_readFirst follow which registers have a value by then.
class FragmentWriter {
public:
    FragmentWriter(const ShaderKey& key, std::vector<Slot>& slots) : m_key(key), m_slots(slots, 'F') {}

    std::string write() {
        for (int i = 0; i < m_key.stages; ++i) stage(m_key.stage[i]);
        // A stage that doesn't clamp may leave -1024 to 1023 in register 0, hence the limit before
        // the test and the output.
        m_body += "    ivec4 result = clamp(ivec4(" + reg(0, "rgb") + ", " + reg(0, "a") + "), 0, 255);\n";
        alphaTest();
        if (m_key.fog != GX_FOG_NONE) {
            // The share runs from 0 to 256, so full fog gives the fog's colour exactly. With 100,
            // fog 200 and share 0.5, it is 100 + (100 * 128 >> 8) = 150. Alpha isn't touched.
            m_body += "    result.rgb += ((" + m_slots.get(Slot::FogColor) +
                      ".rgb - result.rgb) * int(clamp(fog, 0.0, 1.0) * 256.0)) >> 8;\n";
        }
        // May still take slots, so it must run before the declaration. It has a statement of its
        // own because the operands of + have no fixed order.
        const std::string first = registers();
        return "#version 330 core\n" + m_slots.declaration("ivec4") + inputs() + kMix +
               "out vec4 pixel;\nvoid main() {\n" + first + "    ivec4 tex, ras;\n" + m_body +
               "    pixel = vec4(result) * (1.0 / 255.0);\n}\n";
    }
    int rows() const { return m_slots.size(); }
    uint8_t maps() const { return m_maps; }

private:
    // Takes 8 bits of each, and all of b when c is 255.
    static constexpr const char* kMix = R"(int mix8(int a, int b, int c) {
    c = (c & 255) + ((c & 255) >> 7);
    return ((a & 255) * (256 - c) + (b & 255) * c + 128) >> 8;
}
ivec3 mix8(ivec3 a, ivec3 b, ivec3 c) {
    c = (c & 255) + ((c & 255) >> 7);
    return ((a & 255) * (256 - c) + (b & 255) * c + 128) >> 8;
}
)";

    // Relies on m_maps, which texel fills, so the stages must have been written.
    std::string inputs() {
        std::string result;
        for (int i = 0; i < GX_MAX_TEXMAP; ++i) {
            if (m_maps & 1 << i) result += "uniform sampler2D map" + text(i) + ";\n";
        }
        for (int i = 0; i < GX_MAX_TEXCOORD; ++i) {
            if (usedCoords(m_key) & 1 << i) result += "in " + coordType(m_key.gen[i]) + " coord" + text(i) + ";\n";
        }
        for (int i = 0; i < 2; ++i) {
            if (m_key.channel[i].used) result += "in vec4 color" + text(i) + ";\n";
        }
        return m_key.fog == GX_FOG_NONE ? result : result + "in float fog;\n";
    }

    // What a register holds before the first stage matters only to those who read it then.
    std::string registers() {
        std::string result;
        for (int i = 0; i < 4; ++i) {
            // Reading the colour or the alpha first is enough to load the whole register. The
            // others begin with zero and take no row.
            result += "    ivec4 reg" + text(i) + " = " +
                      (m_readFirst & 1 << i ? m_slots.get(Slot::Register, i) : "ivec4(0)") + ";\n";
        }
        return result;
    }

    // Each stage overwrites tex and ras. Without a map or a channel they are 255 in all
    // components.
    void stage(const GXTevStage& stage) {
        if (stage.map != GX_TEXMAP_NULL)
            m_body += "    tex = " + texel(stage) + swap(stage.texSwap) + ";\n";
        else
            m_body += "    tex = ivec4(255);\n";
        if (stage.channel == GX_COLOR_NULL)
            m_body += "    ras = ivec4(255);\n";
        else
            m_body += "    ras = ivec4(color" + text(stage.channel) + " * 255.0 + 0.5)" + swap(stage.rasSwap) + ";\n";
        // Both combiners are put into text before m_written changes, so reg sees the state before
        // this stage.
        const std::string color =
            combine(stage.color, GX_CC_ZERO, [&](GXTevColorArg arg) { return colorArg(arg, stage); });
        const std::string alpha =
            combine(stage.alpha, GX_CA_ZERO, [&](GXTevAlphaArg arg) { return alphaArg(arg, stage); });
        // Both read the registers as they were before the stage.
        m_body += "    {\n        ivec3 color = " + color + ";\n        int alpha = " + alpha + ";\n        reg" +
                  text(stage.color.out) + ".rgb = color;\n        reg" + text(stage.alpha.out) + ".a = alpha;\n    }\n";
        // Output to register 1 for colour and 0 for alpha sets 1 << 1 | 16 << 0 = 18.
        m_written |= 1 << stage.color.out | 16 << stage.alpha.out;
    }

    std::string texel(const GXTevStage& stage) {
        m_maps |= uint8_t(1 << stage.map);
        const std::string map = "map" + text(stage.map);
        // A map without a coordinate is read at one fixed point, the texture's corner.
        std::string coord = "vec2(0.0)";
        if (stage.coord != GX_TEXCOORD_NULL) {
            const GXTexGen& gen = m_key.gen[stage.coord];
            coord = "coord" + text(stage.coord);
            // The projection comes first, then the scale: a coordinate in texels is divided by the
            // texture's size, so 32 in a width of 64 becomes 0.5.
            if (gen.type == GX_TG_MTX3x4) coord = coord + ".xy / " + coord + ".z";
            if (gen.texels) coord = "(" + coord + ") / vec2(textureSize(" + map + ", 0))";
        }
        return "ivec4(texture(" + map + ", " + coord + ") * 255.0 + 0.5)";
    }

    // Each two bits, from the lowest, choose the source of one component: 0b11000110 holds 2, 1,
    // 0, 3 and gives ".bgra".
    static std::string swap(uint8_t packed) {
        if (packed == kNoSwap) return "";
        std::string result = ".";
        for (int i = 0; i < 4; ++i) result += "rgba"[packed >> 2 * i & 3];
        return result;
    }

    // The shader's compiler drops what is multiplied by nothing; here it only keeps the text short.
    template <class Arg, class Text>
    static std::string combine(const GXCombine<Arg>& stage, Arg zero, const Text& argument) {
        // Computes d plus or minus the mix of a and b by c, then bias, scale and clamp. With d 10,
        // a 0, b 200, c 128 and scale 2, mix8 raises c to 129 and yields 101, so the result is (10
        // + 101) * 2 = 222.
        std::string result = argument(stage.d);
        // A mix of two zeros is 0, whatever c is. Skipping it also keeps c from taking a slot or
        // marking a register as read.
        if (stage.a != zero || stage.b != zero) {
            result += (stage.op == GX_TEV_SUB ? " - mix8(" : " + mix8(") + argument(stage.a) + ", " +
                      argument(stage.b) + ", " + argument(stage.c) + ")";
        }
        if (stage.bias != GX_TB_ZERO) result += stage.bias == GX_TB_ADDHALF ? " + 128" : " - 128";
        static constexpr const char* kScale[] = {"", " * 2", " * 4", " >> 1"};
        if (stage.scale != GX_CS_SCALE_1) result = "(" + result + ")" + kScale[stage.scale];
        // Even an unclamped result is held between -1024 and 1023, the range that the registers
        // carry on to the next stage.
        return "clamp(" + result + (stage.clamp ? ", 0, 255)" : ", -1024, 1023)");
    }

    std::string colorArg(GXTevColorArg arg, const GXTevStage& stage) {
        switch (arg) {
            case GX_CC_TEXC:
                return "tex.rgb";
            case GX_CC_TEXA:
                return "ivec3(tex.a)";
            case GX_CC_RASC:
                return "ras.rgb";
            case GX_CC_RASA:
                return "ivec3(ras.a)";
            case GX_CC_ONE:
                return "ivec3(255)";
            case GX_CC_HALF:
                return "ivec3(128)";
            case GX_CC_KONST:
                return constant(stage.kColor, "rgb");
            case GX_CC_ZERO:
                return "ivec3(0)";
            default:
                // The remaining arguments go in pairs, colour then alpha of a register: 4 is
                // reg2.rgb and 5 is reg2.a, spread over three components because mix8 wants equal
                // types.
                return arg % 2 ? "ivec3(" + reg(arg / 2, "a") + ")" : reg(arg / 2, "rgb");
        }
    }

    std::string alphaArg(GXTevAlphaArg arg, const GXTevStage& stage) {
        switch (arg) {
            case GX_CA_TEXA:
                return "tex.a";
            case GX_CA_RASA:
                return "ras.a";
            case GX_CA_KONST:
                return constant(stage.kAlpha, "a");
            case GX_CA_ZERO:
                return "0";
            default:
                // Here the argument is the register's number itself, not half of it as in
                // colorArg.
                return reg(arg, "a");
        }
    }

    // Has a side effect: a part that no earlier stage has written marks its register in
    // m_readFirst. So call it only for text that is used, and in the order of the stages.
    std::string reg(int index, const std::string& part) {
        if (!(m_written & (part == "a" ? 16 : 1) << index)) m_readFirst |= 1 << index;
        return "reg" + text(index) + "." + part;
    }

    std::string constant(GXTevKSel selection, const std::string& part) {
        const std::string type = part == "a" ? "int(" : "ivec3(";
        // The first eight selections are eighths, from 8 down to 1, rounded to bytes: 0 gives 255,
        // 4 gives (4 * 255 + 4) / 8 = 128, and 7 gives 32. They need no slot.
        if (selection <= GX_TEV_K_1_8) return type + text(((8 - selection) * 255 + 4) / 8) + ")";
        if (selection <= GX_TEV_K3) return m_slots.get(Slot::Constant, selection - GX_TEV_K0) + "." + part;
        // Single components are ordered by letter, then by constant: 6 means constant 6 % 4 = 2
        // and letter 6 / 4 = 1, "g".
        const int component = selection - GX_TEV_K0_R;
        return type + m_slots.get(Slot::Constant, component % 4) + "." + "rgba"[component / 4] + ")";
    }

    void alphaTest() {
        // Indexed by GXCompare. The empty ends belong to GX_NEVER and GX_ALWAYS, which are dealt
        // with before the table is read and take no Reference slot.
        static constexpr const char* kPasses[] = {"", "<", "==", "<=", ">", "!=", ">=", ""};
        if (m_key.alphaTest == GX_ALWAYS) return;
        if (m_key.alphaTest == GX_NEVER)
            m_body += "    discard;\n";
        else
            m_body += "    if (!(result.a " + std::string(kPasses[m_key.alphaTest]) + " " +
                      m_slots.get(Slot::Reference) + ".x)) discard;\n";
    }

    const ShaderKey& m_key;
    Slots m_slots;
    std::string m_body;
    uint8_t m_maps = 0;
    int m_written = 0, m_readFirst = 0;  // bits: registers' colours, from 16 their alphas; registers
};

}  // namespace

// The writers fill the slot vectors in source directly. Rows and maps are known only after write,
// so they are fetched behind it.
ShaderSource writeShader(const ShaderKey& key) {
    ShaderSource source;
    VertexWriter vertex(key, source.vertexSlots);
    source.vertex = vertex.write();
    source.vertexRows = vertex.rows();
    FragmentWriter fragment(key, source.fragmentSlots);
    source.fragment = fragment.write();
    source.fragmentRows = fragment.rows();
    source.maps = fragment.maps();
    return source;
}

}  // namespace gx
