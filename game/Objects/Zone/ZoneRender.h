// What developers can change in a zone's picture, and what they can make visible.
#pragma once

namespace ZoneRender {

inline int g_alphaRef = 169;  // opaque passes draw what has more alpha
inline bool g_sortSkyDome = true;

// The water's look.
inline bool g_useFogOnWater = false, g_overrideWaterColor = false;
inline float g_waterTransparency = 1;
inline float g_waterColorR = 0.627f, g_waterColorG = 0.627f, g_waterColorB = 0.78f;

void AddDebugEntries();

}  // namespace ZoneRender
