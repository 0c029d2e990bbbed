// A set of textures that belong together, as a file holds them.
//
// A dictionary holds one reference to each of its textures. All dictionaries know each other: materials find their
// textures by name in the one read last first. Names are compared without regard to case.
#pragma once

#include <vector>

#include "platform/rw/materials/RwTexture.h"

struct RwStream;

inline constexpr RwUInt32 kRwTexDictionaryChunk = 0xF01;

struct RwTexDictionary {
    std::vector<RwTexture*> textures;
};

RwTexDictionary* RwTexDictionaryCreate();
void RwTexDictionaryDestroy(RwTexDictionary* dictionary);  // drops its references

// Takes over the caller's reference, and the texture from the dictionary that it was in.
void RwTexDictionaryAddTexture(RwTexDictionary* dictionary, RwTexture* texture);
void RwTexDictionaryRemoveTexture(RwTexture* texture);  // the reference goes back to the caller
RwTexture* RwTexDictionaryFindNamedTexture(const RwTexDictionary* dictionary, const char* name);
RwTexture* RwFindTexture(const char* name);  // in all dictionaries

// A callback that returns null ends the walk. It may remove what it was called for.
void RwTexDictionaryForAllTextures(const RwTexDictionary* dictionary,
                                   RwTexture* (*callback)(RwTexture* texture, void* data), void* data);
void RwTexDictionaryForAllTexDictionaries(RwTexDictionary* (*callback)(RwTexDictionary* dictionary, void* data),
                                          void* data);

// Both begin behind the chunk's header. Null when the chunk is damaged.
RwTexDictionary* RwTexDictionaryStreamRead(RwStream* stream);
bool RwTexDictionaryStreamWrite(const RwTexDictionary* dictionary, RwStream* stream);  // writes the header too
