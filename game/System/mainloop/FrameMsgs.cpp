#include "game/System/mainloop/MainLoop.h"

namespace RWS {

CEventId iMsgFrameStart, iMsgFrameEnd;
CEventId iMsgRunningPreTick, iMsgRunningTick, iMsgRunningPostTick;
CEventId iMsgPausedTick, iMsgPausedPostTick;
CEventId iMsgDoRender, iMsgRenderScene, iMsgRenderPrepared, iMsgPreShow;
CEventId iMsgSetRunningMode, iMsgSetFrozenMode;
CEventId iMsgSystemStandby;

}  // namespace RWS
