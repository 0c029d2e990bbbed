/*
 * Reduces the drawing state to a key that is equal for draws which can share a shader.
 * makeShaderKey starts from an empty key and takes over the active stages; makeStage resets what a
 * stage doesn't read, and useCoord and useChannel then add only the coordinates and channels that
 * are left. Comparison and hash work on the key's raw bytes, so a field that is left unlevelled
 * splits one shader into several.
 */
#include "platform/gx/ShaderKey.h"

#include <cstring>
#include <span>

namespace gx {
namespace {

template <class Arg>
bool reads(const GXCombine<Arg>& combine, Arg arg) {
    return combine.a == arg || combine.b == arg || combine.c == arg || combine.d == arg;
}

// The table that maps each component to itself gives 0 | 1 << 2 | 2 << 4 | 3 << 6 = 0b11100100,
// which is kNoSwap.
uint8_t pack(const GXSwapTable& table) { return uint8_t(table.r | table.g << 2 | table.b << 4 | table.a << 6); }

// Works on a copy of the stage. The order matters: the map is settled before the warp and texSwap
// are judged by it, and the channel before rasSwap.
GXTevStage makeStage(const State& state, GXTevStage stage) {
    const bool texture =
        reads(stage.color, GX_CC_TEXC) || reads(stage.color, GX_CC_TEXA) || reads(stage.alpha, GX_CA_TEXA);
    const bool channel =
        reads(stage.color, GX_CC_RASC) || reads(stage.color, GX_CC_RASA) || reads(stage.alpha, GX_CA_RASA);
    if (!texture || stage.map == GX_TEXMAP_NULL) stage.coord = stage.map = GX_TEXMAP_NULL;
    if (stage.coord >= state.gens) stage.coord = GX_TEXCOORD_NULL;
    // A warp stays only if the stage reads a map and the indirect stage is active with a map and a
    // generated coordinate; makeShaderKey relies on this when it passes that coordinate to
    // useCoord.
    if (stage.map == GX_TEXMAP_NULL || stage.warp >= state.indirects ||
        state.indirect[stage.warp].map == GX_TEXMAP_NULL || state.indirect[stage.warp].coord >= state.gens) {
        stage.warp = GX_INDTEXSTAGE_NULL;
        stage.warpMatrix = 0;
    }
    if (!channel || stage.channel >= state.channels) stage.channel = GX_COLOR_NULL;
    // Up to here texSwap is a table number; from here on it holds the packed table itself, so
    // equal tables under different numbers give the same key.
    stage.texSwap = stage.map == GX_TEXMAP_NULL ? kNoSwap : pack(state.swap[stage.texSwap]);
    stage.rasSwap = stage.channel == GX_COLOR_NULL ? kNoSwap : pack(state.swap[stage.rasSwap]);
    if (!reads(stage.color, GX_CC_KONST)) stage.kColor = GX_TEV_K_1;
    if (!reads(stage.alpha, GX_CA_KONST)) stage.kAlpha = GX_TEV_K_1;
    return stage;
}

void useCoord(ShaderKey& key, const State& state, const VertexFormat& format, int coord) {
    GXTexGen& gen = key.gen[coord];
    gen = state.gen[coord];
    if (gen.source >= GX_TG_TEX0) {
        const int index = gen.source - GX_TG_TEX0;
        if (format.coord[index] != VertexFormat::kAbsent) key.coords |= uint8_t(1 << index);
        // The fixed point is moved by a matrix, which is then needed in any case.
        if (format.coordFraction > 0) gen.matrix = GX_TEXMTX0;
    } else if (gen.source == GX_TG_NRM) {
        // Plain assignment can't undo what useChannel has set, since both ask the same format.
        key.normals = format.normal != VertexFormat::kAbsent;
    }
    // Only whether there is a matrix shapes the shader; which one it is reaches it as numbers, so
    // GX_TEXMTX3 becomes GX_TEXMTX0.
    if (gen.matrix != GX_IDENTITY) gen.matrix = GX_TEXMTX0;
}

void useChannel(ShaderKey& key, const State& state, const VertexFormat& format, int index) {
    const GXChannel& channel = state.channel[index];
    const bool colored = format.color[index] != VertexFormat::kAbsent;
    key.channel[index] = {true, channel.lit, channel.lit && channel.prelit && colored, channel.material};
    // The vertex colour counts as read if it is the material or part of it, or if it is added to
    // the light as prelit.
    if (colored && (key.channel[index].prelit || channel.material != GX_SRC_REG)) key.colors |= uint8_t(1 << index);
    if (channel.lit && format.normal != VertexFormat::kAbsent) key.normals = true;
}

}  // namespace

ShaderKey makeShaderKey(const State& state, const VertexFormat& format) {
    static constexpr ShaderKey kEmpty{};
    // Stages, coordinates and channels that the loop doesn't reach keep these defaults, which
    // makes them equal in all keys.
    ShaderKey key = kEmpty;
    key.stages = state.stages;
    key.alphaTest = state.alphaTest.function;
    key.fog = state.fog.type;
    for (int i = 0; i < state.stages; ++i) {
        const GXTevStage& stage = key.stage[i] = makeStage(state, state.stage[i]);
        if (stage.coord != GX_TEXCOORD_NULL) useCoord(key, state, format, stage.coord);
        if (stage.channel != GX_COLOR_NULL) useChannel(key, state, format, stage.channel);
        if (stage.warp == GX_INDTEXSTAGE_NULL) continue;
        key.indirect[stage.warp] = state.indirect[stage.warp];
        useCoord(key, state, format, key.indirect[stage.warp].coord);
    }
    return key;
}

// Comparing bytes is valid because the type has no padding, which the static_assert beside it
// ensures.
bool ShaderKey::operator==(const ShaderKey& other) const { return std::memcmp(this, &other, sizeof(*this)) == 0; }

uint8_t ShaderKey::usedCoords() const {
    uint8_t coords = 0;
    for (const GXTevStage& stage : std::span(this->stage, stages)) {
        if (stage.coord != GX_TEXCOORD_NULL) coords |= uint8_t(1 << stage.coord);
    }
    // Unused indirect stages need no test of their own, as makeShaderKey leaves them as in an
    // empty key.
    for (const GXIndStage& stage : indirect) {
        if (stage.coord != GX_TEXCOORD_NULL) coords |= uint8_t(1 << stage.coord);
    }
    return coords;
}

uint8_t ShaderKey::usedMaps() const {
    uint8_t maps = 0;
    for (const GXTevStage& stage : std::span(this->stage, stages)) {
        if (stage.map != GX_TEXMAP_NULL) maps |= uint8_t(1 << stage.map);
    }
    for (const GXIndStage& stage : indirect) {
        if (stage.map != GX_TEXMAP_NULL) maps |= uint8_t(1 << stage.map);
    }
    return maps;
}

size_t ShaderKeyHash::operator()(const ShaderKey& key) const {
    uint64_t words[sizeof(ShaderKey) / 8], hash = 0;
    std::memcpy(words, &key, sizeof(key));
    // Multiplication and shift bind before the xor between them, so the old hash's upper bits are
    // mixed into the lower ones of the product.
    for (uint64_t word : words) hash = (hash ^ word) * 0x9E3779B97F4A7C15 ^ hash >> 29;
    return hash;
}

}  // namespace gx
