/*
 * Recycles animation interpolators by moving them between a list of those in use and a list of
 * free ones. Acquire takes a free one of exactly the right size or creates one, and Release moves
 * it back. AcquireSub builds on Acquire and ties the result to a range of a parent's nodes;
 * CreateSubHierarchy builds on AcquireSub to give a new sub-hierarchy its interpolator. What was
 * acquired has to be released before DestroyFree can destroy it.
 */
#include "game/System/Graphics/cAnimInterpolatorPool.h"

#include <algorithm>

#include "game/System/Core/DebugChannels.h"
#include "platform/rw/anim/RpHAnim.h"

static bool IsPartOf(const RtAnimInterpolator* parent, int startNode, int numNodes) {
    RWS_ASSERT(parent, "No parent anim");
    if (!parent) return false;
    const bool startsInside = startNode >= 0 && startNode < parent->numNodes;
    RWS_ASSERT(startsInside, "Invalid start node");
    if (!startsInside) return false;
    // Written as a subtraction so that a huge numNodes can't overflow a sum. With 20 nodes in the
    // parent and a start at 15, up to 5 fit.
    const bool endsInside = numNodes <= parent->numNodes - startNode;
    RWS_ASSERT(endsInside, "Read off end of nodes");
    return endsInside;
}

static void DumpList(const char* title, const std::vector<RtAnimInterpolator*>& list) {
    DBG_SECTION(DCS_ANIMATION, "=== cAnimInterpolatorPool %s LIST ===", title);
    for (const RtAnimInterpolator* interp : list) {
        DBG_SECTION(DCS_ANIMATION, "AnimInterp : %d %d", interp->numNodes, interp->maxInterpKeyFrameSize);
    }
}

cAnimInterpolatorPool::~cAnimInterpolatorPool() {
    // Those still handed out are destroyed as well, so no user may touch its interpolator after
    // the pool is gone.
    for (RtAnimInterpolator* interp : m_activeList) RtAnimInterpolatorDestroy(interp);
    for (RtAnimInterpolator* interp : m_freeList) RtAnimInterpolatorDestroy(interp);
}

void cAnimInterpolatorPool::Acquire(RtAnimInterpolator*& interp, int numNodes, int keyframeSize) {
    const auto found = std::ranges::find_if(m_freeList, [&](const RtAnimInterpolator* free) {
        return free->numNodes == numNodes && free->maxInterpKeyFrameSize == keyframeSize;
    });
    if (found != m_freeList.end()) {
        interp = *found;
        m_freeList.erase(found);
    } else {
        interp = RtAnimInterpolatorCreate(numNodes, keyframeSize);
        RWS_ASSERT(interp, "Failed to create interpolator");
        if (!interp) return;
    }
    *interp = {.numNodes = numNodes, .maxInterpKeyFrameSize = keyframeSize, .currentInterpKeyFrameSize = keyframeSize};
    // Must follow the assignment above, which resets every field that it doesn't name and would
    // wipe the callbacks.
    RtAnimInterpolatorSetKeyFrameCallBacks(interp, kRpHAnimStandardScheme);
    m_activeList.push_back(interp);
}

void cAnimInterpolatorPool::AcquireSub(RtAnimInterpolator*& interp, RtAnimInterpolator* parent, int startNode,
                                       int numNodes, int keyframeSize) {
    interp = nullptr;
    if (!IsPartOf(parent, startNode, numNodes)) return;
    // Acquire resets the whole header, so the link to the parent can be filled in only afterwards.
    Acquire(interp, numNodes, keyframeSize == -1 ? parent->maxInterpKeyFrameSize : keyframeSize);
    if (!interp) return;
    interp->isSubInterpolator = true;
    interp->offsetInParent = startNode;
    interp->parentAnimation = parent;
}

void cAnimInterpolatorPool::CreateSubHierarchy(RpHAnimHierarchy*& hierarchy, RpHAnimHierarchy* parent, int startNode,
                                               int flags, int keyframeSize) {
    hierarchy = nullptr;
    // Only the start can be checked yet. The size of the branch is known once the hierarchy
    // exists, and AcquireSub then checks the full range; if that fails, the hierarchy is destroyed
    // again.
    if (!IsPartOf(parent ? parent->currentAnim : nullptr, startNode, 1)) return;
    hierarchy = RpHAnimHierarchyCreateSubHierarchy(parent, startNode, flags, 0);
    if (!hierarchy) return;
    AcquireSub(hierarchy->currentAnim, parent->currentAnim, startNode, hierarchy->numNodes, keyframeSize);
    if (!hierarchy->currentAnim) RpHAnimHierarchyDestroy(std::exchange(hierarchy, nullptr));
}

void cAnimInterpolatorPool::Release(RtAnimInterpolator*& interp) {
    // Most come back within the call that took them.
    const auto found = std::find(m_activeList.rbegin(), m_activeList.rend(), interp);
    const bool isActive = found != m_activeList.rend();
    RWS_ASSERT(isActive || std::ranges::find(m_freeList, interp) == m_freeList.end(),
               "Interpolator found in the free list, something is out of step!");
    RWS_ASSERT(isActive, "Interpolator was not found in the active list, out of step!");
    if (!isActive) return;
    // The base of a reverse iterator lies one past its element, hence the step. For the element at
    // index 3, found.base() is at 4 and std::next(found).base() at 3.
    m_activeList.erase(std::next(found).base());
    m_freeList.push_back(std::exchange(interp, nullptr));
}

void cAnimInterpolatorPool::Clear() {
    RWS_ASSERT(m_activeList.empty(), "cAnimInterpolatorPool::Clear() called when activelist is not empty");
    DestroyFree();
}

void cAnimInterpolatorPool::DestroyFree() {
    for (RtAnimInterpolator* interp : m_freeList) RtAnimInterpolatorDestroy(interp);
    m_freeList.clear();
}

void cAnimInterpolatorPool::DumpStats() const {
    DumpList("ACTIVE", m_activeList);
    DumpList("FREE", m_freeList);
}
