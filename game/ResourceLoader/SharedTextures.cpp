/*
 * Moves textures from loaded dictionaries into one shared dictionary, so that equal names use one
 * texture. Share does this for a single texture; ReadTexDictionary also notes in sSharers which
 * textures a dictionary relies on, with a reference to each, and DestroyTexDictionary gives those
 * references back. LoadTXD takes no such references. PurgeSharedTD then destroys what nobody but
 * the shared dictionary holds.
 */
#include "game/ResourceLoader/SharedTextures.h"

#include <map>
#include <utility>
#include <vector>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/core/RwStream.h"

namespace ResourceLoader {

static bool bShareTextures = false;
static RwTexDictionary* sSharedTD = nullptr;

// Of each dictionary whose textures were shared, those that it stands for. It holds a reference to them: another stream
// that has the same dictionary relies on them, too, and doesn't read it again.
static std::map<RwTexDictionary*, std::vector<RwTexture*>> sSharers;

static void Remove(RwTexture* texture) {
    RwTexDictionaryRemoveTexture(texture);
    RwTextureDestroy(texture);
}

// Null, or a vector for the textures that are now in the given one's place.
static RwTexture* Share(RwTexture* texture, void* data) {
    RwTexture* shared = RwTexDictionaryFindNamedTexture(GetSharedTexDictionary(), texture->name);
    if (shared) {
        Remove(texture);
    } else {
        RwTexDictionaryAddTexture(GetSharedTexDictionary(), shared = texture);
    }
    // Say a new texture has a count of 1: this makes it 2, and a second dictionary with the same
    // name makes it 3. When both dictionaries are gone it is 1 again, and PurgeSharedTD may
    // destroy it.
    if (data) static_cast<std::vector<RwTexture*>*>(data)->push_back(RwTextureAddRef(shared));
    return shared;
}

void ShareTextures(bool share) { bShareTextures = share; }

RwTexDictionary* GetSharedTexDictionary() {
    if (!sSharedTD) sSharedTD = RwTexDictionaryCreate();
    return sSharedTD;
}

RwTexDictionary* ReadTexDictionary(RwStream* stream) {
    RwTexDictionary* dictionary = RwTexDictionaryStreamRead(stream);
    if (dictionary && bShareTextures) RwTexDictionaryForAllTextures(dictionary, Share, &sSharers[dictionary]);
    return dictionary;
}

void DestroyTexDictionary(RwTexDictionary* dictionary) {
    // Depends on the entry, not on bShareTextures, which may have changed since loading. A
    // dictionary read without sharing has no entry and is just destroyed.
    if (const auto sharer = sSharers.extract(dictionary)) {
        for (RwTexture* texture : sharer.mapped()) RwTextureDestroy(texture);
    }
    RwTexDictionaryDestroy(dictionary);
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
    // Without a vector no references are added, so these textures go at the next purge unless
    // someone else holds them.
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
    // The pointer is cleared first, so a later GetSharedTexDictionary creates a new dictionary.
    if (RwTexDictionary* dictionary = std::exchange(sSharedTD, nullptr)) RwTexDictionaryDestroy(dictionary);
}

}  // namespace ResourceLoader
