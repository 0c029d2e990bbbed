// The loader of a resource type that holds one object of the engine, made of how its chunk is read and the object
// freed.
#pragma once

#include <type_traits>

#include "game/QuorveFrameWork/Resources/CResource.h"

namespace ResourceLoader {

template <uint32_t kChunkType, auto Read, auto Destroy>
class StreamLoader {
public:
    class CResource : public RWS::CResource {
    public:
        using RWS::CResource::CResource;
        ~CResource() override { Destroy(static_cast<Object*>(m_data)); }
    };

    static RWS::CResource* Load(const RWS::ResourceSource& source) {
        Object* object = source.chunkType == kChunkType ? Read(source.stream) : nullptr;
        return object ? new CResource(object, source.size) : nullptr;
    }

private:
    using Object = std::remove_pointer_t<decltype(Read(nullptr))>;
};

}  // namespace ResourceLoader
