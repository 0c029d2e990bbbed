/*
 * Turns messages into debug drawing and tick times. The pre-tick message calls Reset and takes the
 * first time, the post-tick message takes the second, and the start-render message polls with the
 * frame's camera. Poll prints the engine's metrics and then draws. The mode messages only set a
 * requested switch, which is handed on once the frame has been polled.
 */
#include "game/System/toolkits/debugtools/DisplayDebugTools.h"

#include "game/QuorveFrameWork/Time.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/debugtools/DebugSwitches.h"
#include "game/System/toolkits/debugtools/DebugTools.h"
#include "platform/rw/core/RwMetrics.h"
#include "platform/rw/draw/RwCamera.h"

namespace RWS::DebugTools {

using namespace DebugSwitches;

DisplayDebugTools::DisplayDebugTools() {
    constexpr uint16_t kFirst = 0xFFFF, kLast = 0;
    RWS_ASSERT(!pDisplayDebugToolsInstance, "Can only create 1 instance of DisplayDebugTools at a time");
    pDisplayDebugToolsInstance = this;
    DebugTools::Open();
    Reset();
    LinkMsg(iMsgRunningPreTick, nullptr, kFirst);
    LinkMsg(iMsgRunningPostTick, nullptr, kLast);
    SetStartRenderEvent("iMsgRenderPrepared");
    LinkMsg(iMsgSetRunningMode);
    LinkMsg(iMsgSetFrozenMode);
}

DisplayDebugTools::~DisplayDebugTools() {
    // Lets another instance be constructed: the constructor asserts that this pointer is null.
    pDisplayDebugToolsInstance = nullptr;
    Close();
}

void DisplayDebugTools::SetStartRenderEvent(const char* name) {
    // Must come first, while m_StartRender still names the old message; after the replacement
    // there is no id left to unlink it by.
    UnLinkMsg(m_StartRender);
    ReplaceRegisteredMsg(m_StartRender, name, "sUpdateData*");
    LinkMsg(m_StartRender, nullptr, m_link_priority);
}

void DisplayDebugTools::SetRenderPriority(uint16_t priority) {
    m_link_priority = priority;
    // Unlinking first avoids a second link beside the old one. The stored priority is used again
    // by a later SetStartRenderEvent.
    UnLinkMsg(m_StartRender);
    LinkMsg(m_StartRender, nullptr, priority);
}

void DisplayDebugTools::HandleEvents(CMsg& msg) {
    if (msg == iMsgSetFrozenMode || msg == iMsgSetRunningMode) {
        SetSwitch(m_req_enabled, msg == iMsgSetRunningMode);
    } else if (msg == iMsgRunningPreTick) {
        Reset();
        PreTick_Time = Time::GetTime();
    } else if (msg == iMsgRunningPostTick) {
        PostTick_Time = Time::GetTime();
    } else if (msg == m_StartRender) {
        // The data may have named a message that doesn't carry the frame's record.
        if (RwCamera* camera = MainLoop::GetUpdateData()->Camera) Poll(camera, false);
        // Follows Poll, so a change of mode doesn't reach m_enabled until this frame has been
        // drawn.
        SetSwitch(DebugSwitches::m_enabled, GetSwitch(m_req_enabled));
    }
}

void DisplayDebugTools::Poll(RwCamera* camera, bool beginUpdate) {
    PrintfMetrics(RwEngineGetMetrics());
    // The metrics above are printed even without a camera. A begin that fails returns here, so
    // RwCameraEndUpdate only follows one that worked.
    if (!camera || (beginUpdate && !RwCameraBeginUpdate(camera))) return;
    Draw(camera);
    if (beginUpdate) RwCameraEndUpdate(camera);
}

void DisplayDebugTools::Draw(RwCamera* camera) const {
    // Named so that the scopes last until the function ends and span the draws below; a temporary
    // would be gone before the first of them.
    const RwRenderStateScope states[] = {
        {rwRENDERSTATECULLMODE, m_rwRENDERSTATECULLMODE},
        {rwRENDERSTATESRCBLEND, m_rwRENDERSTATESRCBLEND},
        {rwRENDERSTATEDESTBLEND, m_rwRENDERSTATEDESTBLEND},
        {rwRENDERSTATEVERTEXALPHAENABLE, m_rwRENDERSTATEVERTEXALPHAENABLE},
        {rwRENDERSTATEZWRITEENABLE, m_rwRENDERSTATEZWRITEENABLE},
        {rwRENDERSTATEZTESTENABLE, m_rwRENDERSTATEZTESTENABLE},
        {rwRENDERSTATEFOGENABLE, false},
    };
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    ShowAllSectors(camera);
    ShowAllLights(camera);
    DrawEllipses();
    DrawPolys();
    DumpPrintf();
}

}  // namespace RWS::DebugTools
