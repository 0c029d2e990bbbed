// Records that other code adds to the engine's objects.
//
// A plug-in registers under its id before the first object of that kind exists, and learns the offset of its record
// behind every object (-1: it failed). Asking for the offset of an id that nobody has registered gives -1 too, so
// attaching twice is easily avoided. Constructors run in the order of registration on a finished object, copiers on a
// finished copy. What a plug-in writes to a stream becomes a chunk of its id in the object's extension; chunks of
// plug-ins that aren't there are skipped when reading. Main thread only.
#pragma once

#include <new>

#include "platform/rw/math/RwTypes.h"

struct RwStream;

// Null functions do nothing. False: the object can't be made, copied, read or written.
template <class Object>
struct RwPlugin {
    using Constructor = bool (*)(Object* object, RwInt32 offset, RwInt32 size);
    using Destructor = void (*)(Object* object, RwInt32 offset, RwInt32 size);
    using Copier = bool (*)(Object* to, const Object* from, RwInt32 offset, RwInt32 size);
    using Reader = bool (*)(RwStream* stream, RwInt32 length, Object* object, RwInt32 offset, RwInt32 size);
    using Writer = bool (*)(RwStream* stream, RwInt32 length, const Object* object, RwInt32 offset, RwInt32 size);
    using Sizer = RwInt32 (*)(const Object* object, RwInt32 offset,
                              RwInt32 size);  // 0: no chunk; any other number does
    using Register = RwInt32 (*)(RwInt32 size, RwUInt32 id, Constructor construct, Destructor destroy, Copier copy);
    using RegisterStream = RwInt32 (*)(RwUInt32 id, Reader read, Writer write, Sizer getSize);
};

// The three functions that every kind of object with plug-ins offers. RpAtomicRegisterPluginStream and its like return
// the offset that the plug-in has.
#define RW_PLUGIN_FUNCTIONS(Object)                                                                                  \
    RwInt32 Object##RegisterPlugin(RwInt32 size, RwUInt32 id, RwPlugin<Object>::Constructor construct,               \
                                   RwPlugin<Object>::Destructor destroy, RwPlugin<Object>::Copier copy);             \
    RwInt32 Object##RegisterPluginStream(RwUInt32 id, RwPlugin<Object>::Reader read, RwPlugin<Object>::Writer write, \
                                         RwPlugin<Object>::Sizer getSize);                                           \
    RwInt32 Object##GetPluginOffset(RwUInt32 id);

// A plug-in's record in an object.
template <class Record, class Object>
Record* RwPluginRecord(Object* object, RwInt32 offset) {
    return reinterpret_cast<Record*>(reinterpret_cast<char*>(object) + offset);
}
template <class Record, class Object>
const Record* RwPluginRecord(const Object* object, RwInt32 offset) {
    return reinterpret_cast<const Record*>(reinterpret_cast<const char*>(object) + offset);
}

// Registers a record that its own constructor, destructor and assignment look after:
// s_offset = RwRegisterRecord<Visibility, RpAtomic>(RpAtomicRegisterPlugin, kVisibilityId);
template <class Record, class Object>
RwInt32 RwRegisterRecord(typename RwPlugin<Object>::Register registerPlugin, RwUInt32 id) {
    static_assert(alignof(Record) <= 16);
    return registerPlugin(
        sizeof(Record), id,
        [](Object* object, RwInt32 offset, RwInt32) {
            new (RwPluginRecord<Record>(object, offset)) Record();
            return true;
        },
        [](Object* object, RwInt32 offset, RwInt32) { RwPluginRecord<Record>(object, offset)->~Record(); },
        [](Object* to, const Object* from, RwInt32 offset, RwInt32) {
            *RwPluginRecord<Record>(to, offset) = *RwPluginRecord<Record>(from, offset);
            return true;
        });
}
