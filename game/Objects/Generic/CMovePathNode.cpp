#include "game/Objects/Generic/CMovePathNode.h"

#include <cmath>
#include <utility>

#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/toolkits/math/MatrixInterpolator.h"

const RWS::ClassId CMovePathNode::kClassId = RWS::CClassFactory::Registrar<CMovePathNode>("CMovePathNode");

const RWS::AttributeTable<CMovePathNode> CMovePathNode::kAttributes = {
    {0, RWS::Into<&CMovePathNode::mNodeName>},
    {1, RWS::Into<&CMovePathNode::mNextNodeName>},
    {2, &CMovePathNode::mOnNodeReachedMsg},
};

CMovePathNode* CMovePathNode::FindNode(uint32_t id, const char* name) {
    if (!name) return nullptr;
    for (CMovePathNode* node : m_objectPathNodes) {
        if (node->GetNodeID() == id && UTILS::StringsEqual(node->GetName(), name)) return node;
    }
    return nullptr;
}

CMovePathNode* CMovePathNode::GetNextNode() {
    if (!mNextNode) mNextNode = FindNode(mNextNodeName.id, mNextNodeName.text);
    return mNextNode.GetNativePointer();
}

float CMovePathNode::GetDistanceToNext() {
    if (mDistToNext == 0 && mNextNode) mDistToNext = (mNextNode->GetNVecPos() - GetNVecPos()).Length();
    return mDistToNext;
}

float CMovePathNode::FindPathNodes(float distance, CMovePathNode*& from, CMovePathNode*& to) {
    from = nullptr;
    to = this;
    float rest = distance;
    // After as many steps as there are nodes the walk is in a ring. It measures one round, and skips all whole ones.
    const CMovePathNode* inRing = nullptr;
    double round = 0;
    for (size_t steps = 0; to && distance > 0; ++steps) {
        if (steps == m_objectPathNodes.size()) {
            inRing = to;
            round = 0;
        } else if (to == inRing) {
            if (!(round > 0)) return FindPathNodes(0, from, to);
            const auto part = static_cast<float>(std::fmod(distance, round));
            distance = part > 0 ? part : static_cast<float>(round);
            inRing = nullptr;
        }
        rest = distance;
        from = std::exchange(to, to->GetNextNode());
        round += from->GetDistanceToNext();
        distance -= from->GetDistanceToNext();
    }
    return rest;
}

bool CMovePathNode::GetPositionOnPath(float distance, RwMatrix& place) {
    CMovePathNode *from, *to;
    const float rest = FindPathNodes(distance, from, to);
    CMovePathNode& passed = from ? *from : *this;
    if (from && to) {
        RWS::Utils::InterpolateMatrices(&place, from->GetMatrix(), to->GetMatrix(), rest / from->GetDistanceToNext());
    } else {
        passed.GetMatrix(&place);
    }
    passed.Reached();
    return !to;
}

void CMovePathNode::Reached() {
    if (!std::exchange(mReached, true)) Characters::SendMsgAbout(mOnNodeReachedMsg, this);
    if (CMovePathNode* next = GetNextNode()) next->ClearProgress();
}
