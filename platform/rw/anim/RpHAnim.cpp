/*
 * Builds skeletons, ties their nodes to frames, and turns an interpolator's pose into one matrix
 * per node. A whole hierarchy is created, hung on a frame, attached so that its nodes find their
 * frames, then given an animation and time; matrices change only when they are updated. A
 * sub-hierarchy writes to a stretch of its parent's matrices with a pose of its own. The parent
 * must therefore outlive it and be updated first, since its update writes the whole array, that
 * stretch included.
 */
#include "platform/rw/anim/RpHAnim.h"

#include "platform/rw/core/RwFrame.h"

namespace {

// Bounds the matrices pushed and not yet popped, not the number of nodes from root to leaf.
constexpr size_t kDeepestBranch = 32;

// Which matrix is above the next node, for a walk through the nodes in order.
template <class Parent>
class Branches {
public:
    explicit Branches(Parent root) : m_parent(root) {}
    Parent Above() const { return m_parent; }
    // False when the flags leave the tree.
    bool Pass(RwInt32 nodeFlags, Parent node) {
        // The push must come before the node takes its place as parent, and the pop after. Take a
        // root with flags 0, a first child with push and pop, and a last child with pop: the child
        // saves the root, becomes the parent, and the pop brings the root back for its sibling.
        // Above() gives -1, 0 and 0 in turn when it starts at -1.
        if (nodeFlags & rpHANIMPUSHPARENTMATRIX) {
            if (m_depth == kDeepestBranch) {
                return false;
            }
            m_stack[m_depth++] = m_parent;
        }
        m_parent = node;
        if (nodeFlags & rpHANIMPOPPARENTMATRIX) {
            if (m_depth == 0) {
                return false;
            }
            m_parent = m_stack[--m_depth];
        }
        return true;
    }

private:
    Parent m_parent;
    Parent m_stack[kDeepestBranch] = {};
    size_t m_depth = 0;
};

bool IsTree(RwInt32 numNodes, const RwInt32* nodeFlags) {
    Branches<RwInt32> branches(-1);
    // The last node is left out: nothing follows it, and its pop finds the stack empty in a
    // well-formed tree.
    for (RwInt32 node = 0; node + 1 < numNodes; ++node) {
        if (!branches.Pass(nodeFlags[node], node)) {
            return false;
        }
    }
    return numNodes > 0;
}

// Goes depth first, beginning with the root itself; when several frames have the id, the first one
// met wins.
RwFrame* FindFrame(RwFrame* root, RwInt32 id) {
    if (RpHAnimFrameGetID(root) == id) {
        return root;
    }
    for (RwFrame* child = RwFrameGetFirstChild(root); child; child = RwFrameGetNextSibling(child)) {
        if (RwFrame* found = FindFrame(child, id)) {
            return found;
        }
    }
    return nullptr;
}

// Nodes without a frame lie on the one above them.
void TakePoseOfFrames(RpHAnimHierarchy& hierarchy) {
    RtAnimInterpolator* pose = hierarchy.currentAnim;
    // A pose that an animation drives is left alone, as is a hierarchy without an interpolator or
    // one that can't take the standard scheme.
    if (!pose || pose->currentAnim || !RtAnimInterpolatorSetKeyFrameCallBacks(pose, kRpHAnimStandardScheme)) {
        return;
    }
    for (RwInt32 i = 0; i < hierarchy.numNodes; ++i) {
        RpHAnimInterpFrame& node = *new (RtAnimInterpolatorGetFrame(pose, i)) RpHAnimInterpFrame{};
        if (RwFrame* frame = hierarchy.nodeInfo[i].frame) {
            RwMatrix turn;
            // A quaternion holds only a rotation, so scale is removed first. The translation comes
            // from the frame's own matrix.
            RwMatrixOrthoNormalize(&turn, RwFrameGetMatrix(frame));
            RtQuatConvertFromMatrix(&node.q, &turn);
            node.t = RwFrameGetMatrix(frame)->pos;
        }
    }
}

}  // namespace

RpHAnimHierarchy* RpHAnimHierarchyCreate(RwInt32 numNodes, const RwInt32* nodeFlags, const RwInt32* nodeIDs,
                                         RwInt32 flags, RwInt32 maxInterpKeyFrameSize) {
    // Tested before anything is allocated, so a refusal leaves nothing to free.
    if (!IsTree(numNodes, nodeFlags)) {
        return nullptr;
    }
    RpHAnimHierarchy* hierarchy = new RpHAnimHierarchy;
    hierarchy->flags = flags;
    hierarchy->numNodes = numNodes;
    hierarchy->ownMatrices.resize(numNodes);
    hierarchy->ownNodes.resize(numNodes);
    for (RwInt32 i = 0; i < numNodes; ++i) {
        hierarchy->ownNodes[i] = {nodeIDs[i], i, nodeFlags[i], nullptr};
    }
    // These point into the vectors, and sub-hierarchies point there too, so the vectors must not
    // change size from here on.
    hierarchy->matrixArray = hierarchy->ownMatrices.data();
    hierarchy->nodeInfo = hierarchy->ownNodes.data();
    // `currentAnim` can be exchanged by a caller; `ownInterpolator` remembers which one to
    // destroy.
    hierarchy->currentAnim = hierarchy->ownInterpolator = RtAnimInterpolatorCreate(numNodes, maxInterpKeyFrameSize);
    // No node has a frame yet, so this fills in the default pose, and the matrices can be computed
    // before any animation is set.
    TakePoseOfFrames(*hierarchy);
    return hierarchy;
}

// How many nodes lie in the branch that starts with a node.
static RwInt32 CountBranch(const RpHAnimHierarchy& hierarchy, RwInt32 startNode) {
    RwInt32 node = startNode;
    // A node that pops has nothing below it and is a branch of one.
    if (!(hierarchy.nodeInfo[node].flags & rpHANIMPOPPARENTMATRIX)) {
        // Depth starts at 1 for the pop that ends the branch. The first node's own push isn't
        // counted, as its pop comes with a later sibling. If the children have push and pop, then
        // pop, the depth goes 1, 1, 0, and the branch has 3 nodes.
        for (RwInt32 depth = 1; depth > 0 && node + 1 < hierarchy.numNodes;) {
            const RwInt32 flags = hierarchy.nodeInfo[++node].flags;
            depth += flags & rpHANIMPUSHPARENTMATRIX ? 1 : 0;
            depth -= flags & rpHANIMPOPPARENTMATRIX ? 1 : 0;
        }
    }
    return node - startNode + 1;
}

RpHAnimHierarchy* RpHAnimHierarchyCreateSubHierarchy(RpHAnimHierarchy* parent, RwInt32 startNode, RwInt32 flags,
                                                     RwInt32 maxInterpKeyFrameSize) {
    if (startNode < 0 || startNode >= parent->numNodes) {
        return nullptr;
    }
    Branches<RwInt32> branches(-1);
    // Walks the nodes before the branch just to learn which one is above it; -1 remains when the
    // branch starts at the root.
    for (RwInt32 node = 0; node < startNode; ++node) {
        branches.Pass(parent->nodeInfo[node].flags, node);
    }
    RpHAnimHierarchy* hierarchy = new RpHAnimHierarchy;
    hierarchy->flags = flags | rpHANIMHIERARCHYSUBHIERARCHY;
    hierarchy->numNodes = CountBranch(*parent, startNode);
    // Borrowed, not copied: the nodes' ids, flags and frames are shared with the parent as well.
    hierarchy->matrixArray = parent->matrixArray + startNode;
    hierarchy->nodeInfo = parent->nodeInfo + startNode;
    // Taken once, so the parent should be attached before; otherwise this is null.
    hierarchy->parentFrame = hierarchy->nodeInfo->frame;
    hierarchy->parentHierarchy = parent;
    hierarchy->rootParentOffset = branches.Above();
    // The parent's size can only be taken while it has an interpolator. With 0 none is made, and
    // `currentAnim` stays null until the caller sets it.
    const RwInt32 size = maxInterpKeyFrameSize < 0 ? parent->currentAnim->maxInterpKeyFrameSize : maxInterpKeyFrameSize;
    if (size > 0) {
        RtAnimInterpolator* interpolator = RtAnimInterpolatorCreate(hierarchy->numNodes, size);
        interpolator->isSubInterpolator = true;
        interpolator->offsetInParent = startNode;
        interpolator->parentAnimation = parent->currentAnim;
        hierarchy->currentAnim = hierarchy->ownInterpolator = interpolator;
        TakePoseOfFrames(*hierarchy);
    }
    return hierarchy;
}

void RpHAnimHierarchyDestroy(RpHAnimHierarchy* hierarchy) {
    if (!hierarchy) {
        return;
    }
    // A sub-hierarchy doesn't hang on its `parentFrame`, so it must not clear that frame's link,
    // which may belong to another hierarchy.
    if (hierarchy->parentFrame && !hierarchy->parentHierarchy) {
        RpHAnimFrameSetHierarchy(hierarchy->parentFrame, nullptr);
    }
    for (RpHAnimHierarchy** watcher : hierarchy->watchers) {
        *watcher = nullptr;
    }
    // An interpolator that the caller put into `currentAnim` is not destroyed here.
    RtAnimInterpolatorDestroy(hierarchy->ownInterpolator);
    delete hierarchy;
}

void RpHAnimHierarchyAttach(RpHAnimHierarchy* hierarchy) {
    for (RwInt32 i = 0; hierarchy->parentFrame && i < hierarchy->numNodes; ++i) {
        RpHAnimNodeInfo& node = hierarchy->nodeInfo[i];
        // -1 has to be excluded: frames without an id report -1 too, and the search would return
        // the first of them.
        node.frame = node.nodeID != -1 ? FindFrame(hierarchy->parentFrame, node.nodeID) : nullptr;
    }
    TakePoseOfFrames(*hierarchy);
}

RwInt32 RpHAnimHierarchyGetFlags(const RpHAnimHierarchy* hierarchy) { return hierarchy->flags; }
void RpHAnimHierarchySetFlags(RpHAnimHierarchy* hierarchy, RwInt32 flags) { hierarchy->flags = flags; }
RwMatrix* RpHAnimHierarchyGetMatrixArray(RpHAnimHierarchy* hierarchy) { return hierarchy->matrixArray; }

RwInt32 RpHAnimIDGetIndex(const RpHAnimHierarchy* hierarchy, RwInt32 id) {
    for (RwInt32 i = 0; i < hierarchy->numNodes; ++i) {
        if (hierarchy->nodeInfo[i].nodeID == id) {
            return i;
        }
    }
    return -1;
}

bool RpHAnimHierarchySetCurrentAnim(RpHAnimHierarchy* hierarchy, RtAnimAnimation* animation) {
    return RtAnimInterpolatorSetCurrentAnim(hierarchy->currentAnim, animation);
}
bool RpHAnimHierarchySetCurrentAnimTime(RpHAnimHierarchy* hierarchy, RwReal time) {
    return RtAnimInterpolatorSetCurrentTime(hierarchy->currentAnim, time);
}
bool RpHAnimHierarchyAddAnimTime(RpHAnimHierarchy* hierarchy, RwReal seconds) {
    return RtAnimInterpolatorAddAnimTime(hierarchy->currentAnim, seconds);
}

// What the first node's matrix is relative to.
static RwMatrix RootOf(const RpHAnimHierarchy& hierarchy) {
    if (hierarchy.rootParentOffset >= 0) {
        // Reads what the parent's last update left there, so an outdated parent gives an outdated
        // branch.
        return hierarchy.parentHierarchy->matrixArray[hierarchy.rootParentOffset];
    }
    // The flags of the whole hierarchy decide, not those of the part, so that both write matrices
    // of the same space into the shared array.
    const RpHAnimHierarchy& whole = hierarchy.parentHierarchy ? *hierarchy.parentHierarchy : hierarchy;
    RwMatrix root;
    RwMatrixSetIdentity(&root);
    const bool isLocal = whole.flags & rpHANIMHIERARCHYLOCALSPACEMATRICES;
    return isLocal || !whole.parentFrame ? root : *RwFrameGetLTM(whole.parentFrame);
}

void RpHAnimHierarchyUpdateMatrices(RpHAnimHierarchy* hierarchy) {
    const bool movesFrames = hierarchy->flags & (rpHANIMHIERARCHYUPDATEMODELLINGMATRICES | rpHANIMHIERARCHYUPDATELTMS);
    const RwMatrix root = RootOf(*hierarchy);
    // Keeps a pointer to `root`, which therefore has to be a local that lives as long as the walk.
    Branches<const RwMatrix*> branches(&root);
    for (RwInt32 i = 0; i < hierarchy->numNodes; ++i) {
        const RpHAnimNodeInfo& node = hierarchy->nodeInfo[i];
        RwMatrix local;
        RtAnimKeyFrameApply(hierarchy->currentAnim, &local, i);
        // The order of the nodes ensures that the matrix above has already been computed in this
        // pass.
        RwMatrixMultiply(&hierarchy->matrixArray[i], &local, branches.Above());
        // The result can be ignored: the flags were checked at creation, and only the last node
        // may fail, with none after it.
        branches.Pass(node.flags, &hierarchy->matrixArray[i]);
        if (movesFrames && node.frame) {
            *RwFrameGetMatrix(node.frame) = local;
            RwFrameUpdateObjects(node.frame);
        }
    }
    // Done once, after all frames have their new matrices.
    if (hierarchy->flags & rpHANIMHIERARCHYUPDATELTMS && hierarchy->parentFrame) {
        RwFrameSyncHierarchy(hierarchy->parentFrame);
    }
}
