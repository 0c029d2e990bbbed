// One dictionary of textures that outlives the streams they came with: zones that look alike load them once.
//
// While sharing is on, every dictionary that is loaded gives its textures away to the shared one. Of two textures with
// one name the older stays. They live as long as a dictionary that brought them, or whoever else holds a reference.
#pragma once

#include "platform/rw/materials/RwTexDictionary.h"

namespace ResourceLoader {

void ShareTextures(bool share);
RwTexDictionary* GetSharedTexDictionary();
bool LoadTXD(const char* file);  // a dictionary's chunk alone; its textures are shared. False when it is missing
void PurgeSharedTD();            // destroys the textures that only the dictionary itself holds
void DestroySharedTD();

// For the loader of dictionaries.
RwTexDictionary* ReadTexDictionary(RwStream* stream);
void DestroyTexDictionary(RwTexDictionary* dictionary);

}  // namespace ResourceLoader
