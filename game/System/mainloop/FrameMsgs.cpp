#include "game/System/mainloop/FrameMsgs.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/mainloop/MainLoop.h"

namespace RWS {

CEventId iMsgFrameStart, iMsgFrameEnd;
CEventId iMsgRunningPreTick, iMsgRunningTick, iMsgRunningPostTick;
CEventId iMsgPausedTick, iMsgPausedPostTick;
CEventId iMsgDoRender, iMsgRenderScene, iMsgRenderPrepared, iMsgPreShow;
CEventId iMsgSetRunningMode, iMsgSetFrozenMode;
CEventId iMsgSystemStandby;

namespace MainLoop {

static constexpr char kRecord[] = "sUpdateData*";
static constexpr struct {
    CEventId& id;
    const char *name, *format;
} kFrameMsgs[] = {
    {iMsgFrameStart, "iMsgFrameStart", nullptr},
    {iMsgFrameEnd, "iMsgFrameEnd", nullptr},
    {iMsgRunningPreTick, "iMsgRunningPreTick", kRecord},
    {iMsgRunningTick, "iMsgRunningTick", kRecord},
    {iMsgRunningPostTick, "iMsgRunningPostTick", kRecord},
    {iMsgPausedTick, "iMsgPausedTick", kRecord},
    {iMsgPausedPostTick, "iMsgPausedPostTick", kRecord},
    {iMsgDoRender, "iMsgDoRender", kRecord},
    {iMsgRenderScene, "iMsgRenderScene", kRecord},
    {iMsgRenderPrepared, "iMsgRenderPrepared", kRecord},
    {iMsgPreShow, "iMsgPreShow", kRecord},
    {iMsgSetRunningMode, "iMsgSetRunningMode", kRecord},
    {iMsgSetFrozenMode, "iMsgSetFrozenMode", kRecord},
    {iMsgSystemStandby, "iMsgSystemStandby", kRecord},
};

void RegisterFrameMsgs() {
    for (const auto& msg : kFrameMsgs) CEventHandler::RegisterMsg(msg.id, msg.name, msg.format);
}

void UnRegisterFrameMsgs() {
    for (const auto& msg : kFrameMsgs) CEventHandler::UnRegisterMsg(msg.id);
}

}  // namespace MainLoop
}  // namespace RWS
