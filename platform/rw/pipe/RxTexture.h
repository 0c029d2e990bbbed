// Textures of the engine on the chip.
#pragma once

#include "platform/gx/gx.h"
#include "platform/rw/materials/RwTexture.h"

// The raster's texture with its newest pixels; made at the first call. Null for a null raster.
gx::Texture* RxRasterGetTexture(RwRaster* raster);
GXTexObj RxMakeTexObj(RwRaster* raster, RwTextureFilterMode filter, RwTextureAddressMode addressU,
                      RwTextureAddressMode addressV);
void RxLoadTexture(const RwTexture* texture, int map);  // null: the map is white
