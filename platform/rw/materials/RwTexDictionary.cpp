/*
 * Keeps textures in dictionaries, lists the dictionaries for the search by name, and moves them to
 * and from streams. The Describe functions serve both directions: the ChunkIo tells whether they
 * read or write, which keeps the order of the fields the same for both. Reading makes a raster,
 * wraps it in a texture and hands that to the dictionary, so destroying the dictionary is enough
 * to clean up after a failure. Adding and removing pass a reference on without touching refCount.
 */
#include "platform/rw/materials/RwTexDictionary.h"

#include <strings.h>

#include <algorithm>

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/materials/RwRaster.h"

// All dictionaries, the newest first.
static std::vector<RwTexDictionary*>& Dictionaries() {
    // The list is allocated once and never freed, so it can still be used while static objects are
    // destroyed at exit.
    static auto* dictionaries = new std::vector<RwTexDictionary*>;
    return *dictionaries;
}

RwTexDictionary* RwTexDictionaryCreate() {
    RwTexDictionary* dictionary = new RwTexDictionary;
    Dictionaries().insert(Dictionaries().begin(), dictionary);
    return dictionary;
}

void RwTexDictionaryDestroy(RwTexDictionary* dictionary) {
    if (!dictionary) {
        return;
    }
    while (!dictionary->textures.empty()) {
        RwTexture* texture = dictionary->textures.back();
        // Removing comes first and shortens the list, which ends the loop. Otherwise a texture
        // with other holders would stay listed, and the next round would drop their references
        // too. Such a texture lives on without a dictionary.
        RwTexDictionaryRemoveTexture(texture);
        RwTextureDestroy(texture);
    }
    std::erase(Dictionaries(), dictionary);
    delete dictionary;
}

void RwTexDictionaryAddTexture(RwTexDictionary* dictionary, RwTexture* texture) {
    // Leaves the old dictionary first, so a texture is never listed twice; adding it again to the
    // same one moves it to the end. Equal names aren't refused: the search returns the one added
    // earlier.
    RwTexDictionaryRemoveTexture(texture);
    dictionary->textures.push_back(texture);
    texture->dictionary = dictionary;
}

void RwTexDictionaryRemoveTexture(RwTexture* texture) {
    if (texture->dictionary) {
        std::erase(texture->dictionary->textures, texture);
        texture->dictionary = nullptr;
    }
}

RwTexture* RwTexDictionaryFindNamedTexture(const RwTexDictionary* dictionary, const char* name) {
    const auto found = std::find_if(dictionary->textures.begin(), dictionary->textures.end(),
                                    [&](const RwTexture* texture) { return strcasecmp(texture->name, name) == 0; });
    return found != dictionary->textures.end() ? *found : nullptr;
}

RwTexture* RwFindTexture(const char* name) {
    for (const RwTexDictionary* dictionary : Dictionaries()) {
        if (RwTexture* texture = RwTexDictionaryFindNamedTexture(dictionary, name)) {
            return texture;
        }
    }
    return nullptr;
}

void RwTexDictionaryForAllTextures(const RwTexDictionary* dictionary, RwTexture* (*callback)(RwTexture*, void*),
                                   void* data) {
    // Walks a copy, since a callback that removes its texture would upset iteration over the real
    // list. The copy holds no references, so a callback mustn't free a texture that is still to
    // come.
    const std::vector<RwTexture*> textures = dictionary->textures;
    for (RwTexture* texture : textures) {
        if (!callback(texture, data)) {
            return;
        }
    }
}

void RwTexDictionaryForAllTexDictionaries(RwTexDictionary* (*callback)(RwTexDictionary*, void*), void* data) {
    const std::vector<RwTexDictionary*> dictionaries = Dictionaries();
    for (RwTexDictionary* dictionary : dictionaries) {
        if (!callback(dictionary, data)) {
            return;
        }
    }
}

namespace {

// These values go into the stored record, so they mustn't be renumbered. IsSound takes
// kStoredBlocks as the highest.
enum StoredFormat : RwUInt8 { kStored8888, kStoredIntensity, kStoredBlocks };

// A fixed record of 12 bytes in three groups of four, without gaps. Changing a field changes the
// stored form.
struct StoredTexture {
    RwUInt8 filter, addressU, addressV, levels;
    RwUInt16 width, height;
    RwUInt8 format, zero[3];
};
static_assert(sizeof(StoredTexture) == 12);

StoredTexture Store(const RwTexture& texture) {
    const RwRaster& raster = *texture.raster;
    // Blocks are tested first because their depth of 4 would also match the intensity case.
    // Palettised rasters count as 8888, since WritePlainCopy expands them: level 0 of 64 x 64 is
    // written as 16384 bytes, not 4096.
    const StoredFormat format = raster.platformFormat == rwPLATFORMFORMATBLOCKS ? kStoredBlocks
                                : raster.depth <= 8 && raster.palette.empty()   ? kStoredIntensity
                                                                                : kStored8888;
    return {texture.filter,
            texture.addressU,
            texture.addressV,
            static_cast<RwUInt8>(raster.levels.size()),
            static_cast<RwUInt16>(raster.width),
            static_cast<RwUInt16>(raster.height),
            format,
            {}};
}

// Must pass before the bytes are cast to enums. Filter and addressing start at 1, so a zeroed
// record fails. Width and height are left to RwRasterCreate.
bool IsSound(const StoredTexture& stored) {
    return stored.filter >= rwFILTERNEAREST && stored.filter <= rwFILTERLINEARMIPLINEAR &&
           stored.addressU >= rwTEXTUREADDRESSWRAP && stored.addressU <= rwTEXTUREADDRESSBORDER &&
           stored.addressV >= rwTEXTUREADDRESSWRAP && stored.addressV <= rwTEXTUREADDRESSBORDER &&
           stored.format <= kStoredBlocks && stored.levels > 0;
}

// An empty raster for what is stored; null when there is no such raster.
RwRaster* CreateRaster(const StoredTexture& stored) {
    const RwInt32 mipmap = stored.levels > 1 ? rwRASTERFORMATMIPMAP : 0;
    const RwInt32 depth = stored.format == kStoredIntensity ? 8 : stored.format == kStoredBlocks ? 4 : 32;
    const RwInt32 format = stored.format == kStoredIntensity ? rwRASTERFORMATLUM8 : rwRASTERFORMAT8888;
    RwRaster* raster = RwRasterCreate(stored.width, stored.height, depth, rwRASTERTYPETEXTURE | mipmap | format);
    // A file may hold fewer levels than the full chain, but not more: 256 x 256 makes 9, so 4
    // stored levels cut the list to 4, and 10 are refused.
    if (raster && stored.levels > raster->levels.size()) {
        RwRasterDestroy(raster);
        return nullptr;
    }
    if (raster) {
        raster->levels.resize(stored.levels);
        // RwRasterCreate has taken depth 4 for intensities, so blocks are marked here, before a
        // lock asks for the level's size: 64 x 64 takes 2048 bytes as blocks, but 4096 as
        // intensities.
        raster->platformFormat = stored.format == kStoredBlocks ? rwPLATFORMFORMATBLOCKS : raster->platformFormat;
    }
    return raster;
}

void DescribeLevels(ChunkIo& io, RwRaster& raster) {
    for (RwInt32 level = 0; level < RwRasterGetNumLevels(&raster) && io.IsGood(); ++level) {
        if (io.IsReading()) {
            // Checked before the lock allocates, so that a damaged size can't claim up to 64 MB
            // for pixels that the chunk doesn't have.
            io.Require(RwRasterGetLevelSize(&raster, level) <= io.BytesLeft());
            if (!io.IsGood()) {
                return;
            }
        }
        // When writing, a level that nobody has locked yet gets its storage here and goes out as
        // zeros; the read mode leaves version alone.
        RwRasterLock(&raster, level, io.IsReading() ? rwRASTERLOCKWRITE : rwRASTERLOCKREAD);
        io.PaddedBytes(raster.levels[level].data(), static_cast<RwUInt32>(raster.levels[level].size()));
        RwRasterUnlock(&raster);
    }
}

// Palettes are for rasters that are made while the game runs; files hold their colours.
void WritePlainCopy(ChunkIo& io, const RwRaster& raster) {
    for (RwInt32 level = 0; level < RwRasterGetNumLevels(&raster); ++level) {
        std::vector<RwRGBA> pixels = RwRasterGetPixels(&raster, level);
        io.Bytes(pixels.data(), static_cast<RwUInt32>(pixels.size() * sizeof(RwRGBA)));
    }
}

void DescribeTexture(ChunkIo& io, RwTexture*& texture) {
    std::string name = texture ? texture->name : "";
    io.Text(name);
    StoredTexture stored = texture ? Store(*texture) : StoredTexture{};
    io.Value(stored);
    // A name of 32 characters or more fails here instead of being cut by RwTextureSetName.
    io.Require(IsSound(stored) && name.size() < kRwTextureNameLength);
    if (io.IsReading() && io.IsGood()) {
        RwRaster* raster = CreateRaster(stored);
        texture = raster ? RwTextureCreate(raster) : nullptr;
        io.Require(texture != nullptr);
        if (!texture) {
            // No texture has taken over the raster, so it is freed here; it may be null.
            RwRasterDestroy(raster);
            return;
        }
        RwTextureSetName(texture, name.c_str());
        texture->filter = static_cast<RwTextureFilterMode>(stored.filter);
        texture->addressU = static_cast<RwTextureAddressMode>(stored.addressU);
        texture->addressV = static_cast<RwTextureAddressMode>(stored.addressV);
    }
    if (!io.IsGood()) {
        return;
    }
    // CreateRaster never asks for a palette, so reading always takes the first branch and
    // WritePlainCopy only ever writes.
    if (texture->raster->palette.empty()) {
        DescribeLevels(io, *texture->raster);
    } else {
        WritePlainCopy(io, *texture->raster);
    }
    PluginRegistry<RwTexture>::Instance().Extension(io, *texture);
}

void DescribeDictionary(ChunkIo& io, RwTexDictionary& dictionary) {
    std::vector<RwTexture*> textures = io.IsReading() ? std::vector<RwTexture*>{} : dictionary.textures;
    io.Count(textures, sizeof(StoredTexture) + 4);
    for (RwTexture*& texture : textures) {
        DescribeTexture(io, texture);
        // A texture whose pixels or extension failed is added as well; the dictionary is then its
        // owner and frees it.
        if (io.IsReading() && texture) {
            RwTexDictionaryAddTexture(&dictionary, texture);
        }
    }
}

}  // namespace

RwTexDictionary* RwTexDictionaryStreamRead(RwStream* stream) {
    // The dictionary is listed from here on, so RwFindTexture can see it while it fills.
    // Destroying it on failure takes it off the list again.
    RwTexDictionary* dictionary = RwTexDictionaryCreate();
    ChunkIo io(stream, ChunkIo::kRead);
    DescribeDictionary(io, *dictionary);
    if (!io.IsGood()) {
        RwTexDictionaryDestroy(dictionary);
        return nullptr;
    }
    return dictionary;
}

bool RwTexDictionaryStreamWrite(const RwTexDictionary* dictionary, RwStream* stream) {
    // The cast is needed because reading shares DescribeDictionary; writing works on a copy of the
    // texture list.
    return WriteChunk(stream, kRwTexDictionaryChunk,
                      [&](ChunkIo& io) { DescribeDictionary(io, const_cast<RwTexDictionary&>(*dictionary)); });
}
