// The game's three-component vector.
#pragma once

#include <cmath>

#include "platform/rw/math/RwTypes.h"

// Converts to and from RwV3d implicitly, so either can be passed where the other is expected.
struct NVec3 {
    float x = 0, y = 0, z = 0;

    constexpr NVec3() = default;
    constexpr NVec3(float x, float y, float z) : x(x), y(y), z(z) {}
    constexpr NVec3(const RwV3d& v) : x(v.x), y(v.y), z(v.z) {}
    constexpr operator RwV3d() const { return {x, y, z}; }

    constexpr NVec3 operator+(const NVec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr NVec3 operator-(const NVec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr NVec3 operator-() const { return {-x, -y, -z}; }
    constexpr NVec3 operator*(float s) const { return {x * s, y * s, z * s}; }
    // Doesn't test s: dividing by 0 gives infinities or NaN, so callers check first, as Normalize
    // does.
    constexpr NVec3 operator/(float s) const { return {x / s, y / s, z / s}; }
    constexpr NVec3& operator+=(const NVec3& o) { return *this = *this + o; }
    constexpr NVec3& operator-=(const NVec3& o) { return *this = *this - o; }
    constexpr NVec3& operator*=(float s) { return *this = *this * s; }
    // Compares exactly, with no tolerance; a vector that holds a NaN isn't even equal to itself.
    constexpr bool operator==(const NVec3&) const = default;

    // Saves the root when lengths are only compared, but the limit must then be squared too: (3,
    // 4, 0) gives 25 here and 5 from Length.
    constexpr float SquaredLength() const { return DotProduct(*this); }
    float Length() const { return std::sqrt(SquaredLength()); }
    constexpr float SquareDistance(const NVec3& o) const { return (*this - o).SquaredLength(); }
    // Zero stays zero.
    void Normalize() {
        const float length = Length();
        // A vector so short that its square underflows to 0 is left alone as well.
        if (length > 0) *this = *this / length;
    }
    constexpr float DotProduct(const NVec3& o) const { return x * o.x + y * o.y + z * o.z; }
    // The order counts: x cross y is z, y cross x is -z.
    constexpr NVec3 CrossProduct(const NVec3& o) const {
        return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x};
    }
    // The product is complete before out is written, so out may be either operand.
    constexpr void CrossProduct(const NVec3& o, NVec3& out) const { out = CrossProduct(o); }
    // Turns x towards z: a quarter turn takes (1, 0, 0) to (0, 0, 1), and y stays.
    void RotateAboutOriginInXZPlane(float radians) {
        const float c = std::cos(radians), s = std::sin(radians);
        *this = {x * c - z * s, y, x * s + z * c};
    }
};

// Sums with the engine's vectors: exact, so that they mean the same whether or not the engine's own are included.
constexpr NVec3 operator+(const NVec3& a, const RwV3d& b) { return a + NVec3(b); }
// A member operator doesn't convert its left operand, so this order needs a function of its own.
constexpr NVec3 operator+(const RwV3d& a, const NVec3& b) { return NVec3(a) + b; }
constexpr NVec3 operator-(const NVec3& a, const RwV3d& b) { return a - NVec3(b); }
constexpr NVec3 operator-(const RwV3d& a, const NVec3& b) { return NVec3(a) - b; }

inline constexpr NVec3 GLOBAL_UP_VECTOR{0, 1, 0};
