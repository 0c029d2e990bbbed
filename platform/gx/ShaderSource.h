// Writes the shader of one configuration of the combiner, in integers as the chip counts.
//
// A shader reads its numbers from two arrays, V in the vertex and F in the fragment part; the slots say what lies
// there.
#pragma once

#include <string>
#include <vector>

#include "platform/gx/ShaderKey.h"

namespace gx {

struct Slot {
    enum Kind : uint8_t {
        // V, in floats
        Clip,       // 4 columns from object to clip space
        Eye,        // 3 rows from object to eye space
        Normal,     // 3 rows
        Ambient,    // index: channel
        Material,   // index: channel
        Lights,     // first and number of the first channel's lights, then of the second's
        TexMatrix,  // 3 rows; index: coordinate
        Depth,      // the row from object space to the fog's share
        // F, in integers
        Register,  // index
        Constant,  // index
        FogColor,
        Reference,  // of the alpha test
    };
    Kind kind;
    uint8_t index;
    uint8_t at;  // where it begins in the array
};

struct ShaderSource {
    std::string vertex, fragment;
    std::vector<Slot> vertexSlots, fragmentSlots;
    int vertexRows = 0, fragmentRows = 0;  // the arrays' sizes
    uint8_t maps = 0;                      // bits: the textures it reads
};

ShaderSource writeShader(const ShaderKey& key);

inline constexpr int kLightRows = 3;  // of the array L for each light
inline constexpr int kMostLightRows = 2 * GX_MAX_LIGHT * kLightRows;

}  // namespace gx
