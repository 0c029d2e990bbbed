// Lines, boxes and texts that developers put into the picture. So far nothing is drawn: a text goes to the log, unless
// it is the same as the last.
#pragma once

#include <cstdint>

struct RwMatrixTag;
struct NVec3;

namespace DebugLib {

struct Col {
    uint8_t red, green, blue, alpha;
};
inline constexpr Col g_colWhite = {255, 255, 255, 255}, g_colRed = {255, 0, 0, 255};

void Print(const char* format, ...) __attribute__((format(printf, 1, 2)));
void Print(Col colour, const char* format, ...) __attribute__((format(printf, 2, 3)));
void PrintXY(float x, float y, Col colour, const char* format, ...) __attribute__((format(printf, 4, 5)));
inline void PrintXYZ(float /*x*/, float /*y*/, float /*z*/, const char* /*format*/, ...) {}
inline void Box(const RwMatrixTag& /*unitCube*/, Col) {}
inline void Line2d(float /*x1*/, float /*y1*/, float /*x2*/, float /*y2*/, Col) {}
inline void Box2d(float /*x*/, float /*y*/, float /*width*/, float /*height*/, Col) {}

inline void PrintXY(float /*x*/, float /*y*/, Col, unsigned /*size*/, const char* /*format*/, ...) {}
inline void Print(float /*seconds*/, Col, const char* /*format*/, ...) {}
inline void Line(const NVec3&, const NVec3&, Col) {}
inline void Triangle(const NVec3&, const NVec3&, const NVec3&, Col) {}
inline void Sphere(const NVec3& /*centre*/, float /*radius*/, Col) {}

inline void RenderPrimitivesOnly() {}
inline void RenderTextOnly() {}

}  // namespace DebugLib
