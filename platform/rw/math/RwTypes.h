// The engine's plain types. Their layout is part of the files that hold them, so it never changes.
#pragma once

#include <cstddef>
#include <cstdint>

using RwReal = float;
using RwInt32 = int32_t;
using RwUInt32 = uint32_t;
using RwInt16 = int16_t;
using RwUInt16 = uint16_t;
using RwUInt8 = uint8_t;
using RwChar = char;
using RwBool = int32_t;

struct RwV2d {
    RwReal x = 0, y = 0;
};

struct RwV3d {
    RwReal x = 0, y = 0, z = 0;
};

struct RwRGBA {
    RwUInt8 red = 0, green = 0, blue = 0, alpha = 0;
    bool operator==(const RwRGBA&) const = default;
};

struct RwRGBAReal {
    RwReal red = 0, green = 0, blue = 0, alpha = 0;
};

struct RwLine {
    RwV3d start, end;
};

struct RwSphere {
    RwV3d center;
    RwReal radius = 0;
};

struct RwBBox {
    RwV3d sup, inf;
};

struct RwPlane {
    RwV3d normal;
    RwReal distance = 0;
};

// How a new transformation joins the one that is there.
enum RwOpCombineType { rwCOMBINEREPLACE, rwCOMBINEPRECONCAT, rwCOMBINEPOSTCONCAT };
