// Lines, boxes and texts that developers put into the picture, from logic and render code alike.
//
// A shape is drawn once, at the end of the next scene; what finds no room in its queue is dropped. A text is drawn
// once, or for its seconds. One without a place, or with a negative x or y, joins the list at the left, which the stick
// scrolls while C is held. Main thread only. In game_final nothing happens and all answers are "no".
#pragma once

#include <cstdint>

#include "game/System/Core/ForDevelopers.h"
#include "platform/rw/math/RwTypes.h"

struct NVec3;
struct RpSpline;
struct RwMatrixTag;

namespace DebugLib {

struct Col {
    uint8_t red, green, blue, alpha;

    constexpr operator RwRGBA() const { return {red, green, blue, alpha}; }
    Col Scaled(float factor) const;  // all but the alpha
};
inline constexpr Col g_colRed = {255, 0, 0, 255}, g_colGreen = {0, 255, 0, 255}, g_colYellow = {255, 255, 0, 255},
                     g_colBlue = {0, 0, 255, 255}, g_colWhite = {255, 255, 255, 255}, g_colNull = {0, 0, 0, 0};
inline constexpr Col g_colBlack = {0, 255, 255, 255};  // shown as cyan

// In the world.
FOR_DEVELOPERS(void, Line(const NVec3& from, const NVec3& to, Col colour));
FOR_DEVELOPERS(void, Line(const NVec3& from, const NVec3& to, Col fromColour, Col toColour));
FOR_DEVELOPERS(void, Box(const NVec3& min, const NVec3& max, Col colour));  // its edges
FOR_DEVELOPERS(void, Box(const RwMatrixTag& unitCube, Col colour));         // faces, and darker edges
FOR_DEVELOPERS(void, Sphere(const NVec3& centre, float radius, Col colour));
FOR_DEVELOPERS(void, Ring(const NVec3& centre, float radius, Col colour));  // level
FOR_DEVELOPERS(void, Cylinder(const NVec3& up, const NVec3& centre, float radius, float halfHeight, Col colour));
FOR_DEVELOPERS(void, Triangle(const NVec3& a, const NVec3& b, const NVec3& c, Col colour));
FOR_DEVELOPERS(void, Arrow(const NVec3& from, const NVec3& to, Col colour));
FOR_DEVELOPERS(void, Spline(const RpSpline* spline, Col colour));

// Boxes are filled. Box2d measures in the interface's virtual screen, everything else in pixels, texts too.
FOR_DEVELOPERS(void, Box2d(float x, float y, float width, float height, Col colour));
FOR_DEVELOPERS(void, Box2d(const NVec3& corner, const NVec3& opposite, Col colour));
FOR_DEVELOPERS(void, PixelBox2d(float x, float y, float width, float height, Col colour));
FOR_DEVELOPERS(void, Line2d(float x1, float y1, float x2, float y2, Col colour));

// Texts have a black outline and stand on their y, but for the first form, which is plain and hangs from it.
[[gnu::format(printf, 5, 6)]] FOR_DEVELOPERS(void, PrintXY(float x, float y, Col colour, unsigned size,
                                                           const char* format, ...));
[[gnu::format(printf, 4, 5)]] FOR_DEVELOPERS(void, PrintXY(float x, float y, Col colour, const char* format, ...));
[[gnu::format(printf, 3, 4)]] FOR_DEVELOPERS(void, PrintXY(float x, float y, const char* format, ...));
[[gnu::format(printf, 4, 5)]] FOR_DEVELOPERS(void, PrintXYZ(float x, float y, float z, const char* format, ...));
[[gnu::format(printf, 3, 4)]] FOR_DEVELOPERS(void, Print(Col colour, float size, const char* format, ...));
[[gnu::format(printf, 2, 3)]] FOR_DEVELOPERS(void, Print(Col colour, const char* format, ...));
[[gnu::format(printf, 1, 2)]] FOR_DEVELOPERS(void, Print(const char* format, ...));
[[gnu::format(printf, 3, 4)]] FOR_DEVELOPERS(void, Print(float seconds, Col colour, const char* format, ...));
FOR_DEVELOPERS(void, SetTextScale(float size));  // of texts that name none

// Valid until the next call that formats. All texts are cut to 1023 characters.
[[gnu::format(printf, 1, 2)]] FOR_DEVELOPERS(const char*, BufferText(const char* format, ...));
[[gnu::format(printf, 1, 2)]] FOR_DEVELOPERS(void, LogTTY(const char* format, ...));

// The remote at the last tick.
enum ButtonType { btA, btB, btC, btZ, btUp, btDn, btLt, btRt, btMinus, btPlus, bt1, bt2, _btCount };
FOR_DEVELOPERS(bool, ButtonPressed(ButtonType button));
FOR_DEVELOPERS(bool, ButtonReleased(ButtonType button));
FOR_DEVELOPERS(bool, ButtonOn(ButtonType button));

// These only see to it that the list exists: the frame's messages have it drawn.
FOR_DEVELOPERS(void, RenderAll());
inline void RenderPrimitivesOnly() { RenderAll(); }
inline void RenderTextOnly() { RenderAll(); }

}  // namespace DebugLib
