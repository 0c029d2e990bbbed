// All plug-ins of one kind of object, and the objects' life: each is one block that the plug-ins' records follow.
//
// Only the engine's own sources include this; everybody else registers through RwPlugin.h.
#pragma once

#include <utility>
#include <vector>

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/core/RwPlugin.h"

inline constexpr RwUInt32 kRwExtension = 0xF00;

// There is one registry for each type of object. Plug-ins are registered first, which fixes the
// layout of the block; after that, Create builds objects with all their records, and Destroy takes
// them down in reverse.
template <class Object>
class PluginRegistry {
public:
    using Constructor = typename RwPlugin<Object>::Constructor;
    using Destructor = typename RwPlugin<Object>::Destructor;
    using Copier = typename RwPlugin<Object>::Copier;
    using Reader = typename RwPlugin<Object>::Reader;
    using Writer = typename RwPlugin<Object>::Writer;
    using Sizer = typename RwPlugin<Object>::Sizer;

    // Made on first use and not freed, so it serves plug-ins that register from static
    // initialisers and objects destroyed late at exit.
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
    // `afterPlugins` runs when the plug-ins' destructors are done but the object itself is still
    // whole.
    void Destroy(Object* object, void (*afterPlugins)(Object*) = nullptr);
    bool Copy(Object* to, const Object* from) const;

    // The section behind the object's own data in a stream: a chunk for each plug-in that has something to keep.
    void Extension(ChunkIo& io, Object& object) const;

private:
    // The stream functions stay null until RegisterStream sets them; a plug-in without them is
    // passed over in streams.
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

    // Rounds up to a multiple of 16: 0 stays 0, 20 becomes 32. Each record thus begins at a
    // multiple of 16 from the start of the block.
    static constexpr RwInt32 Aligned(RwInt32 size) { return (size + 15) & ~15; }

    // `count` is the number of records, from the first on, that were constructed.
    void DestroyRecords(Object* object, size_t count, void (*afterPlugins)(Object*) = nullptr);
    const Plugin* Find(RwUInt32 id) const;
    void ReadChunk(ChunkIo& io, Object& object) const;
    void WriteChunk(ChunkIo& io, const Object& object, const Plugin& plugin) const;

    // In order of registration, which is also the order of construction, copying and writing.
    std::vector<Plugin> m_plugins;
    // The size of a whole block, and so also the offset of the next record to be registered.
    RwInt32 m_size = Aligned(sizeof(Object));
    // Objects that exist now. Their blocks have no room for another record, so registration is
    // closed until this is back at 0.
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

// The pointer holds until the next Register, which may move the entries.
template <class Object>
const typename PluginRegistry<Object>::Plugin* PluginRegistry<Object>::Find(RwUInt32 id) const {
    for (const Plugin& plugin : m_plugins) {
        if (plugin.id == id) {
            return &plugin;
        }
    }
    return nullptr;
}

template <class Object>
RwInt32 PluginRegistry<Object>::GetOffset(RwUInt32 id) const {
    const Plugin* plugin = Find(id);
    return plugin ? plugin->offset : -1;
}

template <class Object>
RwInt32 PluginRegistry<Object>::Register(RwInt32 size, RwUInt32 id, Constructor construct, Destructor destroy,
                                         Copier copy) {
    if (size < 0 || m_living > 0 || Find(id)) {
        return -1;
    }
    // With an object of 40 bytes, the first record begins at 48. If it takes 20 bytes, the second
    // begins at 48 + 32 = 80.
    const RwInt32 offset = m_size;
    m_plugins.push_back({id, offset, size, construct, destroy, copy});
    m_size += Aligned(size);
    return offset;
}

// Possible while objects exist, since the layout doesn't change. Earlier functions are replaced,
// also by null. A getSize that may return more than 0 needs a write function beside it, because
// WriteChunk calls that without asking.
template <class Object>
RwInt32 PluginRegistry<Object>::RegisterStream(RwUInt32 id, Reader read, Writer write, Sizer getSize) {
    Plugin* plugin = const_cast<Plugin*>(Find(id));
    if (!plugin) {
        return -1;
    }
    plugin->read = read;
    plugin->write = write;
    plugin->getSize = getSize;
    return plugin->offset;
}

template <class Object>
template <class... Arguments>
Object* PluginRegistry<Object>::Create(Arguments&&... arguments) {
    // The memory behind the object isn't cleared, so a plug-in that reads its record later needs a
    // constructor to set it up.
    Object* object = new (::operator new(m_size)) Object{std::forward<Arguments>(arguments)...};
    // Counted before the constructors run, because DestroyRecords counts down on the failure path
    // as well.
    ++m_living;
    for (size_t i = 0; i < m_plugins.size(); ++i) {
        const Plugin& plugin = m_plugins[i];
        if (plugin.construct && !plugin.construct(object, plugin.offset, plugin.size)) {
            // Undoes only the plug-ins before this one. The one that failed doesn't get its
            // destructor called and must have cleaned up after itself.
            DestroyRecords(object, i);
            return nullptr;
        }
    }
    return object;
}

template <class Object>
void PluginRegistry<Object>::Destroy(Object* object, void (*afterPlugins)(Object*)) {
    DestroyRecords(object, m_plugins.size(), afterPlugins);
}

template <class Object>
void PluginRegistry<Object>::DestroyRecords(Object* object, size_t count, void (*afterPlugins)(Object*)) {
    // Last to first, so a plug-in can still use the records of those registered before it.
    while (count-- > 0) {
        const Plugin& plugin = m_plugins[count];
        if (plugin.destroy) {
            plugin.destroy(object, plugin.offset, plugin.size);
        }
    }
    if (afterPlugins) {
        afterPlugins(object);
    }
    // Destructor and memory are handled apart, to match the placement new on a larger raw block in
    // Create.
    object->~Object();
    ::operator delete(object);
    --m_living;
}

// Both objects must exist with their records constructed. The first failure ends it, and what was
// copied up to then stays in `to`.
template <class Object>
bool PluginRegistry<Object>::Copy(Object* to, const Object* from) const {
    for (const Plugin& plugin : m_plugins) {
        if (plugin.copy && !plugin.copy(to, from, plugin.offset, plugin.size)) {
            return false;
        }
    }
    return true;
}

// Reading goes by the ids found in the stream, so the order there doesn't matter and plug-ins may
// be absent. Writing goes through the plug-ins in order of registration.
template <class Object>
void PluginRegistry<Object>::Extension(ChunkIo& io, Object& object) const {
    io.Chunk(kRwExtension, [&](RwUInt32 end) {
        if (io.IsReading()) {
            while (io.IsGood() && RwStreamGetPosition(io.Stream()) < end) {
                ReadChunk(io, object);
            }
            return;
        }
        for (const Plugin& plugin : m_plugins) {
            WriteChunk(io, object, plugin);
        }
    });
}

template <class Object>
void PluginRegistry<Object>::ReadChunk(ChunkIo& io, Object& object) const {
    RwChunkHeaderInfo info;
    // Checked against the bytes left before `end` is computed from it.
    io.Require(RwStreamReadChunkHeaderInfo(io.Stream(), &info) && info.length <= io.BytesLeft());
    if (!io.IsGood()) {
        return;
    }
    const RwUInt32 end = RwStreamGetPosition(io.Stream()) + info.length;
    const Plugin* plugin = Find(info.type);
    // Chunks with an unknown id, or of a plug-in that doesn't read, are skipped by the seek below.
    if (plugin && plugin->read) {
        io.Require(plugin->read(io.Stream(), static_cast<RwInt32>(info.length), &object, plugin->offset, plugin->size));
    }
    // Wherever the plug-in stopped, the next one begins behind this chunk.
    io.Require(RwFseek(io.Stream(), end));
}

template <class Object>
void PluginRegistry<Object>::WriteChunk(ChunkIo& io, const Object& object, const Plugin& plugin) const {
    // Any size above 0 means that there is something to write. The length in the chunk's header
    // doesn't come from it but from the bytes really written, so getSize may return a mere 1 for
    // yes.
    const RwInt32 size = plugin.getSize ? plugin.getSize(&object, plugin.offset, plugin.size) : 0;
    if (size > 0) {
        io.Chunk(plugin.id,
                 [&](RwUInt32) { io.Require(plugin.write(io.Stream(), size, &object, plugin.offset, plugin.size)); });
    }
}
