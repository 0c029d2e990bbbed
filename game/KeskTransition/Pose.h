// Working poses: interpolators borrowed from the pool, and what the graphs do with them.
//
// Only frames travel from pose to pose. A clip's address stays with the pose that plays it, since what a machine keeps
// may outlive the clip. Poses of different key-frame schemes have frames of different size and don't mix.
#pragma once

#include <utility>

#include "platform/rw/anim/RpHAnim.h"

namespace StateTransition {

// Weights closer than this to 0 or 1, and state times below it, count as none.
inline constexpr float kBlendEpsilon = 1.0132789611816406e-6f;

void ReleasePose(RtAnimInterpolator*& pose);  // to the pool; null is ignored

class BorrowedPose {
public:
    BorrowedPose(RtAnimInterpolator* pose = nullptr) : m_pose(pose) {}
    BorrowedPose(BorrowedPose&& other) noexcept : m_pose(std::exchange(other.m_pose, nullptr)) {}
    BorrowedPose& operator=(BorrowedPose other) noexcept {
        std::swap(m_pose, other.m_pose);
        return *this;
    }
    ~BorrowedPose() { ReleasePose(m_pose); }
    operator RtAnimInterpolator*() const { return m_pose; }

private:
    RtAnimInterpolator* m_pose;
};

// With the skeleton's present pose, and room for frames of that size at least. The caller releases it.
RtAnimInterpolator* CreateInterpolatorFromHierarchy(const RpHAnimHierarchy* skeleton, int keyFrameSize = 0);
// The same for the nodes of a part that begins at a node of the whole pose.
RtAnimInterpolator* CreateInterpolatorForPart(RtAnimInterpolator* whole, int firstNode, const RpHAnimHierarchy* part);

void CopyPose(RtAnimInterpolator* out, const RtAnimInterpolator* in);
// Weight 1 gives `to`, and so do poses that don't mix. `out` may be `to`.
void BlendPoses(RtAnimInterpolator* out, RtAnimInterpolator* from, RtAnimInterpolator* to, float weight);
// Between a part and its place in the whole. False when they don't mix.
bool RtAnimInterpolatorCopyToSub(RtAnimInterpolator* sub, const RtAnimInterpolator* parent);
bool RtAnimInterpolatorCopyFromSub(RtAnimInterpolator* parent, const RtAnimInterpolator* sub);

RwV3d* GetTranslation(RtAnimInterpolator* pose, unsigned node);         // null when the pose has no such node
int FindFrameFromBoneID(const RpHAnimHierarchy* skeleton, int boneId);  // the last node with it, or -1

}  // namespace StateTransition
