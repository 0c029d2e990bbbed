/*
 * Defines how dictionaries of colour animations are read, written, counted and searched. The
 * engine's dictionary code does the work and calls back through s_schema for whatever concerns a
 * single entry. The schema is set up when the engine starts and torn down when it stops, so
 * dictionaries can be used only in between. Materials get their animations here by number, from
 * the current dictionary.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"

#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/core/RwStream.h"

namespace {

constexpr size_t kMaxDictionaries = 100;
constexpr RwInt32 kChunkHeaderSize = 12;

BravelT1Entry* Entry(void* entry) { return static_cast<BravelT1Entry*>(entry); }
const BravelT1Entry* Entry(const void* entry) { return static_cast<const BravelT1Entry*>(entry); }

void BravelT1EntryAddRef(void* entry) { ++Entry(entry)->referenceCount; }

void BravelT1EntryDestroy(void* entry) {
    // From 2 upwards a call only gives one reference back; at 1 or 0 it frees the animation and
    // the entry. An entry with two references thus lives through the first call and dies in the
    // second.
    if (Entry(entry)->referenceCount >= 2) {
        --Entry(entry)->referenceCount;
        return;
    }
    RtAnimAnimationDestroy(Entry(entry)->animation);
    delete Entry(entry);
}

const char* BravelT1EntryGetName(const void* entry) { return Entry(entry)->name; }

RwInt32 BravelT1EntryStreamGetSize(const void* entry) {
    // Must agree with what the writer puts out: 4 bytes for the number and 12 for the animation's
    // chunk header, so an animation of 100 bytes makes an entry of 116.
    const RwInt32 index = sizeof(RwInt32);
    return index + kChunkHeaderSize + RtAnimAnimationStreamGetSize(Entry(entry)->animation);
}

void* BravelT1EntryStreamRead(RwStream* stream) {
    RwInt32 index;
    RwChunkHeaderInfo chunk;
    const bool found = RwStreamReadInt32(stream, &index, sizeof index) && RwStreamReadChunkHeaderInfo(stream, &chunk) &&
                       chunk.type == kRtAnimChunk;
    RtAnimAnimation* animation = found ? RtAnimAnimationStreamRead(stream) : nullptr;
    // Materials make their interpolators with room for BravelT1InterpFrame, so an animation of
    // another scheme is refused here.
    if (!animation || animation->interpInfo->typeID != kBravelT1KeyFrameScheme) {
        RtAnimAnimationDestroy(animation);
        return nullptr;
    }
    BravelT1Entry* entry = BravelT1EntryCreate(index, animation);
    // The entry is created with a count of 0; whoever gets it from the stream holds the first
    // reference.
    BravelT1EntryAddRef(entry);
    return entry;
}

bool BravelT1EntryStreamWrite(const void* entry, RwStream* stream) {
    return RwStreamWriteInt32(stream, &Entry(entry)->animationIndex, sizeof(RwInt32)) &&
           RtAnimAnimationStreamWrite(Entry(entry)->animation, stream);
}

RtDictSchema s_schema{
    .name = "BravelT1DictionarySchema",
    .dictionaryType = kBravelT1DictionaryChunk,
    .entryType = kBravelT1EntryChunk,
    .compatibilityVersion = 0x35000,
    .addRefEntry = BravelT1EntryAddRef,
    .destroyEntry = BravelT1EntryDestroy,
    .getEntryName = BravelT1EntryGetName,
    .streamGetSizeEntry = BravelT1EntryStreamGetSize,
    .streamReadEntry = BravelT1EntryStreamRead,
    .streamWriteEntry = BravelT1EntryStreamWrite,
    .dictionaries = {},
};

}  // namespace

bool BravelT1DictionaryPluginAttach() {
    if (RwEngineGetPluginOffset(kBravelT1DictionaryChunk) >= 0) return true;
    const auto start = [](RwEngine*, RwInt32, RwInt32) {
        RtDictSchemaInit(&s_schema);
        RtDictSchemaReserve(&s_schema, kMaxDictionaries);
        return true;
    };
    const auto stop = [](RwEngine*, RwInt32, RwInt32) { RtDictSchemaDestruct(&s_schema); };
    // Asks for 0 bytes in the engine: the plug-in is there for its start and stop calls, and its
    // offset tells a later attach that the work is done.
    return RwEngineRegisterPlugin(0, kBravelT1DictionaryChunk, start, stop, nullptr) >= 0;
}

RtDictSchema* BravelT1DictionaryGetSchema() { return &s_schema; }
RtDict* BravelT1DictionaryStreamRead(RwStream* stream) { return RtDictSchemaStreamReadDict(&s_schema, stream); }

RtAnimAnimation* BravelT1DictionaryGetAnimation(const RtDict* dictionary, RwInt32 index) {
    const void* entry = dictionary ? RtDictGetEntry(dictionary, index) : nullptr;
    return entry ? Entry(entry)->animation : nullptr;
}

RtAnimAnimation* BravelT1DictionarySchemaGetAnimation(RwInt32 index) {
    return BravelT1DictionaryGetAnimation(RtDictSchemaGetCurrentDict(&s_schema), index);
}

BravelT1Entry* BravelT1EntryCreate(RwInt32 index, RtAnimAnimation* animation) {
    return new BravelT1Entry{"BravelT1Entry", 0, index, animation};
}
