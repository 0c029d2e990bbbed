// A graph as the editor saved it: diagrams of typed nodes, with their connections and properties.
//
// The state machines of characters and of the AI are built from it. Nothing in it changes after loading, all indices
// in it are sound, and it has at least one diagram. One copy of each resource is shared and counted: whoever may
// outlive the resource takes a reference. Main thread only.
#pragma once

#include <vector>

#include "game/KeskTransition/Workspace/KeskDiagram.h"
#include "game/QuorveFrameWork/RWSGUID.h"

struct cKeskUID {
    RWS::RWSGUID m_rwsGuid;
    unsigned m_fileSize = 0;
    char m_filename[32] = {};

    auto operator<=>(const cKeskUID&) const = default;
};

class KeskWorkspace {
public:
    // From a whole resource; id and name may be null. Null, with a report, when it is damaged.
    static KeskWorkspace* CreateWorkspace(const void* data, const RWS::RWSGUID* id, const char* name, unsigned size);
    void AddReference() const { ++mRefCount; }
    static void ReleaseWorkspace(const KeskWorkspace* workspace);

    const cKeskUID& GetUID() const { return mUid; }
    int GetNumDiagrams() const { return static_cast<int>(mDiagrams.size()); }
    std::span<const KeskDiagram> GetDiagrams() const { return mDiagrams; }
    const KeskDiagram* GetDiagram(int index) const;
    const KeskDiagram* GetRootDiagram() const { return GetDiagram(0); }

private:
    friend class KeskBinaryRead;
    KeskWorkspace() = default;
    KeskWorkspace(const KeskWorkspace&) = delete;
    bool LoadWorkspaceWithRWHeader(std::span<const uint8_t> data, const cKeskUID& uid);
    bool LoadWorkspaceWithoutRWHeader(std::span<const uint8_t> data, const cKeskUID& uid);

    cKeskUID mUid;
    mutable unsigned long mRefCount = 1;
    // The whole tree, each kind of record in the order of the file.
    std::vector<KeskDiagram> mDiagrams;
    std::vector<KeskNode> mNodes;
    std::vector<KeskAnchor> mAnchors;
    std::vector<KeskAnchor::Connection> mConnections;
    std::vector<KeskPropertyGroup> mPropertyGroups;
    std::vector<KeskProperty> mProperties;
};
