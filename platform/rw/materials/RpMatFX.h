// Effects of a material beside its colour and texture: a mirrored surrounding, a second texture, moving coordinates.
//
// An effect belongs to its material, so all clones of a model share it. Textures are referenced.
#pragma once

#include "platform/rw/math/RwMatrix.h"

struct RpMaterial;
struct RwTexture;

enum RpMatFXMaterialFlags : RwUInt32 {
    rpMATFXEFFECTNULL = 0,
    rpMATFXEFFECTENVMAP = 2,           // the environment texture is added where it mirrors in the surface
    rpMATFXEFFECTDUAL = 4,             // the second texture lies over the first, by its alpha
    rpMATFXEFFECTUVTRANSFORM = 5,      // the texture's coordinates go through a matrix
    rpMATFXEFFECTDUALUVTRANSFORM = 6,  // both, each texture with a matrix of its own
};

struct RpMatFX {
    RpMatFXMaterialFlags effect = rpMATFXEFFECTNULL;
    RwTexture* texture = nullptr;  // the environment, or the second one
    RwReal coefficient = 1;        // how strongly the environment shows
    RwInt32 frameBufferAlpha = 0;  // whether it also weighs with the first texture's alpha
    RwMatrix *baseTransform = nullptr, *dualTransform = nullptr;  // the caller's; null: none. A copy has none
};

bool RpMatFXPluginAttach();  // multi-texture effects too

RpMatFXMaterialFlags RpMatFXMaterialGetEffects(const RpMaterial* material);
// Another effect than the one that it had begins without textures and matrices.
void RpMatFXMaterialSetEffects(RpMaterial* material, RpMatFXMaterialFlags effect);
const RpMatFX* RpMatFXMaterialGet(const RpMaterial* material);  // null without an effect

RwTexture* RpMatFXMaterialGetEnvMapTexture(const RpMaterial* material);  // null without one, or with another effect
void RpMatFXMaterialSetEnvMapTexture(RpMaterial* material, RwTexture* texture);
void RpMatFXMaterialSetEnvMapCoefficient(RpMaterial* material, RwReal coefficient);
void RpMatFXMaterialSetEnvMapFrameBufferAlpha(RpMaterial* material, bool weighs);
RwTexture* RpMatFXMaterialGetDualTexture(const RpMaterial* material);
void RpMatFXMaterialSetDualTexture(RpMaterial* material, RwTexture* texture);
// Read at each draw, from where they are now.
void RpMatFXMaterialSetUVTransformMatrices(RpMaterial* material, RwMatrix* base, RwMatrix* dual);
