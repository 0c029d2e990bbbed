// Materials that play animations of their own, of texture coordinates (UV) or colours (CM), moved all at once.
//
// A list holds each material once, and no reference: it must not outlive the world or clump that it was built for.
#pragma once

#include <vector>

struct RpClump;
struct RpMaterial;
struct RpWorld;
using BravelT1MaterialList = std::vector<RpMaterial*>;

// Of a world: its own materials, then those of its clumps. Empty for null.
BravelT1MaterialList BravelT1EffectBuildUVAnimMaterialsList4W(const RpWorld* world);
BravelT1MaterialList BravelT1EffectBuildUVAnimMaterialsList4C(const RpClump* clump);
BravelT1MaterialList BravelT1EffectBuildCMAnimMaterialsList4W(const RpWorld* world);
BravelT1MaterialList BravelT1EffectBuildCMAnimMaterialsList4C(const RpClump* clump);

// Times are seconds. The materials change with the update.
void BravelT1EffectSetUVAnimTime(const BravelT1MaterialList& list, float time);
void BravelT1EffectAddUVAnimTime(const BravelT1MaterialList& list, float step);
void BravelT1EffectUVAnimUpdate(const BravelT1MaterialList& list);
float BravelT1EffectMaxUVAnimTime(const BravelT1MaterialList& list);  // the longest duration; 0 without any

void BravelT1EffectSetCMAnimTime(const BravelT1MaterialList& list, float time);
void BravelT1EffectAddCMAnimTime(const BravelT1MaterialList& list, float step);
void BravelT1EffectCMAnimUpdate(const BravelT1MaterialList& list);
float BravelT1EffectMaxCMAnimTime(const BravelT1MaterialList& list);
