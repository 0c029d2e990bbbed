// Skeletons: a tree of nodes (bones) that an animation moves, each with a matrix and, if one has its id, a frame.
//
// A hierarchy hangs on the frame above its first bone, and dies with it; a clone of the frames gets a hierarchy of its
// own. Nodes lie in the order of a walk through the tree: a node that has another one beside it pushes the matrix above
// it, the last one of a branch pops it.
#pragma once

#include <vector>

#include "platform/rw/anim/RtAnim.h"
#include "platform/rw/math/RtQuat.h"

struct RwFrame;

enum RpHAnimHierarchyFlag : RwInt32 {
    rpHANIMHIERARCHYSUBHIERARCHY = 0x01,
    rpHANIMHIERARCHYUPDATEMODELLINGMATRICES = 0x1000,  // the frames move with the nodes
    rpHANIMHIERARCHYUPDATELTMS = 0x2000,               // and their LTMs are computed at once, not when asked for
    rpHANIMHIERARCHYLOCALSPACEMATRICES = 0x4000,       // the matrices lead to the hierarchy's frame, not to the world
};
enum RpHAnimNodeFlag : RwInt32 { rpHANIMPOPPARENTMATRIX = 1, rpHANIMPUSHPARENTMATRIX = 2 };

struct RpHAnimNodeInfo {
    RwInt32 nodeID = 0, nodeIndex = 0;
    RwInt32 flags = 0;
    RwFrame* frame = nullptr;  // since RpHAnimHierarchyAttach
};

struct RpHAnimHierarchy {
    RwInt32 flags = 0;
    RwInt32 numNodes = 0;
    RwMatrix* matrixArray = nullptr;
    RpHAnimNodeInfo* nodeInfo = nullptr;
    RwFrame* parentFrame = nullptr;  // that it hangs on; of a sub-hierarchy: that of its first node
    RtAnimInterpolator* currentAnim = nullptr;
    // A sub-hierarchy borrows matrices and nodes from the one that it is a part of.
    RpHAnimHierarchy* parentHierarchy = nullptr;
    RwInt32 rootParentOffset = -1;  // of the node above the first one in the parent hierarchy

    std::vector<RwMatrix> ownMatrices;
    std::vector<RpHAnimNodeInfo> ownNodes;
    RtAnimInterpolator* ownInterpolator = nullptr;
    std::vector<RpHAnimHierarchy**> watchers;  // pointers to it that become null when it dies
};

inline constexpr RwInt32 kRpHAnimStandardScheme = 1;
inline constexpr RwInt32 kRpHAnimLargestInterpFrame = 48;  // with a scale

bool RpHAnimPluginAttach();

// Null when the nodes' flags don't make a tree, or one deeper than 32. The interpolator takes frames up to the size.
RpHAnimHierarchy* RpHAnimHierarchyCreate(RwInt32 numNodes, const RwInt32* nodeFlags, const RwInt32* nodeIDs,
                                         RwInt32 flags, RwInt32 maxInterpKeyFrameSize = kRpHAnimLargestInterpFrame);
// The part from a node on. Frame size -1: the parent's; 0: without an interpolator, the caller sets `currentAnim`.
RpHAnimHierarchy* RpHAnimHierarchyCreateSubHierarchy(RpHAnimHierarchy* parent, RwInt32 startNode, RwInt32 flags,
                                                     RwInt32 maxInterpKeyFrameSize = -1);
void RpHAnimHierarchyDestroy(RpHAnimHierarchy* hierarchy);
// The nodes find their frames by id. Without an animation the pose becomes that of the frames.
void RpHAnimHierarchyAttach(RpHAnimHierarchy* hierarchy);

RwInt32 RpHAnimHierarchyGetFlags(const RpHAnimHierarchy* hierarchy);
void RpHAnimHierarchySetFlags(RpHAnimHierarchy* hierarchy, RwInt32 flags);
RwMatrix* RpHAnimHierarchyGetMatrixArray(RpHAnimHierarchy* hierarchy);
RwInt32 RpHAnimIDGetIndex(const RpHAnimHierarchy* hierarchy, RwInt32 id);  // -1 when no node has it

bool RpHAnimHierarchySetCurrentAnim(RpHAnimHierarchy* hierarchy, RtAnimAnimation* animation);
bool RpHAnimHierarchySetCurrentAnimTime(RpHAnimHierarchy* hierarchy, RwReal time);
bool RpHAnimHierarchyAddAnimTime(RpHAnimHierarchy* hierarchy, RwReal seconds);
// Computes the matrices, and moves the frames, from the interpolator's pose.
void RpHAnimHierarchyUpdateMatrices(RpHAnimHierarchy* hierarchy);

RpHAnimHierarchy* RpHAnimFrameGetHierarchy(const RwFrame* frame);  // null when none hangs on it
// The one that it had remains, for the caller to destroy.
void RpHAnimFrameSetHierarchy(RwFrame* frame, RpHAnimHierarchy* hierarchy);
RwInt32 RpHAnimFrameGetID(const RwFrame* frame);  // -1: none
void RpHAnimFrameSetID(RwFrame* frame, RwInt32 id);

// The standard scheme: a rotation and a translation.
struct RpHAnimKeyFrame {
    RwUInt32 prevFrame;
    RwReal time;
    RtQuat q;
    RwV3d t;
};
struct RpHAnimInterpFrame {
    RwUInt32 keyFrame1, keyFrame2;  // room that all interpolated frames have in front
    RtQuat q;
    RwV3d t;
};
static_assert(sizeof(RpHAnimKeyFrame) == 36 && sizeof(RpHAnimInterpFrame) == 36);

extern const RtAnimInterpolatorInfo kRpHAnimScheme;

void RpHAnimKeyFrameApply(void* matrix, const void* interpFrame);
void RpHAnimKeyFrameBlend(void* out, void* in1, void* in2, RwReal alpha);
void RpHAnimKeyFrameInterpolate(void* out, void* key1, void* key2, RwReal time, void* customData);
void RpHAnimKeyFrameAdd(void* out, const void* in1, const void* in2);
void RpHAnimKeyFrameMulRecip(void* frame, const void* start);
