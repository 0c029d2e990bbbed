/*
 * Lets several handles share the renderer's single set of transform, pre and post callbacks.
 * Living handles stand in one static list, sorted by priority. Whenever hooks are set or a handle
 * dies, RebuildCallBacks picks for each kind either nothing, the lone hook or an Internal function
 * that walks the list.
 */
#include "game/System/Graphics/cTevCBHandle.h"

#include <algorithm>

#include "game/System/Core/Debug.h"
#include "libs/Quorve/Graphics/bravelplatform.h"

namespace RenderState {

cTevCBHandle* cTevCBHandle::sHandleList[kMaxHandles];
int32_t cTevCBHandle::sHandleCount = 0;

cTevCBHandle::cTevCBHandle(float priority) : m_Priority(priority) {
    // The assertion comes with the last place. Without any the handle stays out, and its hooks are never called.
    if (sHandleCount < kMaxHandles) {
        cTevCBHandle** end = sHandleList + sHandleCount++;
        // Stops at the first handle of equal or lower priority: a new 3 among 5, 3, 1 goes to
        // index 1, before the older 3. A rebuild isn't needed yet, as the new handle has no hooks.
        cTevCBHandle** place = std::find_if(sHandleList, end, [&](auto* h) { return h->m_Priority <= priority; });
        std::copy_backward(place, end, end + 1);
        *place = this;
    }
    RWS_ASSERT(sHandleCount < kMaxHandles, "Handle count maximum exceded");
}

cTevCBHandle::~cTevCBHandle() {
    cTevCBHandle** end = sHandleList + sHandleCount;
    cTevCBHandle** place = std::find(sHandleList, end, this);
    RWS_ASSERT(place != end, "Handle not in list.");
    if (place != end) {
        std::copy(place + 1, end, place);
        --sHandleCount;
        // Has to follow the removal, or the renderer could go on calling a hook of the dead
        // handle.
        RebuildCallBacks();
    }
}

void cTevCBHandle::SetCallBacks(RwBravelRvlTransformCB transform, RwBravelRvlTevCB preTev, RwBravelRvlTevCB postTev) {
    m_XformCB = transform;
    m_PreTevCB = preTev;
    m_PostTevCB = postTev;
    RebuildCallBacks();
}

// A lone hook is called directly, several through the function that knows their order.
void cTevCBHandle::RebuildCallBacks() {
    const auto choose = [](auto cTevCBHandle::*hook, auto all) {
        decltype(all) choice = nullptr;
        for (int32_t i = 0; i < sHandleCount; ++i) {
            if (const auto own = sHandleList[i]->*hook) {
                // The first hook found is taken itself; a second one turns the choice into `all`,
                // and further ones leave it there.
                choice = choice ? all : own;
            }
        }
        return choice;
    };
    RwBravelRVLSetRenderCallbacks(choose(&cTevCBHandle::m_XformCB, &Internal_XForm_CB),
                                  choose(&cTevCBHandle::m_PreTevCB, &Internal_PreTEV_CB),
                                  choose(&cTevCBHandle::m_PostTevCB, &Internal_PostTEV_CB));
}

RwUInt32 cTevCBHandle::Internal_XForm_CB(const RwMatrix* object, bool loadNormals, Mtx* modelView) {
    RwUInt32 result = 0;
    for (int32_t i = 0; i < sHandleCount; ++i) {
        if (sHandleList[i]->m_XformCB) {
            // Each hook gets the same arguments, and the result of the last one called, that of
            // the lowest priority, is what counts.
            result = sHandleList[i]->m_XformCB(object, loadNormals, modelView);
        }
    }
    return result;
}

RwUInt32 cTevCBHandle::Internal_PreTEV_CB(StTevSetupData* data) {
    RwUInt32 result = 0;
    for (int32_t i = 0; i < sHandleCount; ++i) {
        if (sHandleList[i]->m_PreTevCB) {
            result = sHandleList[i]->m_PreTevCB(data);
        }
    }
    return result;
}

RwUInt32 cTevCBHandle::Internal_PostTEV_CB(StTevSetupData* data) {
    for (int32_t i = sHandleCount; i-- > 0;) {
        if (sHandleList[i]->m_PostTevCB) {
            sHandleList[i]->m_PostTevCB(data);
        }
    }
    return 0;
}

}  // namespace RenderState
