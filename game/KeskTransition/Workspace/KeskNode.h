// A node of a graph, and its anchors: the points at which nodes are connected.
//
// An anchor connects within its node's diagram, an uplink to the anchors of the diagram above. Whatever a connection
// names exists. An index out of range gives null or -1.
#pragma once

#include "game/KeskTransition/Workspace/KeskPropertyGroup.h"

class KeskDiagram;
class KeskNode;

class KeskAnchor {
public:
    struct Connection {
        int16_t Node, Anchor;
    };

    const KeskNode* GetNode() const { return mNode; }
    const KeskNode* GetDownlink() const;  // a node of the diagram that the own node opens, or null

    int GetNumIncomingConnections() const { return mNumIncomingConnections; }
    int GetNumOutgoingConnections() const { return mNumOutgoingConnections; }
    int GetNumTotalConnections() const { return mNumIncomingConnections + mNumOutgoingConnections; }
    int GetIncomingConnectionNodeIndex(int i) const { return Incoming(i).Node; }
    int GetIncomingConnectionAnchorIndex(int i) const { return Incoming(i).Anchor; }
    int GetOutgoingConnectionNodeIndex(int i) const { return Outgoing(i).Node; }
    int GetOutgoingConnectionAnchorIndex(int i) const { return Outgoing(i).Anchor; }
    // The anchor at the far end; null for the uplinks of a diagram without parent.
    const KeskAnchor* GetIncomingConnection(int i) const { return FarEnd(Incoming(i)); }
    const KeskAnchor* GetOutgoingConnection(int i) const { return FarEnd(Outgoing(i)); }

private:
    friend class KeskBinaryRead;
    Connection Incoming(int i) const;
    Connection Outgoing(int i) const;
    const KeskAnchor* FarEnd(Connection connection) const;

    const KeskDiagram* mDiagram = nullptr;  // in which its connections count
    const KeskNode* mNode = nullptr;
    const char* mName = "";
    int mDownlinkIndex = -1;
    int16_t mNumIncomingConnections = 0, mNumOutgoingConnections = 0;
    const Connection* mConnections = nullptr;  // the incoming ones first
};

class KeskNode {
public:
    const char* GetName() const { return mName; }
    const char* GetType() const { return mType; }
    bool IsType(const char* type) const;
    const KeskDiagram* GetDiagram() const { return mDiagram; }
    int GetNodeIndex() const;
    int GetSubDiagramIndex() const { return mSubdiagram; }
    const KeskDiagram* GetSubDiagram() const;  // null when it opens none

    int GetNumAnchors() const { return mNumAnchors; }
    const KeskAnchor* GetAnchor(int index) const;
    const KeskAnchor* GetUplink(int index) const;
    // The node at the far end of a connection, or null when there is no such connection.
    const KeskNode* GetSuccessor(int connection = 0) const;  // out of anchor 0
    const KeskNode* GetPredecessor(int anchor = 0) const;    // the first into that anchor
    const KeskNode* GetUplinkSuccessor() const;              // the first out of uplink 0

    int GetNumPropertyGroups() const { return mNumPropertyGroups; }
    std::span<const KeskPropertyGroup> GetPropertyGroups() const {
        return {mPropertyGroups, static_cast<size_t>(mNumPropertyGroups)};
    }
    const KeskPropertyGroup* GetPropertyGroup(int index) const;
    const KeskPropertyGroup* GetPropertyGroup(const char* name) const;
    int GetPropertyGroupIndexByType(const char* type, int from = 0) const;

private:
    friend class KeskBinaryRead;
    const char *mName = "", *mType = "";
    const KeskDiagram* mDiagram = nullptr;
    const KeskAnchor *mAnchors = nullptr, *mUplinks = nullptr;
    const KeskPropertyGroup* mPropertyGroups = nullptr;
    int mNumAnchors = 0, mNumUplinks = 0, mNumPropertyGroups = 0;
    int16_t mSubdiagram = -1;
};
