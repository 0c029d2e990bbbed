/*
 * Defines the ids of the messages around a frame and lists them in one table with their names and
 * the type of their payload. Registering and unregistering both go through that table, so a new id
 * needs its definition here and a row there to be covered by either.
 */
#include "game/System/mainloop/FrameMsgs.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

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
// A null type marks a message without payload, as MainLoop::Poll sends the first two; the others
// name the record that their handlers get as a pointer.
static constexpr NamedMsg kFrameMsgs[] = {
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

void RegisterFrameMsgs() { RegisterMsgs(kFrameMsgs); }

void UnRegisterFrameMsgs() { UnRegisterMsgs(kFrameMsgs); }

}  // namespace MainLoop
}  // namespace RWS
