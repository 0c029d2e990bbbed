// Named arrays of numbers or texts that an artist's tool leaves on frames and geometries.
#pragma once

#include <string>
#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RpGeometry;
struct RwFrame;

enum RpUserDataFormat : RwUInt32 { rpNAUSERDATAFORMAT, rpINTUSERDATA, rpREALUSERDATA, rpSTRINGUSERDATA };

struct RpUserDataArray {
    std::string name;
    RpUserDataFormat format = rpNAUSERDATAFORMAT;
    std::vector<RwInt32> ints;  // only the one that the format names is filled
    std::vector<RwReal> reals;
    std::vector<std::string> strings;
};

bool RpUserDataPluginAttach();

// 0 and null when there are none, or the plug-in isn't attached. A new array is empty and stays where it is until its
// owner gets another one.
RwInt32 RpGeometryGetUserDataArrayCount(const RpGeometry* geometry);
RpUserDataArray* RpGeometryGetUserDataArray(const RpGeometry* geometry, RwInt32 index);
RpUserDataArray* RpGeometryAddUserDataArray(RpGeometry* geometry, const char* name, RpUserDataFormat format);
RwInt32 RwFrameGetUserDataArrayCount(const RwFrame* frame);
RpUserDataArray* RwFrameGetUserDataArray(const RwFrame* frame, RwInt32 index);
RpUserDataArray* RwFrameAddUserDataArray(RwFrame* frame, const char* name, RpUserDataFormat format);

const char* RpUserDataArrayGetName(const RpUserDataArray* array);
RwInt32 RpUserDataArrayGetInt(const RpUserDataArray* array, RwInt32 index);  // 0 outside or of another format
RwReal RpUserDataArrayGetReal(const RpUserDataArray* array, RwInt32 index);
const char* RpUserDataArrayGetString(const RpUserDataArray* array, RwInt32 index);  // null outside
