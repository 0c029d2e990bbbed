// Any number of arrays of integers or reals in one block, found by their number.
//
//     block:   array*              array 0 is the table of contents: the byte offset of every array, its own included
//     array:   i32 count | i32 type | count elements of 4 bytes
//     stream:  i32 bytes of the block | block
//
// Tools fill a builder and write it; the game reads blocks. Who creates or reads something destroys it.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RwStream;

enum BravelS1Type : RwInt32 { BravelS1Integers, BravelS1Reals };

struct BravelS1BuilderItem {
    BravelS1Type type;
    std::vector<RwInt32> elements;  // of reals: their bits
};
struct BravelS1Builder {
    std::vector<BravelS1BuilderItem> items;
};
struct BravelS1Data {
    std::vector<RwInt32> words;
};

template <class Element>
struct BravelS1Attribute {
    const Element* data = nullptr;
    RwInt32 size = 0;
};
using BravelS1AttributeI = BravelS1Attribute<RwInt32>;
using BravelS1AttributeF = BravelS1Attribute<RwReal>;

BravelS1Builder* BravelS1BuilderCreate();
void BravelS1BuilderDestroy(BravelS1Builder* builder);
// The elements, for the caller to fill; they stay where they are.
RwInt32* BravelS1BuilderAppendArrayI(BravelS1Builder* builder, RwInt32 count);
RwReal* BravelS1BuilderAppendArrayF(BravelS1Builder* builder, RwInt32 count);
RwInt32* BravelS1BuilderPrefixArrayI(BravelS1Builder* builder, RwInt32 count);
bool BravelS1BuilderPrefixTOC(BravelS1Builder* builder);         // once, behind the last array
RwInt32 BravelS1BuilderGetSize(const BravelS1Builder* builder);  // of the block
BravelS1Data* BravelS1BuilderCreateData(const BravelS1Builder* builder);
bool BravelS1BuilderStreamWrite(RwStream* stream, const BravelS1Builder* builder);

// Null when it is damaged. An array of an unknown type comes as an empty one.
BravelS1Data* BravelS1DataStreamRead(RwStream* stream);
const BravelS1Data* BravelS1DataStreamWrite(RwStream* stream, const BravelS1Data* data);  // null when it failed
RwInt32 BravelS1DataGetSize(const BravelS1Data* data);                                    // in a stream
void BravelS1DataDestroy(BravelS1Data* data);

// The array must be one of the block's.
RwInt32 BravelS1DataGetNumArrays(const BravelS1Data* data);
RwInt32 BravelS1DataGetArraySize(const BravelS1Data* data, RwInt32 array);
RwInt32 BravelS1DataGetArrayType(const BravelS1Data* data, RwInt32 array);
const RwInt32* BravelS1DataGetArrayI(const BravelS1Data* data, RwInt32 array);
const RwReal* BravelS1DataGetArrayF(const BravelS1Data* data, RwInt32 array);
RwInt32 BravelS1DataGetValueI(const BravelS1Data* data, RwInt32 array);  // the first element; 0 without one
RwReal BravelS1DataGetValueF(const BravelS1Data* data, RwInt32 array);
// A null block leaves the attribute as it is.
void BravelS1DataAssignAttributeI(const BravelS1Data* data, RwInt32 array, BravelS1AttributeI* attribute);
void BravelS1DataAssignAttributeF(const BravelS1Data* data, RwInt32 array, BravelS1AttributeF* attribute);
