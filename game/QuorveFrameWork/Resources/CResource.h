// A loaded resource: an object of the engine or the game, found by GUID or name.
//
// Each loader derives its own class from CResource, whose destructor frees the object.
#pragma once

#include <string>

#include "game/QuorveFrameWork/RWSGUID.h"

struct RwStream;

namespace RWS {

class CResource {
public:
    CResource(void* data, uint32_t size) : m_data(data), m_size(size) {}
    CResource(const CResource&) = delete;
    CResource& operator=(const CResource&) = delete;
    virtual ~CResource() = default;

    void* GetData() const { return m_data; }
    uint32_t GetSize() const { return m_size; }
    const char* GetName() const { return m_name.empty() ? nullptr : m_name.c_str(); }  // a file name with its ending
    const char* GetType() const { return m_type.c_str(); }
    const RWSGUID& GetId() const { return m_id; }

    // Neither frees the resource.
    int IncRefCount() { return ++m_refCount; }
    int DecRefCount() { return --m_refCount; }
    int GetRefCount() const { return m_refCount; }

protected:
    void SetName(const char* name) { m_name = name; }  // in place of the one that its stream gives it

    void* m_data;
    uint32_t m_size;

private:
    friend class CResourceManager;
    std::string m_name, m_type;
    RWSGUID m_id;
    int m_refCount = 0;
};

// What a loader is given.
struct ResourceSource {
    RwStream* stream;    // at the first byte behind the 12-byte chunk header; of raw types at the resource's first byte
    uint32_t size;       // of the whole resource, its chunk header included
    uint32_t chunkType;  // 0 for raw types
    const RWSGUID& id;
    const char* name;  // "" when the stream carries none
};

// Null when the resource is damaged; the loader has reported why.
using ResourceLoader = CResource* (*)(const ResourceSource& source);

}  // namespace RWS
