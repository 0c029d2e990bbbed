/*
 * Writes the GLSL text of a fragment shader that does in integers what the combiner stages of a
 * ShaderKey describe. The body of main is gathered in m_body in the order of execution: indirect
 * reads, stages, alpha test, fog. Meanwhile m_part collects the uniform slots that the text asks
 * for, and two bit masks track which registers are read before they are written. The declarations
 * and starting values depend on that, so they are made after the body though they stand before it
 * in the text.
 */
#include "platform/gx/ShaderPart.h"

namespace gx {
namespace {

// Takes 8 bits of each, and all of b when c is 255.
constexpr const char* kMix = R"(int mix8(int a, int b, int c) {
    c = (c & 255) + ((c & 255) >> 7);
    return ((a & 255) * (256 - c) + (b & 255) * c + 128) >> 8;
}
ivec3 mix8(ivec3 a, ivec3 b, ivec3 c) {
    c = (c & 255) + ((c & 255) >> 7);
    return ((a & 255) * (256 - c) + (b & 255) * c + 128) >> 8;
}
)";

class FragmentWriter {
public:
    explicit FragmentWriter(const ShaderKey& key) : m_key(key) {}

    ShaderPart write() {
        for (int i = 0; i < GX_MAX_INDTEXSTAGE; ++i) indirectStage(i);
        for (int i = 0; i < m_key.stages; ++i) stage(m_key.stage[i]);
        // The pixel is register 0, whichever register the last stage wrote. An unclamped stage may
        // have left it outside 0 to 255.
        m_body += fill("    ivec4 result = clamp(ivec4(%, %), 0, 255);\n", reg(0, "rgb"), reg(0, "a"));
        alphaTest();
        if (m_key.fog != GX_FOG_NONE) {
            // The factor runs from 0 to 256, so full fog gives exactly the fog colour. With fog at
            // 0.5, a 200 moves towards 100 by (-100 * 128) >> 8 = -50, to 150.
            m_body += fill("    result.rgb += ((%.rgb - result.rgb) * int(clamp(fog, 0.0, 1.0) * 256.0)) >> 8;\n",
                           get(Slot::FogColor));
        }
        // Must run before the call below: it may ask for more slots, and the order in which
        // arguments are evaluated is not fixed, so the declaration could miss them.
        const std::string first = registers();
        m_part.text = fill(
            "#version 330 core\n%%%out vec4 pixel;\nvoid main() {\n%    ivec4 tex, ras;\n%"
            "    pixel = vec4(result) * (1.0 / 255.0);\n}\n",
            m_part.declaration('F', "ivec4"), inputs(), kMix, first, m_body);
        return m_part;
    }

private:
    std::string get(Slot::Kind kind, int index = 0) { return m_part.get('F', kind, index); }

    // Declares only what the key uses. A coordinate has a third component when place() has to
    // divide by it.
    std::string inputs() const {
        std::string result;
        for (int i = 0; i < GX_MAX_TEXMAP; ++i) {
            if (m_key.usedMaps() & 1 << i) result += fill("uniform sampler2D map%;\n", i);
        }
        for (int i = 0; i < GX_MAX_TEXCOORD; ++i) {
            if (m_key.usedCoords() & 1 << i)
                result += fill("in vec% coord%;\n", m_key.gen[i].type == GX_TG_MTX3x4 ? 3 : 2, i);
        }
        for (int i = 0; i < 2; ++i) {
            if (m_key.channel[i].used) result += fill("in vec4 color%;\n", i);
        }
        return m_key.fog == GX_FOG_NONE ? result : result + "in float fog;\n";
    }

    // What a register holds before the first stage matters only when it is read then.
    std::string registers() {
        std::string result;
        for (int i = 0; i < 4; ++i) {
            // A register that is read too early starts with its value from the state; the others
            // start at 0 and need no slot.
            result += fill("    ivec4 reg% = %;\n", i, m_readFirst & 1 << i ? get(Slot::Register, i) : "ivec4(0)");
        }
        return result;
    }

    // Colour and alpha both read the registers as they were before the stage.
    void stage(const GXTevStage& stage) {
        m_body += fill("    tex = %;\n", texel(stage));
        m_body += stage.channel == GX_COLOR_NULL
                      ? "    ras = ivec4(255);\n"
                      : fill("    ras = ivec4(color% * 255.0 + 0.5)%;\n", stage.channel, swap(stage.rasSwap));
        // The braces let each stage declare its own `color` and `alpha`.
        m_body += fill(
            "    {\n        ivec3 color = %;\n        int alpha = %;\n        reg%.rgb = color;\n        reg%.a = "
            "alpha;\n    }\n",
            combine(stage.color, GX_CC_ZERO, [&](GXTevColorArg arg) { return colorArg(arg, stage); }),
            combine(stage.alpha, GX_CA_ZERO, [&](GXTevAlphaArg arg) { return alphaArg(arg, stage); }), stage.color.out,
            stage.alpha.out);
        // Marked only after both combiners have been written, since reg() must still see this
        // stage's inputs as unwritten. Colour to register 1 and alpha to register 0 set bits 1 and
        // 4.
        m_written |= 1 << stage.color.out | 16 << stage.alpha.out;
    }

    void indirectStage(int index) {
        const GXIndStage& stage = m_key.indirect[index];
        if (stage.map == GX_TEXMAP_NULL) return;
        // Texels of 0 to 255 become offsets of -128 to 127, which warp() puts through a matrix.
        m_body += fill("    vec3 bend% = texture(map%, %).rgb * 255.0 - 128.0;\n", index, stage.map,
                       place(stage.coord, stage.map));
    }

    // Gives the expression for where a map is read, in whole maps. The three-component form is
    // divided by its third component for each pixel, and a coordinate that counts texels is
    // divided by the size of the map.
    std::string place(int coord, int map) {
        if (coord == GX_TEXCOORD_NULL) return "vec2(0.0)";
        const GXTexGen& gen = m_key.gen[coord];
        const std::string result = fill(gen.type == GX_TG_MTX3x4 ? "coord%.xy / coord%.z" : "coord%", coord, coord);
        return gen.texels ? fromTexels(result, map) : result;
    }

    std::string fromTexels(const std::string& texels, int map) {
        // On a map 64 texels wide, 32 becomes 0.5.
        return fill("(%) / vec2(%.xy)", texels, get(Slot::MapSize, map));
    }

    std::string warp(const GXTevStage& stage) {
        const auto row = [&](int i) {
            // The uniforms are declared as ivec4, so the matrix rows travel as the bits of floats
            // and are turned back here.
            return fill("dot(intBitsToFloat(%.xyz), bend%)", m_part.get('F', Slot::Warp, stage.warpMatrix, 2, i),
                        stage.warp);
        };
        return fromTexels(fill("vec2(%, %)", row(0), row(1)), stage.map);
    }

    std::string texel(const GXTevStage& stage) {
        if (stage.map == GX_TEXMAP_NULL) return "ivec4(255)";
        std::string coord = place(stage.coord, stage.map);
        // The warp is added after the coordinate has been converted, so both count whole maps.
        if (stage.warp != GX_INDTEXSTAGE_NULL) coord += " + " + warp(stage);
        return fill("ivec4(texture(map%, %) * 255.0 + 0.5)%", stage.map, coord, swap(stage.texSwap));
    }

    // Here the swap is the table itself, not its number: two bits for each component, red lowest.
    // Binary 00000011 gives ".arrr". An unchanged order adds no text.
    static std::string swap(uint8_t packed) {
        if (packed == kNoSwap) return "";
        std::string result = ".";
        for (int i = 0; i < 4; ++i) result += "rgba"[packed >> 2 * i & 3];
        return result;
    }

    template <class Arg, class Text>
    static std::string combine(const GXCombine<Arg>& stage, Arg zero, const Text& argument) {
        const std::string result =
            stage.op >= GX_TEV_COMP_R8_GT ? compare(stage, argument) : sum(stage, zero, argument);
        // Even without the stage's clamp the result is held to the range of a register.
        return fill(stage.clamp ? "clamp(%, 0, 255)" : "clamp(%, -1024, 1023)", result);
    }

    // Both comparisons look at the first component, be it red or alpha.
    template <class Arg, class Text>
    static std::string compare(const GXCombine<Arg>& stage, const Text& argument) {
        // The comparison becomes 1 or 0 and multiplies c. With d = 10 and c = 40 the result is 50
        // where it holds and 10 elsewhere. a, b and c are cut to 8 bits, d keeps its sign and
        // range.
        return fill("% + (% & 255) * int((int(%) & 255) % (int(%) & 255))", argument(stage.d), argument(stage.c),
                    argument(stage.a), stage.op == GX_TEV_COMP_R8_GT ? ">" : "==", argument(stage.b));
    }

    template <class Arg, class Text>
    static std::string sum(const GXCombine<Arg>& stage, Arg zero, const Text& argument) {
        std::string result = argument(stage.d);
        // Mixing zero with zero gives zero whatever c is, so the term is left out, and c's
        // register is not counted as read.
        if (stage.a != zero || stage.b != zero) {
            result += fill(stage.op == GX_TEV_SUB ? " - mix8(%, %, %)" : " + mix8(%, %, %)", argument(stage.a),
                           argument(stage.b), argument(stage.c));
        }
        if (stage.bias != GX_TB_ZERO) result += stage.bias == GX_TB_ADDHALF ? " + 128" : " - 128";
        // Indexed by GXTevScale. The brackets make the scale apply to the bias too. The shift
        // rounds down, so -3 becomes -2.
        static constexpr const char* kScale[] = {"%", "(%) * 2", "(%) * 4", "(%) >> 1"};
        return fill(kScale[stage.scale], result);
    }

    std::string colorArg(GXTevColorArg arg, const GXTevStage& stage) {
        static constexpr const char* kFixed[] = {"tex.rgb",    "ivec3(tex.a)", "ras.rgb", "ivec3(ras.a)",
                                                 "ivec3(255)", "ivec3(128)",   "",        "ivec3(0)"};
        if (arg == GX_CC_KONST) return constant(stage.kColor, "rgb", "ivec3");
        if (arg >= GX_CC_TEXC) return kFixed[arg - GX_CC_TEXC];
        // Colours and alphas of the registers alternate in the enum: GX_CC_C1 is 4 and gives
        // reg2.rgb, GX_CC_A1 is 5 and gives reg2.a. The empty entry above belongs to GX_CC_KONST,
        // which has returned by now.
        return arg % 2 ? fill("ivec3(%)", reg(arg / 2, "a")) : reg(arg / 2, "rgb");
    }

    std::string alphaArg(GXTevAlphaArg arg, const GXTevStage& stage) {
        static constexpr const char* kFixed[] = {"tex.a", "ras.a", "", "0"};
        if (arg == GX_CA_KONST) return constant(stage.kAlpha, "a", "int");
        return arg >= GX_CA_TEXA ? kFixed[arg - GX_CA_TEXA] : reg(arg, "a");
    }

    // Register inputs must go through here, because this notes a read that comes before any write.
    // Colour and alpha are tracked apart: the alpha of register 2 is bit 6. Either one makes the
    // whole register start from the state.
    std::string reg(int index, const char* part) {
        const int bit = (*part == 'a' ? 16 : 1) << index;
        if (!(m_written & bit)) m_readFirst |= 1 << index;
        return fill("reg%.%", index, part);
    }

    std::string constant(GXTevKSel selection, const char* part, const char* type) {
        // Rounds eighths of 255: GX_TEV_K_1_2 is 4 and gives (4 * 255 + 4) / 8 = 128, GX_TEV_K_1
        // gives 255.
        if (selection <= GX_TEV_K_1_8) return fill("%(%)", type, ((8 - selection) * 255 + 4) / 8);
        if (selection <= GX_TEV_K3) return fill("%.%", get(Slot::Constant, selection - GX_TEV_K0), part);
        // The enum runs through the four constants for each component. GX_TEV_K2_B is 10 after
        // GX_TEV_K0_R: 10 % 4 picks constant 2, 10 / 4 picks blue.
        const int component = selection - GX_TEV_K0_R;
        return fill("%(%.%)", type, get(Slot::Constant, component % 4), std::string(1, "rgba"[component / 4]));
    }

    void alphaTest() {
        static constexpr const char* kPasses[] = {"false",           "result.a < %.x", "result.a == %.x",
                                                  "result.a <= %.x", "result.a > %.x", "result.a != %.x",
                                                  "result.a >= %.x"};
        // Must come before the lookup, as kPasses has no entry for GX_ALWAYS.
        if (m_key.alphaTest == GX_ALWAYS) return;
        m_body += fill("    if (!(%)) discard;\n", fill(kPasses[m_key.alphaTest], get(Slot::Reference)));
    }

    // Only a reference, so the key has to outlive the writer.
    const ShaderKey& m_key;
    ShaderPart m_part;
    std::string m_body;
    int m_written = 0;    // bits: the registers' colours, from 16 their alphas
    int m_readFirst = 0;  // bits: registers
};

}  // namespace

ShaderPart writeFragmentPart(const ShaderKey& key) { return FragmentWriter(key).write(); }

}  // namespace gx
