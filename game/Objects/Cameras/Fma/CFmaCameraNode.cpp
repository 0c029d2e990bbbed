/*
 * Links camera nodes by messages instead of pointers: Find sends a node's id as a question, and
 * the node that listens to it writes its own address into the message.
 */
#include "game/Objects/Cameras/Fma/CFmaCameraNode.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Camera {

const RWS::ClassId CFmaCameraNode::kClassId = RWS::CClassFactory::Registrar<CFmaCameraNode>("CFmaCameraNode");

const RWS::AttributeTable<CFmaCameraNode> CFmaCameraNode::kAttributes = {
    {0, &CFmaCameraNode::m_msgNodeId, &CFmaCameraNode::Answer, kMsgFormat},
    {1, &CFmaCameraNode::m_msgSetNode},
    {2, &CFmaCameraNode::m_msgNextNode, kMsgFormat},
    {3, &CFmaCameraNode::m_wait},
    {4, &CFmaCameraNode::m_speed},
    {5, &CFmaCameraNode::m_fov},
};

CFmaCameraNode* CFmaCameraNode::Find(const RWS::CEventId& nodeId) {
    RWS::CMsg question(nodeId);
    // Level data may name a message whose answer is something else.
    if (RWS::MsgHasFormat(question, kMsgFormat)) RWS::SendMsg(question);
    // The format check is what makes this cast valid, as only a message declared to carry a node
    // is sent. Otherwise pData is still null.
    return static_cast<CFmaCameraNode*>(question.pData);
}

}  // namespace Camera
