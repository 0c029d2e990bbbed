// Materials whose texture coordinates are animated. There are none yet.
#pragma once

#include <vector>

struct RpMaterial;
struct RpWorld;
using BravelT1MaterialList = std::vector<RpMaterial*>;

inline BravelT1MaterialList BravelT1EffectBuildUVAnimMaterialsList4W(RpWorld*) { return {}; }
inline void BravelT1EffectAddUVAnimTime(const BravelT1MaterialList&, float) {}
inline void BravelT1EffectUVAnimUpdate(const BravelT1MaterialList&) {}
