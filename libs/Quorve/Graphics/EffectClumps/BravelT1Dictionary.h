// Dictionaries of colour animations. A material names its animation by the number of the entry.
#pragma once

#include "platform/rw/core/RtDict.h"

struct RtAnimAnimation;

inline constexpr RwUInt32 kBravelT1DictionaryChunk = 0xA04, kBravelT1EntryChunk = 0xA05;

struct BravelT1Entry {
    const char* name;  // the same for all: entries are found by their place
    RwInt32 referenceCount;
    RwInt32 animationIndex;
    RtAnimAnimation* animation;  // owned
};

bool BravelT1DictionaryPluginAttach();

RtDictSchema* BravelT1DictionaryGetSchema();
RtDict* BravelT1DictionaryStreamRead(RwStream* stream);  // behind the chunk's header; null when it is damaged
// Null when the dictionary is null or has no such entry.
RtAnimAnimation* BravelT1DictionaryGetAnimation(const RtDict* dictionary, RwInt32 index);
RtAnimAnimation* BravelT1DictionarySchemaGetAnimation(RwInt32 index);  // of the current dictionary

BravelT1Entry* BravelT1EntryCreate(RwInt32 index, RtAnimAnimation* animation);  // without a reference
