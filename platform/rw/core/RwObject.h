// What every object of a scene begins with, and what hangs on a frame has besides.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RwFrame;

enum RwObjectType : RwUInt8 { rpATOMIC = 1, rpCLUMP = 2, rpLIGHT = 3, rwCAMERA = 4, rpWORLD = 7 };

struct RwObject {
    RwObjectType type;
    RwUInt8 flags = 0;
};

// The frame knows its objects: when it is destroyed their frame becomes null.
struct RwObjectHasFrame : RwObject {
    RwFrame* frame = nullptr;          // set by RwObjectSetFrame only
    RwObjectHasFrame* next = nullptr;  // on the same frame
    bool moved = true;                 // since who keeps track of places last looked
};

void RwObjectSetFrame(RwObjectHasFrame* object, RwFrame* frame);  // null takes it off
