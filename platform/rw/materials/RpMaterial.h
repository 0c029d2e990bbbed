// What a surface looks like: a colour, a texture, and what plug-ins add.
//
// Geometries and their clones share materials; references count. Colours are read at each draw, so changing one right
// before an atomic is drawn changes that draw alone.
#pragma once

#include "platform/rw/core/RwPlugin.h"

struct RwTexture;
struct RxPipeline;
struct RpMaterial;
RW_PLUGIN_FUNCTIONS(RpMaterial)

struct RpMaterial {
    RwRGBA color{255, 255, 255, 255};
    RwTexture* texture = nullptr;    // a reference of its own; set by RpMaterialSetTexture
    RxPipeline* pipeline = nullptr;  // null: the default
    RwReal ambient = 1, diffuse = 1;
    RwInt16 brMatFlags = 1;
    RwInt32 refCount = 1;
};

RpMaterial* RpMaterialCreate();
void RpMaterialDestroy(RpMaterial* material);  // drops one reference
RpMaterial* RpMaterialAddRef(RpMaterial* material);
RpMaterial* RpMaterialClone(const RpMaterial* material);

const RwRGBA* RpMaterialGetColor(const RpMaterial* material);
void RpMaterialSetColor(RpMaterial* material, const RwRGBA* color);
RwTexture* RpMaterialGetTexture(const RpMaterial* material);
void RpMaterialSetTexture(RpMaterial* material, RwTexture* texture);  // adds a reference; null takes it off
void RpMaterialSetPipeline(RpMaterial* material, RxPipeline* pipeline);
