#include "game/ResourceLoader/SharedTextures.h"

#include <utility>

#include "game/QuorveFrameWork/FileSystem.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/RwStream.h"

namespace ResourceLoader {

static bool bShareTextures = false;
static RwTexDictionary* sSharedTD = nullptr;

static void Remove(RwTexture* texture) {
    RwTexDictionaryRemoveTexture(texture);
    RwTextureDestroy(texture);
}

static RwTexture* Share(RwTexture* texture, void*) {
    if (RwTexDictionaryFindNamedTexture(GetSharedTexDictionary(), texture->name)) {
        Remove(texture);
    } else {
        RwTexDictionaryAddTexture(GetSharedTexDictionary(), texture);
    }
    return texture;
}

void ShareTextures(bool share) { bShareTextures = share; }

RwTexDictionary* GetSharedTexDictionary() {
    if (!sSharedTD) sSharedTD = RwTexDictionaryCreate();
    return sSharedTD;
}

RwTexDictionary* ReadTexDictionary(RwStream* stream) {
    RwTexDictionary* dictionary = RwTexDictionaryStreamRead(stream);
    if (dictionary && bShareTextures) RwTexDictionaryForAllTextures(dictionary, Share, nullptr);
    return dictionary;
}

bool LoadTXD(const char* file) {
    RwStream* stream = RWS::FileSystem::Open(file);
    if (!stream) return false;
    RwUInt32 length, version;
    RwTexDictionary* dictionary = nullptr;
    if (RwStreamFindChunk(stream, kRwTexDictionaryChunk, &length, &version)) {
        dictionary = RwTexDictionaryStreamRead(stream);
    }
    RWS::FileSystem::Close(stream);
    RWS_ASSERT(dictionary, "The textures of \"" << file << "\" are damaged");
    if (!dictionary) return false;
    RwTexDictionaryForAllTextures(dictionary, Share, nullptr);
    RwTexDictionaryDestroy(dictionary);
    return true;
}

void PurgeSharedTD() {
    const auto destroyUnused = [](RwTexture* texture, void*) {
        if (texture->refCount == 1) Remove(texture);
        return texture;
    };
    if (sSharedTD) RwTexDictionaryForAllTextures(sSharedTD, destroyUnused, nullptr);
}

void DestroySharedTD() {
    if (RwTexDictionary* dictionary = std::exchange(sSharedTD, nullptr)) RwTexDictionaryDestroy(dictionary);
}

}  // namespace ResourceLoader
