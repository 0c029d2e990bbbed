// The framework's own overlays: plain text, the engine's figures, solid shapes, and the sectors that the camera sees.
// New code draws with DebugLib.
//
// Shapes stay until the next running tick, text until it is drawn; what finds no room is dropped. DisplayDebugTools
// draws it all. Only game_debug has them: elsewhere Triangle and Ellipsoid do nothing, and the rest doesn't link.
#pragma once

#include <cstdint>

#include "game/System/Core/Build.h"
#include "platform/rw/math/RwTypes.h"

struct RpWorld;
struct RwCamera;
struct RwMetrics;

namespace RWS::DebugTools {

void Open();
void Close();
void Reset();  // forgets the shapes

[[gnu::format(printf, 1, 2)]] void _Printf(const char* format, ...);
[[gnu::format(printf, 3, 4)]] void PrintfXY(int x, int y, const char* format, ...);  // with the next DumpPrintf
void PrintfMetrics(const RwMetrics* metrics);
void DumpPrintf();
const char* GetText();    // that waits
uint32_t GetFrameRate();  // measured over a second; 0 during the first

inline uint32_t PreTick_Time = 0, PostTick_Time = 0;  // milliseconds

void QueueTriangle(const RwV3d& a, const RwV3d& b, const RwV3d& c, RwRGBA colour);
void QueueEllipsoid(const RwV3d& centre, const RwV3d& radii, RwRGBA colour);
void DrawPolys();
void DrawEllipses();

// Of the world that the hook gives, or null.
void SetWorldHook(RpWorld* (*hook)());
void ShowAllSectors(RwCamera* camera);
void ShowAllLights(RwCamera* camera);

inline constexpr uint8_t kShapeAlpha = 128;

inline void Triangle(const RwV3d& a, const RwV3d& b, const RwV3d& c, uint8_t red, uint8_t green, uint8_t blue) {
    if constexpr (kDebug) QueueTriangle(a, b, c, {red, green, blue, kShapeAlpha});
}
inline void Ellipsoid(const RwV3d& centre, float rx, float ry, float rz, uint8_t red, uint8_t green, uint8_t blue) {
    if constexpr (kDebug) QueueEllipsoid(centre, {rx, ry, rz}, {red, green, blue, kShapeAlpha});
}

}  // namespace RWS::DebugTools
