/*
 * Records graphics settings in a single State that lasts for the whole program; nothing here calls
 * OpenGL. The setters overwrite their own fields and leave the rest, so a setting holds until it
 * is set again. Textures, lights and matrices are stored as copies of what is passed, while a
 * texture object still points to its Texture. A few setters are built from others and reset what
 * those cover, so more specific calls must come after them. Indices are used as given and must lie
 * within the arrays.
 */
#include "platform/gx/gx.h"

#include <cmath>

namespace gx {

State& state() {
    // Made at the first call, so it is ready even for calls during static initialization.
    static State state;
    return state;
}

}  // namespace gx

using gx::state;

void GXSetNumTevStages(int count) { state().stages = uint8_t(count); }

void GXSetTevOp(int stage, GXTevMode mode) {
    // The first stage has no result before it to work on and takes the rasterized colour instead.
    const bool first = stage == 0;
    const GXTevColorArg color = first ? GX_CC_RASC : GX_CC_CPREV;
    const GXTevAlphaArg alpha = first ? GX_CA_RASA : GX_CA_APREV;
    // The combiner computes d + (1 - c) * a + c * b. GX_MODULATE puts the texture in b and the
    // colour in c, which leaves their product: 0.5 and 0.5 give 0.25. The other two modes put
    // their input in d and zero in the rest.
    switch (mode) {
        case GX_MODULATE:
            GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_TEXC, color, GX_CC_ZERO);
            GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_TEXA, alpha, GX_CA_ZERO);
            break;
        case GX_REPLACE:
            GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, GX_CC_TEXC);
            GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_TEXA);
            break;
        case GX_PASSCLR:
            GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, color);
            GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, alpha);
            break;
    }
    // The result goes where the next stage's GX_CC_CPREV and GX_CA_APREV read it. Any earlier
    // operation, bias, scale or output of this stage is lost, so a special one must be set
    // afterwards.
    GXSetTevColorOp(stage, GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
    GXSetTevAlphaOp(stage, GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
}

void GXSetTevOrder(int stage, uint8_t coord, uint8_t map, GXChannelID channel) {
    GXTevStage& s = state().stage[stage];
    s.coord = coord;
    s.map = map;
    s.channel = channel;
    // A stage that is to have a warp needs GXSetTevIndWarp after this call.
    GXSetTevDirect(stage);  // nobody inherits a warp
}

void GXSetTevColorIn(int stage, GXTevColorArg a, GXTevColorArg b, GXTevColorArg c, GXTevColorArg d) {
    auto& combine = state().stage[stage].color;
    combine.a = a;
    combine.b = b;
    combine.c = c;
    combine.d = d;
}

void GXSetTevAlphaIn(int stage, GXTevAlphaArg a, GXTevAlphaArg b, GXTevAlphaArg c, GXTevAlphaArg d) {
    auto& combine = state().stage[stage].alpha;
    combine.a = a;
    combine.b = b;
    combine.c = c;
    combine.d = d;
}

namespace {

// A template because colour and alpha inputs are different types, though the fields set here are
// the same.
template <class Arg>
void setOp(GXCombine<Arg>& combine, GXTevOp op, GXTevBias bias, GXTevScale scale, bool clamp, GXTevRegID out) {
    combine.op = op;
    combine.bias = bias;
    combine.scale = scale;
    combine.clamp = clamp;
    combine.out = out;
}

}  // namespace

void GXSetTevColorOp(int stage, GXTevOp op, GXTevBias bias, GXTevScale scale, bool clamp, GXTevRegID out) {
    setOp(state().stage[stage].color, op, bias, scale, clamp, out);
}

void GXSetTevAlphaOp(int stage, GXTevOp op, GXTevBias bias, GXTevScale scale, bool clamp, GXTevRegID out) {
    setOp(state().stage[stage].alpha, op, bias, scale, clamp, out);
}

void GXSetTevSwapMode(int stage, int rasTable, int texTable) {
    state().stage[stage].rasSwap = uint8_t(rasTable);
    state().stage[stage].texSwap = uint8_t(texTable);
}

void GXSetTevSwapModeTable(int table, GXTevColorChan r, GXTevColorChan g, GXTevColorChan b, GXTevColorChan a) {
    state().swap[table] = {r, g, b, a};
}

void GXSetTevKColorSel(int stage, GXTevKSel selection) { state().stage[stage].kColor = selection; }
void GXSetTevKAlphaSel(int stage, GXTevKSel selection) { state().stage[stage].kAlpha = selection; }
void GXSetTevKColor(int constant, GXColor color) { state().k[constant] = color; }
// Writes the same registers as GXSetTevColorS10; whichever comes last counts.
void GXSetTevColor(GXTevRegID reg, GXColor color) { state().reg[reg] = {color.r, color.g, color.b, color.a}; }
void GXSetTevColorS10(GXTevRegID reg, GXColorS10 color) { state().reg[reg] = color; }

void GXSetNumIndStages(int count) { state().indirects = uint8_t(count); }
void GXSetIndTexOrder(int indirect, uint8_t coord, uint8_t map) { state().indirect[indirect] = {coord, map}; }

void GXSetIndTexMtx(int matrix, const GXIndMtx& values, int exponent) {
    state().warp[matrix] = values;
    for (auto& row : state().warp[matrix].m) {
        // Each value is multiplied by 2 to the power of the exponent: 0.5 with an exponent of 2 is
        // stored as 2. This happens in the stored copy, so the caller's matrix can be loaded
        // again.
        for (float& value : row) value = std::ldexp(value, exponent);
    }
}

void GXSetTevIndWarp(int stage, int indirect, int matrix) {
    state().stage[stage].warp = uint8_t(indirect);
    state().stage[stage].warpMatrix = uint8_t(matrix);
}

// The null stage stands for no warp, and the matrix number is then just a filler.
void GXSetTevDirect(int stage) { GXSetTevIndWarp(stage, GX_INDTEXSTAGE_NULL, 0); }

void GXSetNumTexGens(int count) { state().gens = uint8_t(count); }

void GXSetTexCoordGen(int coord, GXTexGenType type, GXTexGenSrc source, GXTexMtx matrix) {
    // The texels flag is left alone, so it outlasts a change of the generator and can be set
    // before or after it.
    GXTexGen& gen = state().gen[coord];
    gen.type = type;
    gen.source = source;
    gen.matrix = matrix;
}

void GXSetTexCoordScaleManually(int coord, bool texels) { state().gen[coord].texels = texels; }
// Three ids make one matrix, one for each row, so GX_TEXMTX0 + 3 goes to the second place.
// fillTexMatrix divides in the same way.
void GXLoadTexMtxImm(const Mtx& matrix, GXTexMtx id) { state().tex[(id - GX_TEXMTX0) / 3] = matrix; }

// The whole object is replaced, so filter, bias and anisotropy return to their defaults;
// GXInitTexObjLOD has to come after this.
void GXInitTexObj(GXTexObj* object, const gx::Texture* texture, GXTexWrapMode wrapS, GXTexWrapMode wrapT) {
    *object = {texture, wrapS, wrapT};
}

void GXInitTexObjLOD(GXTexObj* object, GXTexFilter filter, float bias, GXAnisotropy anisotropy) {
    object->filter = filter;
    object->lodBias = bias;
    object->anisotropy = anisotropy;
}

// Later changes to the caller's object have no effect until it is loaded again. The destructor of
// Texture clears the pointer in this copy but not in the caller's.
void GXLoadTexObj(const GXTexObj& object, int map) { state().map[map] = object; }

void GXSetNumChans(int count) { state().channels = uint8_t(count); }

void GXSetChanCtrl(GXChannelID channel, bool lit, GXColorSrc material, uint8_t lights, bool prelit) {
    // The ambient and material colours are separate settings and stay as they were.
    GXChannel& c = state().channel[channel];
    c.lit = lit;
    c.material = material;
    c.lights = lights;
    c.prelit = prelit;
}

void GXSetChanAmbColor(GXChannelID channel, GXColor color) { state().channel[channel].ambientColor = color; }
void GXSetChanMatColor(GXChannelID channel, GXColor color) { state().channel[channel].materialColor = color; }
void GXLoadLightObjImm(const GXLightObj& light, int index) { state().light[index] = light; }

void GXLoadPosMtxImm(const Mtx& matrix) { state().position = matrix; }
void GXLoadNrmMtxImm(const Mtx& matrix) { state().normal = matrix; }
void GXSetProjection(const GXProjection& projection) { state().projection = projection; }
// Refers to the live state: to restore a projection later, the caller must copy it before setting
// another.
const GXProjection& GXGetProjectionv() { return state().projection; }
void GXSetViewport(const gx::Rect& rect) { state().viewport = rect; }
void GXSetScissor(const gx::Rect& rect) { state().scissor = rect; }
// A default Mtx is the identity.
void C_MTXIdentity(Mtx* matrix) { *matrix = {}; }

GXProjection C_MTXOrtho(float top, float bottom, float left, float right, float near, float far) {
    // The type, then p1 to p6 as fillClip reads them: a scale and an offset for each of x, y and
    // z. From left 0 to right 640, x = 320 gives 320 * 2 / 640 - 1 = 0. Opposite edges must
    // differ, or the division is by zero.
    return {GX_ORTHOGRAPHIC,
            2 / (right - left),
            -(right + left) / (right - left),
            2 / (top - bottom),
            -(top + bottom) / (top - bottom),
            -2 / (far - near),
            -(far + near) / (far - near)};
}

GXProjection C_MTXFrustum(float top, float bottom, float left, float right, float near, float far) {
    // Here the second number of x and of y is multiplied by z and not added as it is. Near and far
    // are positive distances and become -1 and 1: with 1 and 3 the last two numbers are -2 and -3,
    // so z = -3 gives (6 - 3) / 3 = 1 after the division by w.
    return {GX_PERSPECTIVE,
            2 * near / (right - left),
            (right + left) / (right - left),
            2 * near / (top - bottom),
            (top + bottom) / (top - bottom),
            -(far + near) / (far - near),
            -2 * far * near / (far - near)};
}

void GXSetAlphaCompare(GXCompare function, uint8_t reference) { state().alphaTest = {function, reference}; }
void GXSetFog(GXFogType type, float start, float end, GXColor color) { state().fog = {type, start, end, color}; }
// The stored order differs from that of the parameters: the write flag comes before the function.
void GXSetZMode(bool test, GXCompare function, bool write) { state().depth = {test, write, function}; }

void GXSetBlendMode(GXBlendMode mode, GXBlendFactor source, GXBlendFactor destination) {
    state().blend = {mode, source, destination};
}

// Colour and alpha have separate switches, so one can be drawn while the other is kept.
void GXSetColorUpdate(bool update) { state().colorUpdate = update; }
void GXSetAlphaUpdate(bool update) { state().alphaUpdate = update; }
void GXSetCullMode(GXCullMode mode) { state().cull = mode; }
