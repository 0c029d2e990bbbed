// One pass of the main loop is one frame: a logic poll (one tick, rarely more), a render poll, deferred deletions.
//
// Everything that lives in the game hears these messages. All but the first two carry the frame's sUpdateData*.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/Messages/CEventId.h"

struct RwCamera;
namespace Characters {
class CCharacterBehaviour;
}

namespace RWS {

extern CEventId iMsgFrameStart, iMsgFrameEnd;  // once a frame, whatever the logic does; no payload
extern CEventId iMsgRunningPreTick, iMsgRunningTick, iMsgRunningPostTick;
extern CEventId iMsgPausedTick, iMsgPausedPostTick;
extern CEventId iMsgDoRender;        // the camera director answers it and sends the next two
extern CEventId iMsgRenderScene;     // before its camera update
extern CEventId iMsgRenderPrepared;  // inside it
extern CEventId iMsgPreShow;
extern CEventId iMsgSetRunningMode, iMsgSetFrozenMode;
extern CEventId iMsgSystemStandby;

namespace MainLoop {

// Times are seconds.
struct sUpdateData {
    float UnmolestedFrameTick = 0;  // what has passed
    float ActualFrameTick = 0;      // the step before the time modifier
    float FrameTick = 0;            // the step times the modifier: what the game uses
    RwCamera* Camera = nullptr;     // null: nothing is rendered
    int Running = 0;
    int isRendering = 0;  // inside the camera update
    uint32_t FrameNumber = 0;
    Characters::CCharacterBehaviour* Player = nullptr;  // of pad 0
    int MultiTickFirst = 1, MultiTickLast = 1, MultiTickCountI = 1;
    float MultiTickCountF = 1;
    float GlobalTimeMod = 1;
};

void Open();  // every service and manager, in order; no further ones when the program is to end meanwhile
void Close();
void Poll();                   // one frame
sUpdateData* GetUpdateData();  // the one record; null before Open

bool IsFPSLocked();  // steps of 1/30 s, the default
void LockFPS(bool locked);

namespace Logic {

enum ePollMode { ePM_Running, ePM_Paused, ePM_Frozen };

// Requests take effect at the next poll.
void Running();
void Paused();
void Frozen();
bool IsRunning();
int GetCurrentPollMode();
int GetFPS();  // ticks a second

inline bool g_multiTick = false;  // for developers: one tick for each started 0.05 s of a frame

void SetTargetTimeModifier(float target, float seconds);
void ResetTimeModifier();
void Poll();

}  // namespace Logic

namespace Render {

void Poll();
void SetNoFlip();  // leaves the next show out
void SetRenderControl(bool render);
bool GetRenderControl();
uint32_t GetFrameCount();
void DefaultState();

}  // namespace Render

namespace System {

enum eState { Fmv, PauseScreen, ZoneActive, UserInterface };
void SetSystemState(eState state, bool on);

}  // namespace System
}  // namespace MainLoop
}  // namespace RWS
