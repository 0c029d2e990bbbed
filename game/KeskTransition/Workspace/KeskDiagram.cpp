/*
 * Finds the parents and nodes of one diagram. Parents are kept as indices, with a negative one for
 * none, and are tested just for their sign, because KeskBinaryRead has checked their range. Nodes
 * lie in one run that starts at mNodes.
 */
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

bool KeskDiagram::HasSchema(const char* name) const { return UTILS::StringsEqual(mSchemaName, name); }

const KeskDiagram* KeskDiagram::GetParentDiagram() const {
    return mParentDiagram < 0 ? nullptr : mWorkspace->GetDiagram(mParentDiagram);
}

const KeskNode* KeskDiagram::GetParentNode() const {
    // No test for a missing parent diagram: the reader rejects a parent node without one.
    return mParentNode < 0 ? nullptr : GetParentDiagram()->GetNode(mParentNode);
}

const KeskNode* KeskDiagram::GetNode(int index) const {
    const bool exists = index >= 0 && index < mNumNodes;
    RWS_ASSERT(exists, "kesk node index not in diagram");
    return exists ? &mNodes[index] : nullptr;
}

int KeskDiagram::GetNodesIndex(const KeskNode* node) const {
    const bool isOwn = node && node->GetDiagram() == this;
    RWS_ASSERT(isOwn, "node is not part of this diagram");
    return isOwn ? static_cast<int>(node - mNodes) : -1;
}

// To visit all nodes of a type, pass the last result plus 1 as `from`.
int KeskDiagram::GetNodeIndexByType(const char* type, int from) const {
    for (int index = from < 0 ? 0 : from; index < mNumNodes; ++index) {
        if (mNodes[index].IsType(type)) return index;
    }
    return -1;
}

const KeskNode* KeskDiagram::GetNodeByType(const char* type) const {
    const int index = GetNodeIndexByType(type);
    return index < 0 ? nullptr : &mNodes[index];
}
