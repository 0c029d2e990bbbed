/*
 * Attaches named arrays of integers, reals or strings to geometries and frames, and streams them
 * along with the object. Each object carries a plug-in record with its list of arrays, found
 * through an offset that attaching the plug-in provides. The public functions for both kinds of
 * object look up that list and pass it to the same helpers; one format function serves reading and
 * writing.
 */
#include "platform/rw/core/RpUserData.h"

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

constexpr RwUInt32 kUserDataId = 0xF13;

struct UserData {
    std::vector<RpUserDataArray> arrays;
};

// -1 until the plug-in is attached. The functions below then find no arrays instead of reading a
// record that isn't there.
RwInt32 s_geometryOffset = -1;
RwInt32 s_frameOffset = -1;

void DescribeArray(ChunkIo& io, RpUserDataArray& array) {
    io.Text(array.name);
    RwUInt32 format = array.format;
    io.Value(format);
    // Must hold before the cast below, and leaves strings as the only case for `default`.
    io.Require(format >= rpINTUSERDATA && format <= rpSTRINGUSERDATA);
    if (!io.IsGood()) {
        return;
    }
    array.format = static_cast<RpUserDataFormat>(format);
    switch (array.format) {
        case rpINTUSERDATA:
            io.Array(array.ints);
            break;
        case rpREALUSERDATA:
            io.Array(array.reals);
            break;
        default:
            // An empty text still takes 4 bytes, its zero and 3 of padding, which bounds the count
            // when reading.
            io.Count(array.strings, 4);
            for (std::string& text : array.strings) {
                io.Text(text);
            }
    }
}

void DescribeUserData(ChunkIo& io, UserData& data) {
    // The smallest array takes 12 bytes: 4 for an empty name, 4 for the format and 4 for a count
    // of 0.
    io.Count(data.arrays, 12);
    for (RpUserDataArray& array : data.arrays) {
        DescribeArray(io, array);
    }
}

template <class Object>
bool Read(RwStream* stream, RwInt32, Object* object, RwInt32 offset, RwInt32) {
    ChunkIo io(stream, ChunkIo::kRead);
    DescribeUserData(io, *RwPluginRecord<UserData>(object, offset));
    return io.IsGood();
}

template <class Object>
bool Write(RwStream* stream, RwInt32, const Object* object, RwInt32 offset, RwInt32) {
    ChunkIo io(stream, ChunkIo::kWrite);
    // The format function takes data it could change, but in write mode it only reads them.
    DescribeUserData(io, const_cast<UserData&>(*RwPluginRecord<UserData>(object, offset)));
    return io.IsGood();
}

// Serves as the plug-in's getSize, though it returns 1 or 0 and not a number of bytes: the
// registry writes a chunk for anything above 0 and finds the length itself. Objects without arrays
// thus add nothing to the stream.
template <class Object>
RwInt32 IsWanted(const Object* object, RwInt32 offset, RwInt32) {
    return !RwPluginRecord<UserData>(object, offset)->arrays.empty();
}

template <class Object>
std::vector<RpUserDataArray>* ArraysOf(const Object* object, RwInt32 offset) {
    return offset >= 0 ? &const_cast<UserData*>(RwPluginRecord<UserData>(object, offset))->arrays : nullptr;
}

RwInt32 Count(const std::vector<RpUserDataArray>* arrays) { return arrays ? static_cast<RwInt32>(arrays->size()) : 0; }

// A null list counts as empty, so no index gets as far as the dereference.
RpUserDataArray* Get(std::vector<RpUserDataArray>* arrays, RwInt32 index) {
    return index >= 0 && index < Count(arrays) ? &(*arrays)[index] : nullptr;
}

// The new array is empty, and the caller fills the vector that belongs to its format. Adding
// another array to the same object may move them all, so the pointer shouldn't be kept beyond
// that.
RpUserDataArray* Add(std::vector<RpUserDataArray>* arrays, const char* name, RpUserDataFormat format) {
    if (!arrays) {
        return nullptr;
    }
    arrays->push_back({name, format, {}, {}, {}});
    return &arrays->back();
}

// Zero for an index out of range. As only the vector of an array's own format is filled by
// reading, asking for the wrong type gives zero as well.
template <class T>
T Element(const std::vector<T>& elements, RwInt32 index) {
    return index >= 0 && index < static_cast<RwInt32>(elements.size()) ? elements[index] : T{};
}

}  // namespace

// Each kind of object is registered only while its offset is negative, so calling this again after
// success changes nothing, and after a partial failure it tries just the kind that is missing.
bool RpUserDataPluginAttach() {
    if (s_geometryOffset < 0) {
        s_geometryOffset = RwRegisterRecord<UserData, RpGeometry>(RpGeometryRegisterPlugin, kUserDataId);
        RpGeometryRegisterPluginStream(kUserDataId, Read<RpGeometry>, Write<RpGeometry>, IsWanted<RpGeometry>);
    }
    if (s_frameOffset < 0) {
        s_frameOffset = RwRegisterRecord<UserData, RwFrame>(RwFrameRegisterPlugin, kUserDataId);
        RwFrameRegisterPluginStream(kUserDataId, Read<RwFrame>, Write<RwFrame>, IsWanted<RwFrame>);
    }
    return s_geometryOffset >= 0 && s_frameOffset >= 0;
}

RwInt32 RpGeometryGetUserDataArrayCount(const RpGeometry* geometry) {
    return Count(ArraysOf(geometry, s_geometryOffset));
}
RpUserDataArray* RpGeometryGetUserDataArray(const RpGeometry* geometry, RwInt32 index) {
    return Get(ArraysOf(geometry, s_geometryOffset), index);
}
RpUserDataArray* RpGeometryAddUserDataArray(RpGeometry* geometry, const char* name, RpUserDataFormat format) {
    return Add(ArraysOf(geometry, s_geometryOffset), name, format);
}
RwInt32 RwFrameGetUserDataArrayCount(const RwFrame* frame) { return Count(ArraysOf(frame, s_frameOffset)); }
RpUserDataArray* RwFrameGetUserDataArray(const RwFrame* frame, RwInt32 index) {
    return Get(ArraysOf(frame, s_frameOffset), index);
}
RpUserDataArray* RwFrameAddUserDataArray(RwFrame* frame, const char* name, RpUserDataFormat format) {
    return Add(ArraysOf(frame, s_frameOffset), name, format);
}

const char* RpUserDataArrayGetName(const RpUserDataArray* array) { return array->name.c_str(); }
RwInt32 RpUserDataArrayGetInt(const RpUserDataArray* array, RwInt32 index) { return Element(array->ints, index); }
RwReal RpUserDataArrayGetReal(const RpUserDataArray* array, RwInt32 index) { return Element(array->reals, index); }
// Null marks an index out of range, as distinct from an empty text. The pointer belongs to the
// array and holds until that string is changed or moved.
const char* RpUserDataArrayGetString(const RpUserDataArray* array, RwInt32 index) {
    return index >= 0 && index < static_cast<RwInt32>(array->strings.size()) ? array->strings[index].c_str() : nullptr;
}
