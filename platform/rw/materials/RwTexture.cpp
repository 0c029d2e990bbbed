/*
 * Manages the life of textures, which the plugin registry creates and destroys, and their sampling
 * settings. A texture starts with one reference, and RwTextureAddRef and RwTextureDestroy must
 * balance. When the last goes, the texture leaves its dictionary and takes its raster with it.
 */
#include "platform/rw/materials/RwTexture.h"

#include <cstring>

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexDictionary.h"

RW_DEFINE_PLUGIN_FUNCTIONS(RwTexture)

RwTexture* RwTextureCreate(RwRaster* raster) { return PluginRegistry<RwTexture>::Instance().Create(raster); }

void RwTextureDestroy(RwTexture* texture) {
    if (!texture || --texture->refCount > 0) {
        return;
    }
    // Dropping the last reference from outside would otherwise leave a dangling pointer in the
    // dictionary's list.
    if (texture->dictionary) {
        RwTexDictionaryRemoveTexture(texture);
    }
    PluginRegistry<RwTexture>::Instance().Destroy(texture, [](RwTexture* last) { RwRasterDestroy(last->raster); });
}

RwTexture* RwTextureAddRef(RwTexture* texture) {
    ++texture->refCount;
    return texture;
}

RwRaster* RwTextureGetRaster(const RwTexture* texture) { return texture->raster; }

const char* RwTextureGetName(const RwTexture* texture) { return texture->name; }

void RwTextureSetName(RwTexture* texture, const char* name) {
    // strncpy writes no final zero when the name fills its limit of 31 characters, so the last
    // byte is set separately.
    std::strncpy(texture->name, name, kRwTextureNameLength - 1);
    texture->name[kRwTextureNameLength - 1] = 0;
}

RwTextureFilterMode RwTextureGetFilterMode(const RwTexture* texture) { return texture->filter; }
void RwTextureSetFilterMode(RwTexture* texture, RwTextureFilterMode filter) { texture->filter = filter; }

void RwTextureSetAddressing(RwTexture* texture, RwTextureAddressMode address) {
    texture->addressU = texture->addressV = address;
}
