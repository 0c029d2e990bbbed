/*
 * Keeps a texture on the chip for each raster that is asked for, and fills it again when the
 * raster's version has changed. RxMakeTexObj joins that texture with its filter and wrap modes,
 * and RxLoadTexture puts the result on a map. Code that writes pixels must therefore change the
 * raster's version, or the old picture stays in use.
 */
#include "platform/rw/pipe/RxTexture.h"

#include "platform/host/host.h"
#include "platform/rw/core/RwMetrics.h"
#include "platform/rw/materials/RwRaster.h"

namespace {

struct RasterTexture : RwResEntry {
    RasterTexture(GXTexFmt format, int width, int height, int levels, RwUInt32 version)
        : texture(format, width, height, levels), levels(levels), version(version) {}

    gx::Texture texture;
    int levels;
    // The raster's version at the last refresh; a different number there means that the pixels are
    // out of date.
    RwUInt32 version;
};

GXTexFmt FormatOf(const RwRaster& raster) {
    if (RwRasterGetType(&raster) == rwRASTERTYPECAMERATEXTURE) {
        return GX_TF_RGBA8;  // whatever it is said to hold, copies out of the picture need all
    }
    if (raster.platformFormat == rwPLATFORMFORMATBLOCKS) {
        return GX_TF_CMPR;
    }
    return raster.platformFormat == rwPLATFORMFORMATI8 ? GX_TF_I8 : GX_TF_RGBA8;
}

// Those that somebody has written; a camera texture has none.
int WrittenLevels(const RwRaster& raster) {
    // Counting stops at the first empty level: with levels 0, 1 and 3 written, the result is 2.
    int count = 0;
    while (count < RwRasterGetNumLevels(&raster) && !raster.levels[count].empty()) {
        ++count;
    }
    return count;
}

void Load(const RwRaster& raster, int levels, gx::Texture& texture) {
    // Compressed and I8 rasters, and RGBA8 ones deeper than 8 bits, are loaded as they are stored.
    // Those of 8 bits or fewer go through RwRasterGetPixels first.
    const bool raw = FormatOf(raster) != GX_TF_RGBA8 || raster.depth > 8;
    // Adds one for the whole raster, however many levels it has, and nothing if none is written.
    RwEngineGetMetrics()->numTextureUploads += levels > 0;
    for (int level = 0; level < levels; ++level) {
        RwEngineGetMetrics()->sizeTextureUploads += static_cast<RwUInt32>(raster.levels[level].size());
        if (raw) {
            texture.load(level, raster.levels[level].data());
        } else {
            texture.load(level, reinterpret_cast<const uint8_t*>(RwRasterGetPixels(&raster, level).data()));
        }
    }
}

GXTexWrapMode WrapOf(RwTextureAddressMode address) {
    // Every mode other than wrap and mirror clamps.
    return address == rwTEXTUREADDRESSWRAP ? GX_REPEAT : address == rwTEXTUREADDRESSMIRROR ? GX_MIRROR : GX_CLAMP;
}

GXTexFilter FilterOf(RwTextureFilterMode filter) {
    // Indexed by the engine's filter number, so the order must follow RwTextureFilterMode. Numbers
    // past the last mode use entry 0, linear.
    static constexpr GXTexFilter kFilters[] = {GX_LINEAR,       GX_NEAR,         GX_LINEAR,     GX_NEAR_MIP_NEAR,
                                               GX_LIN_MIP_NEAR, GX_NEAR_MIP_LIN, GX_LIN_MIP_LIN};
    return kFilters[filter <= rwFILTERLINEARMIPLINEAR ? filter : 0];
}

}  // namespace

gx::Texture* RxRasterGetTexture(RwRaster* raster) {
    if (!raster) {
        return nullptr;
    }
    auto* entry = static_cast<RasterTexture*>(raster->texture.get());
    if (entry && entry->version == raster->version) {
        return &entry->texture;
    }
    // A raster with nothing written still gets a texture of one level, so that a camera texture
    // has somewhere to receive its copy.
    const int written = WrittenLevels(*raster), levels = std::max(written, 1);
    // A changed number of levels needs a new texture; otherwise the existing one is refilled in
    // place.
    if (!entry || entry->levels != levels) {
        raster->texture = OwnedPtr(new RasterTexture(FormatOf(*raster), raster->width, raster->height, levels, 0));
        entry = static_cast<RasterTexture*>(raster->texture.get());
    }
    // Without a GL context no pixels are loaded, but the version is still noted below.
    if (host::window().gl) {
        Load(*raster, written, entry->texture);
    }
    entry->version = raster->version;
    return &entry->texture;
}

GXTexObj RxMakeTexObj(RwRaster* raster, RwTextureFilterMode filter, RwTextureAddressMode addressU,
                      RwTextureAddressMode addressV) {
    return {RxRasterGetTexture(raster), WrapOf(addressU), WrapOf(addressV), FilterOf(filter), GX_ANISO_1, 0};
}

void RxLoadTexture(const RwTexture* texture, int map) {
    // For a null texture the object is loaded as constructed.
    GXTexObj object;
    if (texture) {
        object = RxMakeTexObj(texture->raster, texture->filter, texture->addressU, texture->addressV);
        // RxMakeTexObj fills in no bias and the lowest anisotropy; the texture's own values
        // replace them here.
        GXInitTexObjLOD(&object, object.filter, texture->lodBias, static_cast<GXAnisotropy>(texture->maxAnisotropy));
    }
    GXLoadTexObj(object, map);
}
