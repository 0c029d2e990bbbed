/*
 * Loads a bundle chunk by chunk: Load cuts a chunk out of the stream, LoadAsset has the resource
 * manager build a resource from the asset in it, and the bundle takes ownership of the result. The
 * list keeps the order of loading, which the destructor follows backwards.
 */
#include "game/ResourceLoader/CRWSStreamLoader.h"

#include <memory>

#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Files/CChunkReader.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/QuorveFrameWork/Resources/CStreamHandler.h"
#include "game/misc/StringHash.h"

namespace ResourceLoader {

// What came later may use what came before it.
CRWSStreamLoader::CResource::~CResource() {
    // Comes first, while the resources in the list still exist.
    Effects::SFXManager::UnCacheSFX(this);
    for (; !m_bundle.resource_list.empty(); m_bundle.resource_list.pop_back()) delete m_bundle.resource_list.back();
}

static RWS::CResource* LoadAsset(RWS::CChunkReader& chunk) {
    const RWS::EmbeddedAsset asset(chunk);
    // A bundle within a bundle could hold itself for as long as the file lasts.
    if (!chunk.IsGood() || UTILS::StringsEqualCI(asset.type, "rwID_RWS")) return nullptr;
    const RWS::StreamPtr data = RWS::OpenBytes(asset.data);
    return RWS::CResourceManager::LoadUnmanaged(asset.name, asset.type, data.get(),
                                                static_cast<uint32_t>(asset.data.size()), asset.id);
}

RWS::CResource* CRWSStreamLoader::Load(const RWS::ResourceSource& source) {
    if (!RwStreamSkip(source.stream, 8)) return nullptr;
    auto bundle = std::make_unique<CResource>(source.size);
    RwChunkHeaderInfo header;
    // A stream with no further header ends the loop, so a bundle without chunks loads as an empty
    // one.
    while (RwStreamReadChunkHeaderInfo(source.stream, &header)) {
        const RWS::CStreamPart part(source.stream, header.length);
        RWS::CChunkReader chunk(part.GetBytes());
        RWS::CResource* resource = header.type == RWS::kChunkEmbedAsset ? LoadAsset(chunk) : nullptr;
        // One failed chunk fails the bundle; the unique_ptr then deletes it with what was added so
        // far.
        if (!resource) return nullptr;
        bundle->Add(resource);
    }
    return bundle.release();
}

}  // namespace ResourceLoader
