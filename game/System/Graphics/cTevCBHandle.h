// A place among those who hook into the drawing of objects (platform/rw/draw/RwPipe.h).
//
// The higher priority comes first, the newer handle among equals; post hooks run the other way round, so that stages
// nest. Up to ten handles live at once, on the stack for a single draw or static for the whole run. Main thread only.
#pragma once

#include "platform/rw/draw/RwPipe.h"

namespace RenderState {

class cTevCBHandle {
public:
    explicit cTevCBHandle(float priority);
    ~cTevCBHandle();
    cTevCBHandle(const cTevCBHandle&) = delete;
    cTevCBHandle& operator=(const cTevCBHandle&) = delete;

    void SetCallBacks(RwBravelRvlTransformCB transform, RwBravelRvlTevCB preTev, RwBravelRvlTevCB postTev);

private:
    static constexpr int kMaxHandles = 10;

    static void RebuildCallBacks();
    static RwUInt32 Internal_XForm_CB(const RwMatrix* object, bool loadNormals, Mtx* modelView);
    static RwUInt32 Internal_PreTEV_CB(StTevSetupData* data);
    static RwUInt32 Internal_PostTEV_CB(StTevSetupData* data);

    // Static handles are made before main, in any order, so these need no initialisation.
    static cTevCBHandle* sHandleList[kMaxHandles];
    static int32_t sHandleCount;

    float m_Priority;
    RwBravelRvlTransformCB m_XformCB = nullptr;
    RwBravelRvlTevCB m_PreTevCB = nullptr;
    RwBravelRvlTevCB m_PostTevCB = nullptr;
};

}  // namespace RenderState
