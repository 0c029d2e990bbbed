// The part of the state that a shader is built for. What the draw doesn't use is levelled, so that it finds the same
// shader.
#pragma once

#include <cstddef>
#include <type_traits>

#include "platform/gx/VertexBuffer.h"

namespace gx {

struct ChannelKey {
    bool used = false, lit = false, prelit = false;
    GXColorSrc material = GX_SRC_REG;
};

struct ShaderKey {
    GXTevStage stage[GX_MAX_TEVSTAGE];        // the swaps are not table numbers but two bits a component, red lowest
    GXTexGen gen[GX_MAX_TEXCOORD];            // a matrix is GX_IDENTITY or GX_TEXMTX0
    GXIndStage indirect[GX_MAX_INDTEXSTAGE];  // without a map where no stage is warped by it
    ChannelKey channel[2];
    uint8_t stages = 0;
    uint8_t coords = 0, colors = 0;  // bits: what the vertex has of what is read
    bool normals = false;
    GXCompare alphaTest = GX_ALWAYS;
    GXFogType fog = GX_FOG_NONE;
    uint8_t pad[6] = {};

    bool operator==(const ShaderKey& other) const;
    uint8_t usedCoords() const;  // bits
    uint8_t usedMaps() const;
};
static_assert(sizeof(ShaderKey) % 8 == 0 && std::has_unique_object_representations_v<ShaderKey>);

struct ShaderKeyHash {
    size_t operator()(const ShaderKey& key) const;
};

ShaderKey makeShaderKey(const State& state, const VertexFormat& format);

inline constexpr uint8_t kNoSwap = 0b11100100;

}  // namespace gx
