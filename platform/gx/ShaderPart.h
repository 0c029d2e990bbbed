// Writes the two parts of a shader for one configuration of the state; the fragment part counts in integers as the
// chip.
//
// Each part reads its numbers from one array, V in the vertex and F in the fragment part, and its slots say what lies
// where. A lit vertex part also reads the lights from L.
#pragma once

#include <string>
#include <string_view>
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
        Lights,     // where the first channel's lights begin and end, then the second's
        TexMatrix,  // 3 rows; index: coordinate
        Depth,      // the row from object space to the share of fog
        // F, in integers
        Register,  // index
        Constant,  // index
        FogColor,
        Reference,  // of the alpha test
        MapSize,    // in the texels that the callers count; index: map
        Warp,       // 2 rows that hold the bits of floats; index: matrix
    };
    Kind kind;
    uint8_t index;
    uint8_t at;  // where it begins in the array
};

struct ShaderPart {
    std::string text;
    std::vector<Slot> slots;
    int rows = 0;  // the array's size

    // The element of the array that holds the slot's row, such as "V[3]"; the first call makes room for all its rows.
    std::string get(char array, Slot::Kind kind, int index = 0, int size = 1, int row = 0);
    std::string declaration(char array, const char* type) const;
};

ShaderPart writeVertexPart(const ShaderKey& key);
ShaderPart writeFragmentPart(const ShaderKey& key);

inline constexpr int kLightRows = 3;  // of L for each light
inline constexpr int kMostLightRows = 2 * GX_MAX_LIGHT * kLightRows;

// The pattern with its percent signs replaced, one after the other.
inline std::string toText(int number) { return std::to_string(number); }
inline std::string toText(std::string_view text) { return std::string(text); }
std::string fillPattern(std::string_view pattern, const std::string* texts);
template <class... Args>
std::string fill(std::string_view pattern, const Args&... args) {
    const std::string texts[] = {toText(args)...};
    return fillPattern(pattern, texts);
}

}  // namespace gx
