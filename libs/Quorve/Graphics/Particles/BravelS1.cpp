/*
 * Builds, writes, reads and searches blocks of numbered arrays, held as one run of 32-bit words. A
 * builder keeps its arrays apart until Flatten lays them end to end, each behind its count and
 * type; a reader takes the length of the block, then one array after another. Lookups go through
 * array 0, the table of byte offsets, so a builder needs BravelS1BuilderPrefixTOC after its last
 * array before its data can be searched.
 */
#include "libs/Quorve/Graphics/Particles/BravelS1.h"

#include <utility>

#include "game/System/Core/Debug.h"
#include "platform/rw/core/RwStream.h"

namespace {

constexpr RwInt32 kWordBytes = 4;
enum ArrayWord { kCountWord, kTypeWord, kHeaderWords };

RwInt32 WordBytes(size_t words) { return static_cast<RwInt32>(words) * kWordBytes; }
// Three elements behind the two header words make 5 words, 20 bytes.
RwInt32 ItemBytes(const BravelS1BuilderItem& item) { return WordBytes(kHeaderWords + item.elements.size()); }

// The elements start as 0. The count must not be negative, as the cast would turn it into a huge
// size.
BravelS1BuilderItem MakeItem(BravelS1Type type, RwInt32 count) {
    return {type, std::vector<RwInt32>(static_cast<size_t>(count))};
}

BravelS1Data Flatten(const BravelS1Builder& builder) {
    BravelS1Data data;
    for (const auto& [type, elements] : builder.items) {
        data.words.insert(data.words.end(), {static_cast<RwInt32>(elements.size()), type});
        data.words.insert(data.words.end(), elements.begin(), elements.end());
    }
    return data;
}

// Adds the stream's next array to the words, which may not become more than `room`.
bool ReadArray(RwStream* stream, std::vector<RwInt32>& words, size_t room) {
    RwInt32 header[kHeaderWords];
    // A negative count is refused here, before it can serve as a size.
    if (!RwStreamReadInt32(stream, header, sizeof header) || header[kCountWord] < 0) return false;
    const bool known = header[kTypeWord] == BravelS1Integers || header[kTypeWord] == BravelS1Reals;
    const RwInt32 count = known ? header[kCountWord] : 0;
    const size_t first = words.size() + kHeaderWords;
    // Tested before the words grow, so a damaged count can't ask for a huge allocation. With room
    // for 10 words and 6 in use, the elements would start at 8, and a count of 3 is refused.
    if (first + count > room) return false;
    words.insert(words.end(), {count, header[kTypeWord]});
    words.resize(first + count);
    // An empty array ends here, since words[first] would lie behind the last word.
    return count == 0 || RwStreamReadInt32(stream, &words[first], WordBytes(count));
}

// Turns the table's byte offset into a word index and returns the array's header, not its
// elements. With two arrays the table takes 2 + 2 words, so array 1 has offset 16 and starts at
// words[4].
const RwInt32* FindArray(const BravelS1Data* data, RwInt32 array) {
    // clang-format off
    RWS_FATAL_ASSERT((array>=0 && array<BravelS1DataGetNumArrays(data)));
    // clang-format on
    return &data->words[data->words[kHeaderWords + array] / kWordBytes];
}

}  // namespace

BravelS1Builder* BravelS1BuilderCreate() { return new BravelS1Builder; }
void BravelS1BuilderDestroy(BravelS1Builder* builder) { delete builder; }

// The pointer outlasts later additions: when the list of items grows or shifts, the inner vectors
// are moved and keep their storage.
RwInt32* BravelS1BuilderAppendArrayI(BravelS1Builder* builder, RwInt32 count) {
    return builder->items.emplace_back(MakeItem(BravelS1Integers, count)).elements.data();
}

RwReal* BravelS1BuilderAppendArrayF(BravelS1Builder* builder, RwInt32 count) {
    return reinterpret_cast<RwReal*>(builder->items.emplace_back(MakeItem(BravelS1Reals, count)).elements.data());
}

// Goes in front of the others, so the number of each array already there rises by one.
RwInt32* BravelS1BuilderPrefixArrayI(BravelS1Builder* builder, RwInt32 count) {
    return builder->items.insert(builder->items.begin(), MakeItem(BravelS1Integers, count))->elements.data();
}

bool BravelS1BuilderPrefixTOC(BravelS1Builder* builder) {
    // One entry more than there are arrays now, for the table's own offset.
    RwInt32* entry = BravelS1BuilderPrefixArrayI(builder, static_cast<RwInt32>(builder->items.size()) + 1);
    RwInt32 offset = 0;
    // Each entry gets the offset so far, which then grows by that array's size. With one array of
    // 3 elements the table holds 0 and 16. The table is already the first item here, so its own
    // size is counted.
    for (const BravelS1BuilderItem& item : builder->items) *entry++ = std::exchange(offset, offset + ItemBytes(item));
    return true;
}

RwInt32 BravelS1BuilderGetSize(const BravelS1Builder* builder) {
    RwInt32 size = 0;
    for (const BravelS1BuilderItem& item : builder->items) size += ItemBytes(item);
    return size;
}

// The data is a copy; the builder may be changed or destroyed afterwards.
BravelS1Data* BravelS1BuilderCreateData(const BravelS1Builder* builder) { return new BravelS1Data(Flatten(*builder)); }

bool BravelS1BuilderStreamWrite(RwStream* stream, const BravelS1Builder* builder) {
    const BravelS1Data data = Flatten(*builder);
    return BravelS1DataStreamWrite(stream, &data) != nullptr;
}

// The table of contents is made anew from where the arrays really lie.
BravelS1Data* BravelS1DataStreamRead(RwStream* stream) {
    RwInt32 total = 0;
    // The length must fit in what is left of the stream behind it, or a damaged one would decide
    // how much memory is reserved.
    if (!RwStreamReadInt32(stream, &total, sizeof total) || total < 0 ||
        static_cast<RwUInt32>(total) > RwStreamGetLength(stream) - RwStreamGetPosition(stream)) {
        return nullptr;
    }
    const size_t room = total / kWordBytes;
    std::vector<RwInt32> words;
    words.reserve(room);
    // Array 0 must have at least the entry for itself. If its type is unknown, its count has
    // become 0 and the block is refused as well.
    if (!ReadArray(stream, words, room) || words[kCountWord] < 1) return nullptr;
    words[kHeaderWords] = 0;
    for (RwInt32 array = 1; array < words[kCountWord]; ++array) {
        // Taken before the array is read, when the end of the words is the place where its header
        // will lie.
        words[kHeaderWords + array] = WordBytes(words.size());
        if (!ReadArray(stream, words, room)) return nullptr;
    }
    return new BravelS1Data{std::move(words)};
}

const BravelS1Data* BravelS1DataStreamWrite(RwStream* stream, const BravelS1Data* data) {
    // The leading length doesn't count itself; BravelS1DataGetSize does, with the 1 that it adds.
    const RwInt32 total = WordBytes(data->words.size());
    const bool written =
        RwStreamWriteInt32(stream, &total, sizeof total) && RwStreamWriteInt32(stream, data->words.data(), total);
    return written ? data : nullptr;
}

RwInt32 BravelS1DataGetSize(const BravelS1Data* data) { return WordBytes(1 + data->words.size()); }
void BravelS1DataDestroy(BravelS1Data* data) { delete data; }

RwInt32 BravelS1DataGetNumArrays(const BravelS1Data* data) { return data->words[kCountWord]; }
RwInt32 BravelS1DataGetArraySize(const BravelS1Data* data, RwInt32 array) { return FindArray(data, array)[kCountWord]; }
RwInt32 BravelS1DataGetArrayType(const BravelS1Data* data, RwInt32 array) { return FindArray(data, array)[kTypeWord]; }

const RwInt32* BravelS1DataGetArrayI(const BravelS1Data* data, RwInt32 array) {
    return FindArray(data, array) + kHeaderWords;
}

const RwReal* BravelS1DataGetArrayF(const BravelS1Data* data, RwInt32 array) {
    return reinterpret_cast<const RwReal*>(BravelS1DataGetArrayI(data, array));
}

RwInt32 BravelS1DataGetValueI(const BravelS1Data* data, RwInt32 array) {
    return BravelS1DataGetArraySize(data, array) > 0 ? *BravelS1DataGetArrayI(data, array) : 0;
}

RwReal BravelS1DataGetValueF(const BravelS1Data* data, RwInt32 array) {
    return BravelS1DataGetArraySize(data, array) > 0 ? *BravelS1DataGetArrayF(data, array) : 0;
}

// The attribute points into the block and owns nothing, so the block must outlive it.
void BravelS1DataAssignAttributeI(const BravelS1Data* data, RwInt32 array, BravelS1AttributeI* attribute) {
    if (data) *attribute = {BravelS1DataGetArrayI(data, array), BravelS1DataGetArraySize(data, array)};
}

void BravelS1DataAssignAttributeF(const BravelS1Data* data, RwInt32 array, BravelS1AttributeF* attribute) {
    if (data) *attribute = {BravelS1DataGetArrayF(data, array), BravelS1DataGetArraySize(data, array)};
}
