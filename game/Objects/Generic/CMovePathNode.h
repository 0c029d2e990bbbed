// A place with a name, and the name of the next one: together they are a path, which may lead back into itself.
//
// Nodes find each other when the path is first walked, so they may be made in any order. Each tells once when whoever
// asks for places on the path comes by, and again on the next round.
#pragma once

#include <vector>

#include "game/Objects/Generic/HashedName.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

class CMovePathNode : public RWS::Entity<CMovePathNode, CBaseBehaviour> {
public:
    CMovePathNode() { m_objectPathNodes.push_back(this); }
    ~CMovePathNode() override { std::erase(m_objectPathNodes, this); }

    static CMovePathNode* FindNode(uint32_t id, const char* name);  // the oldest, or null
    const char* GetName() const { return mNodeName.text; }
    uint32_t GetNodeID() const { return mNodeName.id; }
    CMovePathNode* GetNextNode();
    float GetDistanceToNext();  // 0 until GetNextNode has found it; measured once

    // Between which nodes a distance from this one ends, and how far behind `from`. Before the path `from` is null,
    // beyond it `to`.
    float FindPathNodes(float distance, CMovePathNode*& from, CMovePathNode*& to);
    // True only beyond the last node, whose place it then is.
    bool GetPositionOnPath(float distance, RwMatrixTag& place);
    void Reached();
    void ClearProgress() { mReached = false; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CMovePathNode> kAttributes;
    static inline std::vector<CMovePathNode*> m_objectPathNodes;  // the oldest first

    HashedName mNodeName{"No Name"}, mNextNodeName;
    RWS::WeakPtr<CMovePathNode> mNextNode;
    float mDistToNext = 0;
    RWS::CEventId mOnNodeReachedMsg;  // carries the node
    bool mReached = false;
};
