// Keeps the interpolators that characters take and give back in every tick, so that play allocates none.
//
// The pool owns them all. One that is handed out is like a new one, of the standard scheme and without animation,
// parent or loop callback; only its frames hold what their last user left there. Main thread only.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Containers/Singleton.h"

struct RpHAnimHierarchy;
struct RtAnimInterpolator;

class cAnimInterpolatorPool : public Singleton<cAnimInterpolatorPool> {
public:
    cAnimInterpolatorPool() = default;
    cAnimInterpolatorPool(const cAnimInterpolatorPool&) = delete;
    cAnimInterpolatorPool& operator=(const cAnimInterpolatorPool&) = delete;
    ~cAnimInterpolatorPool();

    // All three give null, with a report, when they fail. `keyframeSize` is the largest frame that it can take; of a
    // part, -1 stands for the parent's.
    void Acquire(RtAnimInterpolator*& interp, int numNodes, int keyframeSize);
    void AcquireSub(RtAnimInterpolator*& interp, RtAnimInterpolator* parent, int startNode, int numNodes,
                    int keyframeSize);
    // The branch from a node on. The caller releases its `currentAnim` and destroys it before the parent.
    void CreateSubHierarchy(RpHAnimHierarchy*& hierarchy, RpHAnimHierarchy* parent, int startNode, int flags,
                            int keyframeSize);

    void Release(RtAnimInterpolator*& interp);  // sets it to null, unless it wasn't handed out
    void DestroyFree();
    void Clear();  // the same for when all should be back: it reports if some aren't
    void DumpStats() const;
    size_t GetNumActive() const { return m_activeList.size(); }

private:
    std::vector<RtAnimInterpolator*> m_activeList, m_freeList;  // the oldest first
};
