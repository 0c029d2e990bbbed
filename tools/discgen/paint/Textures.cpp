/*
 * Builds the smaller levels of a painted canvas and writes finished textures as one engine
 * dictionary. The engine's objects live just as long as the writing takes; what comes out is
 * bytes.
 */
#include "tools/discgen/paint/Textures.h"

#include <cstring>

#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "tools/assets/EngineObject.h"

namespace discgen {

// Halves until both sides are 1: 64 x 64 gets seven levels, while a 1 x 1 canvas stays alone and
// so goes without mipmaps.
Texture MakeTexture(std::string name, Canvas canvas, bool repeats) {
    Texture texture{std::move(name), {std::move(canvas)}, repeats};
    while (texture.levels.back().GetWidth() > 1 || texture.levels.back().GetHeight() > 1) {
        texture.levels.push_back(Halve(texture.levels.back()));
    }
    return texture;
}

static RwTexture* CreateTexture(const Texture& source) {
    const Canvas& canvas = source.levels.front();
    const RwInt32 mipmap = source.levels.size() > 1 ? rwRASTERFORMATMIPMAP : 0;
    RwRaster* raster =
        RwRasterCreate(canvas.GetWidth(), canvas.GetHeight(), 32, rwRASTERTYPETEXTURE | rwRASTERFORMAT8888 | mipmap);
    // The levels must be there before they are locked one by one below.
    raster->levels.resize(source.levels.size());
    for (size_t i = 0; i < source.levels.size(); ++i) {
        const std::vector<RwRGBA> pixels = source.levels[i].GetBytes();
        // Copied in one go, so the rows of the locked level must lie without gaps.
        std::memcpy(RwRasterLock(raster, static_cast<RwInt32>(i), rwRASTERLOCKWRITE), pixels.data(),
                    pixels.size() * sizeof(RwRGBA));
        RwRasterUnlock(raster);
    }
    RwTexture* texture = RwTextureCreate(raster);
    RwTextureSetName(texture, source.name.c_str());
    RwTextureSetFilterMode(texture, mipmap ? rwFILTERLINEARMIPLINEAR : rwFILTERLINEAR);
    RwTextureSetAddressing(texture, source.repeats ? rwTEXTUREADDRESSWRAP : rwTEXTUREADDRESSCLAMP);
    return texture;
}

std::vector<uint8_t> WriteDictionary(const std::vector<Texture>& textures) {
    RwTexDictionary* dictionary = RwTexDictionaryCreate();
    for (const Texture& texture : textures) RwTexDictionaryAddTexture(dictionary, CreateTexture(texture));
    std::vector<uint8_t> bytes =
        assets::WriteObject([&](RwStream* stream) { return RwTexDictionaryStreamWrite(dictionary, stream); });
    // The dictionary owns its textures and takes them along.
    RwTexDictionaryDestroy(dictionary);
    return bytes;
}

}  // namespace discgen
