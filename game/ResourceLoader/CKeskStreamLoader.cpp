/*
 * Reads a resource's bytes into a temporary buffer and has a KeskWorkspace built from them; the
 * resource that wraps the workspace releases it when destroyed.
 */
#include "game/ResourceLoader/CKeskStreamLoader.h"

#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "platform/rw/core/RwStream.h"

namespace ResourceLoader {

CKeskStreamLoader::CResource::~CResource() { KeskWorkspace::ReleaseWorkspace(static_cast<KeskWorkspace*>(m_data)); }

RWS::CResource* CKeskStreamLoader::Load(const RWS::ResourceSource& source) {
    std::vector<uint8_t> bytes(source.size);
    const RwUInt32 size = RwStreamRead(source.stream, bytes.data(), source.size);
    // The buffer is gone after the return, so the workspace must not point into it.
    KeskWorkspace* workspace = KeskWorkspace::CreateWorkspace(bytes.data(), &source.id, source.name, size);
    return workspace ? new CResource(workspace, source.size) : nullptr;
}

}  // namespace ResourceLoader
