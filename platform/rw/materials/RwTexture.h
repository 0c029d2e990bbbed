// A raster with a name and the way it is to be sampled. References count: the last RwTextureDestroy frees it.
#pragma once

#include "platform/rw/core/RwPlugin.h"

struct RwRaster;
struct RwTexDictionary;
struct RwTexture;
RW_PLUGIN_FUNCTIONS(RwTexture)

enum RwTextureFilterMode : RwUInt8 {
    rwFILTERNEAREST = 1,
    rwFILTERLINEAR,
    rwFILTERMIPNEAREST,
    rwFILTERMIPLINEAR,
    rwFILTERLINEARMIPNEAREST,
    rwFILTERLINEARMIPLINEAR,
};
enum RwTextureAddressMode : RwUInt8 {
    rwTEXTUREADDRESSWRAP = 1,
    rwTEXTUREADDRESSMIRROR,
    rwTEXTUREADDRESSCLAMP,
    rwTEXTUREADDRESSBORDER,
};

inline constexpr size_t kRwTextureNameLength = 32;  // with the zero at its end

struct RwTexture {
    RwRaster* raster = nullptr;             // owned
    RwTexDictionary* dictionary = nullptr;  // that it is in
    char name[kRwTextureNameLength] = "";
    RwInt32 refCount = 1;
    RwTextureFilterMode filter = rwFILTERLINEAR;
    RwTextureAddressMode addressU = rwTEXTUREADDRESSWRAP, addressV = rwTEXTUREADDRESSWRAP;
    RwReal lodBias = 0;
    bool biasClamp = false, edgeLod = false;
    RwUInt8 maxAnisotropy = 0;  // 0 to 2
};

RwTexture* RwTextureCreate(RwRaster* raster);
void RwTextureDestroy(RwTexture* texture);  // drops one reference
RwTexture* RwTextureAddRef(RwTexture* texture);

RwRaster* RwTextureGetRaster(const RwTexture* texture);
const char* RwTextureGetName(const RwTexture* texture);
void RwTextureSetName(RwTexture* texture, const char* name);  // cut after 31 characters
RwTextureFilterMode RwTextureGetFilterMode(const RwTexture* texture);
void RwTextureSetFilterMode(RwTexture* texture, RwTextureFilterMode filter);
void RwTextureSetAddressing(RwTexture* texture, RwTextureAddressMode address);  // in both directions
