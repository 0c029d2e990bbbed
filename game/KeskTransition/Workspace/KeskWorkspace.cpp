#include "game/KeskTransition/Workspace/KeskWorkspace.h"

#include <map>

#include "game/KeskTransition/Workspace/KeskBinaryRead.h"
#include "game/System/Core/Debug.h"
#include "game/misc/TextUtils.h"

static std::map<cKeskUID, KeskWorkspace*> sWorkspaceCache;

KeskWorkspace* KeskWorkspace::CreateWorkspace(const void* data, const RWS::RWSGUID* id, const char* name,
                                              unsigned size) {
    cKeskUID uid{id ? *id : RWS::RWSGUID(), size};
    if (name) RWS::Utils::SafeStringCopy(uid.m_filename, name, sizeof uid.m_filename);
    if (const auto cached = sWorkspaceCache.find(uid); cached != sWorkspaceCache.end()) {
        cached->second->AddReference();
        return cached->second;
    }
    auto* workspace = new KeskWorkspace;
    if (workspace->LoadWorkspaceWithRWHeader({static_cast<const uint8_t*>(data), size}, uid)) {
        return sWorkspaceCache[uid] = workspace;
    }
    RWS_WARNING("The graph \"" << uid.m_filename << "\" is damaged");
    delete workspace;
    return nullptr;
}

void KeskWorkspace::ReleaseWorkspace(const KeskWorkspace* workspace) {
    if (!workspace || --workspace->mRefCount > 0) return;
    sWorkspaceCache.erase(workspace->mUid);
    delete workspace;
}

bool KeskWorkspace::LoadWorkspaceWithRWHeader(std::span<const uint8_t> data, const cKeskUID& uid) {
    constexpr size_t kHeaderSize = 20;
    return data.size() >= kHeaderSize && LoadWorkspaceWithoutRWHeader(data.subspan(kHeaderSize), uid);
}

bool KeskWorkspace::LoadWorkspaceWithoutRWHeader(std::span<const uint8_t> data, const cKeskUID& uid) {
    mUid = uid;
    return KeskBinaryRead(data, *this).Read();
}

const KeskDiagram* KeskWorkspace::GetDiagram(int index) const {
    const bool exists = index >= 0 && index < GetNumDiagrams();
    RWS_ASSERT(exists, "kesk diagram not in workspace");
    return exists ? &mDiagrams[index] : nullptr;
}
