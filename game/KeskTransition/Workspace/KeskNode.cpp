/*
 * Leads from node to node: from an anchor over a connection to the anchor at its far end, and on
 * to that anchor's node. Connections hold indices, which FarEnd looks up in the diagram that the
 * reader gave the anchor. The successor and predecessor methods are shortcuts for this walk and
 * give null where nothing is connected.
 */
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

// FarEnd takes the negative node as no connection.
static constexpr KeskAnchor::Connection kNoConnection = {-1, -1};

KeskAnchor::Connection KeskAnchor::Incoming(int i) const {
    const bool exists = i >= 0 && i < mNumIncomingConnections;
    RWS_ASSERT(exists, "out of bounds error");
    return exists ? mConnections[i] : kNoConnection;
}

KeskAnchor::Connection KeskAnchor::Outgoing(int i) const {
    const bool exists = i >= 0 && i < mNumOutgoingConnections;
    RWS_ASSERT(exists, "out of bounds error");
    // Outgoing connections lie behind the incoming ones: with 2 incoming, the first outgoing is
    // mConnections[2].
    return exists ? mConnections[mNumIncomingConnections + i] : kNoConnection;
}

const KeskAnchor* KeskAnchor::FarEnd(Connection connection) const {
    if (!mDiagram || connection.Node < 0) return nullptr;
    // The node needs no null test, because the reader has checked that both node and anchor exist.
    return mDiagram->GetNode(connection.Node)->GetAnchor(connection.Anchor);
}

const KeskNode* KeskAnchor::GetDownlink() const {
    // An index of 0 or more implies a subdiagram; the reader rejects a downlink without one.
    return mDownlinkIndex < 0 ? nullptr : mNode->GetSubDiagram()->GetNode(mDownlinkIndex);
}

bool KeskNode::IsType(const char* type) const { return UTILS::StringsEqual(mType, type); }

int KeskNode::GetNodeIndex() const { return mDiagram->GetNodesIndex(this); }

const KeskDiagram* KeskNode::GetSubDiagram() const {
    return mSubdiagram < 0 ? nullptr : mDiagram->GetWorkspace()->GetDiagram(mSubdiagram);
}

// No assertion here: an index out of range is an ordinary question, and the shortcuts below need
// the null for nodes without anchors.
const KeskAnchor* KeskNode::GetAnchor(int index) const {
    return index >= 0 && index < mNumAnchors ? &mAnchors[index] : nullptr;
}

const KeskAnchor* KeskNode::GetUplink(int index) const {
    return index >= 0 && index < mNumUplinks ? &mUplinks[index] : nullptr;
}

static const KeskNode* NodeBehind(const KeskAnchor* anchor, int connection) {
    // One past the last connection gives null, so successors can be counted up from 0 until none
    // is left.
    if (!anchor || connection >= anchor->GetNumOutgoingConnections()) return nullptr;
    const KeskAnchor* far = anchor->GetOutgoingConnection(connection);
    return far ? far->GetNode() : nullptr;
}

const KeskNode* KeskNode::GetSuccessor(int connection) const { return NodeBehind(GetAnchor(0), connection); }

// Leads out of the diagram, to a node of the one above.
const KeskNode* KeskNode::GetUplinkSuccessor() const { return NodeBehind(GetUplink(0), 0); }

const KeskNode* KeskNode::GetPredecessor(int anchor) const {
    const KeskAnchor* own = GetAnchor(anchor);
    // Further incoming connections are ignored; the first one decides.
    return own && own->GetNumIncomingConnections() > 0 ? own->GetIncomingConnection(0)->GetNode() : nullptr;
}

const KeskPropertyGroup* KeskNode::GetPropertyGroup(int index) const {
    RWS_ASSERT(index < mNumPropertyGroups, "requested property group outside range of node");
    RWS_ASSERT(index >= 0, "out of bounds error accessing KeskAnchorArray");
    return index >= 0 && index < mNumPropertyGroups ? &mPropertyGroups[index] : nullptr;
}

// Of several groups with the same name, the first is found.
const KeskPropertyGroup* KeskNode::GetPropertyGroup(const char* name) const {
    for (const KeskPropertyGroup& group : GetPropertyGroups()) {
        if (UTILS::StringsEqual(group.GetName(), name)) return &group;
    }
    return nullptr;
}

int KeskNode::GetPropertyGroupIndexByType(const char* type, int from) const {
    for (int index = from < 0 ? 0 : from; index < mNumPropertyGroups; ++index) {
        if (mPropertyGroups[index].IsType(type)) return index;
    }
    return -1;
}
