// Materials that are drawn by an effect with a name instead of the usual stages.
//
// The engine knows two: "refraction.mte" mixes the texture with the picture behind the surface, which a callback
// provides in map 3 and texture matrix 6; every other name stands for a plain texture. The callback runs before each
// draw and may change stages of the effect, which begin at `s_TevBaseOffset`. It puts its own indirect stages behind
// those that the chip counts already, and counts them there.
#pragma once

#include <string>

#include "platform/rw/math/RwMatrix.h"

struct RpMaterial;
struct RpMultiTexture;
struct RxGameCubePipeData;

inline constexpr RwUInt32 rpMTEFFECTNOSHADOWS = 0x100;  // in the configuration: the object receives no shadows

// `object` leads to the world; null: the vertices are there.
using RpMTPreCallBack = RpMaterial* (*)(RpMaterial* material, RpMultiTexture* multiTexture, const RwMatrix* object,
                                        const RxGameCubePipeData* pipeData, void* data);

struct RpMultiTexture {
    std::string effect;  // its name; empty: the material has none
    RwUInt32 config = 0;
    RpMTPreCallBack preCallBack = nullptr;
    void* preCallBackData = nullptr;

    bool IsRefraction() const { return effect == "refraction.mte"; }
};

extern RwUInt32 s_TevBaseOffset;  // the first stage of the effect that was set up last

bool RpMultiTexturePluginAttach();  // with the material effects

RpMultiTexture* RpMaterialGetMultiTexture(const RpMaterial* material);  // null without an effect
void RpMaterialSetMultiTexture(RpMaterial* material, const char* effect);
RwUInt32* RpGameCubeMTEffectGetConfig(RpMultiTexture* multiTexture);
