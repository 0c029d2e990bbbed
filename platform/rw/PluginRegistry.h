// All plug-ins of one kind of object, and the objects' life: each is one block that the plug-ins' records follow.
//
// Only the engine's own sources include this; everybody else registers through RwPlugin.h.
#pragma once

#include <utility>
#include <vector>

#include "platform/rw/RwPlugin.h"
#include "platform/rw/RwStream.h"

// The chunk that encloses the plug-ins' own chunks in a stream.
inline constexpr RwUInt32 kRwExtension = 0xF00;

// There is one registry for each type of object. Register lays out the block, Create and Destroy
// run the plug-ins' functions over it, and the two extension methods store the records in a
// stream. The layout can't change while an object lives.
template <class Object>
class PluginRegistry {
public:
    using Constructor = typename RwPlugin<Object>::Constructor;
    using Destructor = typename RwPlugin<Object>::Destructor;
    using Copier = typename RwPlugin<Object>::Copier;
    using Reader = typename RwPlugin<Object>::Reader;
    using Writer = typename RwPlugin<Object>::Writer;
    using Sizer = typename RwPlugin<Object>::Sizer;

    // Built at the first call, so registering works from any static initializer, and never
    // deleted, so objects that go late in the shutdown still find it.
    static PluginRegistry& Instance() {
        static PluginRegistry* registry = new PluginRegistry;
        return *registry;
    }

    // The record's offset, or -1: the id is taken or objects exist already. Null functions do nothing.
    RwInt32 Register(RwInt32 size, RwUInt32 id, Constructor construct, Destructor destroy, Copier copy);
    // The same offset, or -1 when nothing is registered under the id.
    RwInt32 RegisterStream(RwUInt32 id, Reader read, Writer write, Sizer getSize);
    RwInt32 GetOffset(RwUInt32 id) const;

    // Null when a plug-in's constructor failed.
    template <class... Arguments>
    Object* Create(Arguments&&... arguments);
    void Destroy(Object* object);
    bool Copy(Object* to, const Object* from) const;

    bool ReadExtension(RwStream* stream, Object* object) const;
    bool WriteExtension(RwStream* stream, const Object* object) const;

private:
    // The offset counts bytes from the object's start; the size is the one registered, before
    // rounding.
    struct Plugin {
        RwUInt32 id;
        RwInt32 offset, size;
        Constructor construct;
        Destructor destroy;
        Copier copy;
        Reader read = nullptr;
        Writer write = nullptr;
        Sizer getSize = nullptr;
    };

    // Rounds up to a multiple of 16: 20 becomes 35 & ~15 = 32, while 0 and 16 stay.
    static constexpr RwInt32 Aligned(RwInt32 size) { return (size + 15) & ~15; }

    // Destroys the first count records and then the object itself, memory included.
    void DestroyRecords(Object* object, size_t count);
    // The pointer leads into m_plugins, so it holds only until the next Register.
    Plugin* Find(RwUInt32 id);

    // In the order of registration, which is also the order of constructing, copying and writing.
    std::vector<Plugin> m_plugins;
    // Bytes of a whole block so far, and so the offset of the next record.
    RwInt32 m_size = Aligned(sizeof(Object));
    // Objects created and not yet destroyed; above 0 it locks Register.
    RwInt32 m_living = 0;
};

// Defines what RW_PLUGIN_FUNCTIONS declares.
#define RW_DEFINE_PLUGIN_FUNCTIONS(Object)                                                                           \
    RwInt32 Object##RegisterPlugin(RwInt32 size, RwUInt32 id, RwPlugin<Object>::Constructor construct,               \
                                   RwPlugin<Object>::Destructor destroy, RwPlugin<Object>::Copier copy) {            \
        return PluginRegistry<Object>::Instance().Register(size, id, construct, destroy, copy);                      \
    }                                                                                                                \
    RwInt32 Object##RegisterPluginStream(RwUInt32 id, RwPlugin<Object>::Reader read, RwPlugin<Object>::Writer write, \
                                         RwPlugin<Object>::Sizer getSize) {                                          \
        return PluginRegistry<Object>::Instance().RegisterStream(id, read, write, getSize);                          \
    }                                                                                                                \
    RwInt32 Object##GetPluginOffset(RwUInt32 id) { return PluginRegistry<Object>::Instance().GetOffset(id); }

template <class Object>
typename PluginRegistry<Object>::Plugin* PluginRegistry<Object>::Find(RwUInt32 id) {
    for (Plugin& plugin : m_plugins) {
        if (plugin.id == id) {
            return &plugin;
        }
    }
    return nullptr;
}

template <class Object>
RwInt32 PluginRegistry<Object>::GetOffset(RwUInt32 id) const {
    // Find changes nothing; the cast lets const methods share it.
    const Plugin* plugin = const_cast<PluginRegistry*>(this)->Find(id);
    return plugin ? plugin->offset : -1;
}

template <class Object>
RwInt32 PluginRegistry<Object>::Register(RwInt32 size, RwUInt32 id, Constructor construct, Destructor destroy,
                                         Copier copy) {
    // Living objects have blocks of the old size, without room for another record.
    if (size < 0 || m_living > 0 || Find(id)) {
        return -1;
    }
    // With an object of 100 bytes the first record begins at 112; if it takes 20 bytes, the next
    // begins at 144.
    const RwInt32 offset = m_size;
    m_plugins.push_back({id, offset, size, construct, destroy, copy});
    m_size += Aligned(size);
    return offset;
}

template <class Object>
RwInt32 PluginRegistry<Object>::RegisterStream(RwUInt32 id, Reader read, Writer write, Sizer getSize) {
    // Allowed while objects exist, since the layout stays as it is. A second call replaces the
    // functions of the first.
    Plugin* plugin = Find(id);
    if (!plugin) {
        return -1;
    }
    plugin->read = read;
    plugin->write = write;
    // Without this function the plug-in writes nothing; if it returns more than 0, there must be a
    // write function as well.
    plugin->getSize = getSize;
    return plugin->offset;
}

template <class Object>
template <class... Arguments>
Object* PluginRegistry<Object>::Create(Arguments&&... arguments) {
    // The bytes behind the object are uninitialized, so each plug-in's constructor has to fill its
    // own record.
    Object* object = new (::operator new(m_size)) Object{std::forward<Arguments>(arguments)...};
    // Counted before the plug-ins run, because DestroyRecords counts down after a failure too.
    ++m_living;
    for (size_t i = 0; i < m_plugins.size(); ++i) {
        const Plugin& plugin = m_plugins[i];
        if (plugin.construct && !plugin.construct(object, plugin.offset, plugin.size)) {
            // The plug-in that failed isn't destroyed and must clean up after itself: when i is 2,
            // records 1 and 0 are.
            DestroyRecords(object, i);
            return nullptr;
        }
    }
    return object;
}

template <class Object>
void PluginRegistry<Object>::Destroy(Object* object) {
    DestroyRecords(object, m_plugins.size());
}

template <class Object>
void PluginRegistry<Object>::DestroyRecords(Object* object, size_t count) {
    // Backwards, so that a plug-in can still rely on those registered before it.
    while (count-- > 0) {
        const Plugin& plugin = m_plugins[count];
        if (plugin.destroy) {
            plugin.destroy(object, plugin.offset, plugin.size);
        }
    }
    // Comes last, because the plug-ins' functions above are still given the object.
    object->~Object();
    ::operator delete(object);
    --m_living;
}

// Copies the records only; the object's own fields are left to the caller. After a failure, the
// records copied so far stay copied.
template <class Object>
bool PluginRegistry<Object>::Copy(Object* to, const Object* from) const {
    for (const Plugin& plugin : m_plugins) {
        if (plugin.copy && !plugin.copy(to, from, plugin.offset, plugin.size)) {
            return false;
        }
    }
    return true;
}

template <class Object>
bool PluginRegistry<Object>::ReadExtension(RwStream* stream, Object* object) const {
    RwUInt32 left;
    if (!RwStreamFindChunk(stream, kRwExtension, &left, nullptr)) {
        return false;
    }
    // The length counts from behind the extension's header, where the stream stands now.
    const RwUInt32 end = RwStreamGetPosition(stream) + left;
    while (RwStreamGetPosition(stream) < end) {
        RwChunkHeaderInfo info;
        if (!RwStreamReadChunkHeaderInfo(stream, &info)) {
            return false;
        }
        const RwUInt32 start = RwStreamGetPosition(stream);
        // The first test keeps end - start from wrapping round. With an end of 100 and a start of
        // 96, a length of 10 is refused because only 4 bytes remain.
        if (start > end || info.length > end - start) {
            return false;
        }
        const Plugin* plugin = const_cast<PluginRegistry*>(this)->Find(info.type);
        // A chunk with an unknown id, or without a reader, is passed over, so data of plug-ins
        // that aren't registered does no harm.
        if (plugin && plugin->read &&
            !plugin->read(stream, static_cast<RwInt32>(info.length), object, plugin->offset, plugin->size)) {
            return false;
        }
        // Whatever the plug-in left or took too much of, the next one begins behind this chunk.
        if (!RwFseek(stream, start + info.length)) {
            return false;
        }
    }
    return true;
}

// Goes over the plug-ins twice, because the total length stands in front of their chunks. Each
// getSize must therefore give the same answer both times.
template <class Object>
bool PluginRegistry<Object>::WriteExtension(RwStream* stream, const Object* object) const {
    RwUInt32 length = 0;
    for (const Plugin& plugin : m_plugins) {
        const RwInt32 size = plugin.getSize ? plugin.getSize(object, plugin.offset, plugin.size) : 0;
        // 12 bytes are a chunk's header. Sizes of 20, 0 and 8 add up to 32 + 0 + 20 = 52.
        length += size > 0 ? 12 + size : 0;
    }
    // Written even when the length is 0, since ReadExtension fails without it.
    if (!RwStreamWriteChunkHeader(stream, kRwExtension, length)) {
        return false;
    }
    for (const Plugin& plugin : m_plugins) {
        const RwInt32 size = plugin.getSize ? plugin.getSize(object, plugin.offset, plugin.size) : 0;
        if (size <= 0) {
            continue;
        }
        // Where the data will begin. A plug-in that writes more or less than it announced is
        // caught by comparing the position with this, as the lengths already written would be
        // wrong.
        const RwUInt32 start = RwStreamGetPosition(stream) + 12;
        if (!RwStreamWriteChunkHeader(stream, plugin.id, size) ||
            !plugin.write(stream, size, object, plugin.offset, plugin.size) ||
            RwStreamGetPosition(stream) != start + size) {
            return false;
        }
    }
    return true;
}
