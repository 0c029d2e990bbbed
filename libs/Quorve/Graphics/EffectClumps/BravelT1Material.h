// What an effect's material adds: both of its sides, how it blends with the picture, and a colour that changes.
//
// Atomics take over how their materials blend when they are written and by BravelT1AtomicCheck: changes here don't show
// before that.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpMaterial;
struct RtAnimInterpolator;
struct RwMatrixTag;

bool BravelT1MaterialPluginAttach();

bool BravelT1MaterialGetIsDoubleSided(const RpMaterial* material);
void BravelT1MaterialSetIsDoubleSided(RpMaterial* material, bool doubleSided);

// A word of two halves: the low one is the blend mode (0: none, others: BravelT1Atomic.h), the high one tells
// whether depth is written all the same. Each setter leaves the other half alone.
RwUInt32 BravelT1MaterialGetFrameBlendMode(const RpMaterial* material);  // both halves
void BravelT1MaterialSetFrameBlendMode(RpMaterial* material, RwUInt32 mode);
RwInt32 BravelT1MaterialGetZWriteMode(const RpMaterial* material);  // 0 or 1
void BravelT1MaterialSetZWriteMode(RpMaterial* material, RwUInt32 mode);

// The number of its colour animation in a dictionary; -1: none.
RwInt32 BravelT1MaterialGetAnimation(const RpMaterial* material);
void BravelT1MaterialSetAnimation(RpMaterial* material, RwInt32 index);

// The two matrices that its texture coordinates go through, made when first asked for. Null without such an effect.
RwMatrixTag* BravelT1MaterialGetUVMatrices(RpMaterial* material);

// A material that is read while the dictionary with its animation is current plays it on its own, and must die first.
bool RpMaterialCMAnimExists(const RpMaterial* material);                          // whether it names one
RtAnimInterpolator* RpMaterialCMAnimGetInterpolator(const RpMaterial* material);  // null: it doesn't play
bool RpMaterialCMAnimSetCurrentTime(RpMaterial* material, RwReal time);           // false: it doesn't play
bool RpMaterialCMAnimAddAnimTime(RpMaterial* material, RwReal seconds);
void RpMaterialCMAnimApplyUpdate(RpMaterial* material);  // gives it the colour of that time
