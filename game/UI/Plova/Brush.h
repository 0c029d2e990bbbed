// What colours a box. Points run from (0, 0) at its top left to (1, 1).
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace Plova {

constexpr RwRGBA InitRwRGBA(RwUInt8 red, RwUInt8 green, RwUInt8 blue, RwUInt8 alpha) {
    return {red, green, blue, alpha};
}
inline constexpr RwRGBA kWhite = InitRwRGBA(255, 255, 255, 255), kBlack = InitRwRGBA(0, 0, 0, 255);

class Brush {
public:
    virtual ~Brush() = default;
    virtual bool IsFullyTransparent() const { return false; }
    virtual RwRGBA GetColourAtPoint(float /*x*/, float /*y*/) const { return kBlack; }
    // This goes through the virtual overload, so a brush overrides only that one and both agree.
    RwRGBA GetColourAtPoint(RwV2d point) const { return GetColourAtPoint(point.x, point.y); }
};

class NullBrush : public Brush {
public:
    // The colour is still the inherited black, so only this answer tells that nothing is to be
    // seen.
    bool IsFullyTransparent() const override { return true; }
};

class SolidBrush : public Brush {
public:
    explicit SolidBrush(RwRGBA colour) : Colour(colour) {}
    using Brush::GetColourAtPoint;
    // An override hides the base's overload that takes a point; the using line above keeps it
    // callable here.
    RwRGBA GetColourAtPoint(float, float) const override { return Colour; }

    RwRGBA Colour;
};

enum EStdColours { ECol_White, ECol_Black, NumStdCols };

class BrushPool {
public:
    static const Brush* GetStdBrush(EStdColours colour) { return &StdBrs[colour]; }

    // The entries must follow the order of EStdColours, which indexes them. They last as long as
    // the program, so pointers to them need no owner.
    static inline const SolidBrush StdBrs[NumStdCols] = {SolidBrush(kWhite), SolidBrush(kBlack)};
    static inline const NullBrush NullBr{};
};

}  // namespace Plova
