/*
 * Walks through a stream chunk by chunk and carries out what each one says on the given asset
 * list. Read cuts out a chunk's bytes and ReadChunk hands them to the function for its type, which
 * reports a short chunk through the state of the shared CChunkReader. Entities are only noted as
 * packets in the list, while resources are loaded at once through CResourceManager. Updates and
 * deletes try the list's waiting packets first and then the living entities of all lists.
 */
#include "game/QuorveFrameWork/Resources/CStreamHandler.h"

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Files/CChunkReader.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"

namespace RWS {

using AssetTracker::CAssetList;

namespace {

int (*s_loadingScreen)(void*) = nullptr;
void* s_loadingScreenData = nullptr;
void (*s_systemHook)(StreamChunk chunk) = nullptr;

// Searches all lists, since a stream may speak of an entity that came with another one.
CAttributeHandler* FindLivingEntity(const RWSGUID& id) {
    for (const CAssetList* list : CAssetList::GetAll()) {
        if (CAttributeHandler* entity = list->FindEntity(id)) return entity;
    }
    return nullptr;
}

void CreateEntity(CChunkReader& chunk, CAssetList& list) {
    const auto bytes = chunk.GetLeft();
    auto packet = CAttributePacket::Create({bytes.begin(), bytes.end()}, list.GetText().c_str());
    if (packet) list.AddPacket(std::move(*packet));
}

void UpdateEntity(CChunkReader& chunk, CAssetList& list) {
    const auto bytes = chunk.GetLeft();
    const auto packet = CAttributePacket::Create({bytes.begin(), bytes.end()}, list.GetText().c_str());
    // A packet still waiting in this list is changed in place, so its entity will start with the
    // new values. Only otherwise is there a living entity to look for; an unknown id is passed
    // over silently.
    if (!packet || list.ChangePacket(*packet)) return;
    if (CAttributeHandler* entity = FindLivingEntity(packet->GetInstanceId())) {
        // The change goes through the list that owns the entity, which need not be the one being
        // read.
        entity->GetAssetList()->ChangeEntity(entity, *packet);
    }
}

void DeleteEntity(CChunkReader& chunk, CAssetList& list) {
    const RWSGUID id = chunk.GUID();
    // An id that wasn't read whole must not remove anything. A waiting packet just goes; a living
    // entity is registered for deletion instead of being deleted here.
    if (!chunk.IsGood() || list.RemovePacket(id)) return;
    if (CAttributeHandler* entity = FindLivingEntity(id)) entity->RegisterForDelete();
}

void AddResource(CResource* resource, CAssetList& list) {
    // The reference that Load counted for its caller is the list's from here on; UnloadAsset gives
    // it back.
    if (resource) list.AddResource(resource);
}

void LoadAsset(CChunkReader& chunk, CAssetList& list) {
    const RWSGUID id = chunk.GUID();
    const char* name = chunk.Text();
    const char* type = chunk.Text();
    const char* path = chunk.Text();
    if (!chunk.IsGood()) return;
    uint32_t size = 0;
    RwStream* file = FileSystem::Open(path, &size);
    if (!file) {
        RWS_WARNING("\"" << list.GetText() << "\" wants the missing file \"" << path << "\"");
        // The chunk itself was whole, so a missing file costs only this resource and the stream is
        // read on.
        return;
    }
    AddResource(CResourceManager::Load(name, type, file, size, id), list);
    FileSystem::Close(file);
}

void EmbedAsset(CChunkReader& chunk, CAssetList& list) {
    const EmbeddedAsset asset(chunk);
    const StreamPtr data = OpenBytes(asset.data);
    // Tested only after all fields were read, as a chunk that is too short can show it at any of
    // them.
    if (chunk.IsGood()) {
        const auto size = static_cast<uint32_t>(asset.data.size());
        AddResource(CResourceManager::Load(asset.name, asset.type, data.get(), size, asset.id), list);
    }
}

void UnloadAsset(CChunkReader& chunk, CAssetList& list) {
    CResource* resource = CResourceManager::FindById(chunk.GUID());
    // Only a resource that this list held loses a reference, so a stream can't take away what
    // belongs to another. It is destroyed at once if that was the last one.
    if (resource && list.RemoveResource(resource)) CResourceManager::DumpResource(resource, true);
}

// False when the stream can't be understood any further.
bool ReadChunk(uint32_t type, std::span<const uint8_t> bytes, CAssetList& list) {
    CChunkReader chunk(bytes);
    switch (type) {
        case kChunkVersion:
            // Another version ends the reading, as the chunks behind it can't be relied on to have
            // this layout.
            return chunk.U32() == kStreamVersion;
        case kChunkCreateEntity:
            CreateEntity(chunk, list);
            break;
        case kChunkUpdateEntity:
            UpdateEntity(chunk, list);
            break;
        case kChunkDeleteEntity:
            DeleteEntity(chunk, list);
            break;
        case kChunkLoadAsset:
            LoadAsset(chunk, list);
            break;
        case kChunkEmbedAsset:
            EmbedAsset(chunk, list);
            break;
        case kChunkUnloadAsset:
            UnloadAsset(chunk, list);
            break;
        case kChunkStart:
        case kChunkStop:
        case kChunkReset:
            if (s_systemHook) s_systemHook(static_cast<StreamChunk>(type));
            break;
        default:
            break;  // other tools' chunks
    }
    return chunk.IsGood();
}

}  // namespace

// The order of the reads is the layout of the chunk: id, size, name, type, path, data. The size
// stands before the texts but counts only the data behind them.
EmbeddedAsset::EmbeddedAsset(CChunkReader& chunk) : id(chunk.GUID()) {
    const uint32_t size = chunk.U32();
    name = chunk.Text();
    type = chunk.Text();
    chunk.Text();  // the path that it was made from
    data = chunk.Take(size);
}

bool CStreamHandler::Read(RwStream* stream, CAssetList& list) {
    RwChunkHeaderInfo header;
    bool any = false;
    while (RwStreamReadChunkHeaderInfo(stream, &header)) {
        if (!header.type && !header.length) break;  // a buffer filled up with zeros
        const CStreamPart part(stream, header.length);
        // A type of 0 with a length is damage, and so is a chunk cut short: a length of 40 with 25
        // bytes left gives 25 bytes and stops here. ReadChunk works on the cut-out bytes, so how
        // much of them it uses doesn't move the stream.
        if (!header.type || part.GetBytes().size() != header.length || !ReadChunk(header.type, part.GetBytes(), list)) {
            RWS_WARNING("The stream \"" << list.GetText() << "\" is damaged; what follows is left out");
            break;
        }
        // Unknown chunks count as well; the result stays false only if not one chunk got through.
        any = true;
        if (s_loadingScreen) s_loadingScreen(s_loadingScreenData);
    }
    return any;
}

void CStreamHandler::SetLoadingScreenCallback(int (*callback)(void*), void* data) {
    s_loadingScreen = callback;
    s_loadingScreenData = data;
}

void CStreamHandler::SetSystemHook(void (*hook)(StreamChunk chunk)) { s_systemHook = hook; }

}  // namespace RWS
