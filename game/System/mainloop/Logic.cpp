/*
 * Runs the logic half of a frame: it settles the mode, measures the step, fills the shared record
 * and then sends the tick messages, once for each tick. The order within Poll matters, because the
 * mode decides record.Running and which messages go out, and the step decides how many ticks
 * follow. Running, Paused and Frozen merely store a request that the next Poll picks up. What
 * lasts from one frame to the next sits in s_state.
 */
#include <cmath>
#include <utility>

#include "game/Controllers/CWiiControlManager.h"
#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/FrontEnd/GameMessage/GameMessage.h"
#include "game/Objects/IGC/cIGCStream.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Time.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/Particles/ParticleX.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/LoopState.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/mainloop/TimeModifier.h"
#include "game/System/toolkits/cdebugtools/CDebugTools.h"
#include "game/System/toolkits/debugtools/DebugSwitches.h"
#include "game/System/toolkits/debugtools/DebugTools.h"
#include "game/UI/UICore/MessageBox.h"
#include "platform/host/host.h"

namespace RWS::MainLoop {

namespace {

constexpr float kFixedStep = 1 / 30.0f;
constexpr float kLongestStep = 1, kStepAfterStall = 1 / 60.0f;
constexpr float kMultiTickStep = 0.05f;

struct State {
    bool fixedRate = true;
    Logic::ePollMode requested = Logic::ePM_Running, mode = Logic::ePM_Running;
    bool waitsForStream = false;  // this frame is a paused one, whatever the mode
    // A default-made State reads the clock, so Reset also starts the measuring afresh.
    int64_t lastPoll = host::now();
    TimeModifier time;
};
State s_state;

void EnterRequestedMode() {
    // The exchange hands back the old mode, so an unchanged request ends here, and the flags and
    // messages below follow a change alone. Entering the paused mode sends no message.
    if (std::exchange(s_state.mode, s_state.requested) == s_state.requested) return;
    if (auto* remotes = InputDevices::CWiiControlManager::GetInst()) {
        if (s_state.mode == Logic::ePM_Running) {
            remotes->ClrRumblePauseFlags(InputDevices::CWiiControlManager::rpLogic);
        } else {
            remotes->SetRumblePauseFlags(InputDevices::CWiiControlManager::rpLogic);
        }
    }
    if (s_state.mode == Logic::ePM_Running) SendMsg(iMsgSetRunningMode, GetUpdateData());
    if (s_state.mode == Logic::ePM_Frozen) SendMsg(iMsgSetFrozenMode, GetUpdateData());
}

void WaitForCutsceneStream() {
    // The mode itself stays as it is, so the game goes on by itself in the first frame that finds
    // the stream in order.
    s_state.waitsForStream = !IGC::cIGCStream::StreamOk() && s_state.mode != Logic::ePM_Paused;
    if (s_state.waitsForStream) DBG_SECTION(DCS_SYSTEM, "Kicking system back to pause mode,  stream system holding");
}

float MeasureStep() {
    // The clock is stored at the fixed rate too; otherwise the first step after unlocking would
    // reach back to the last measured poll.
    const int64_t last = std::exchange(s_state.lastPoll, host::now());
    if (s_state.fixedRate) return kFixedStep;
    const float step = static_cast<float>(s_state.lastPoll - last) / 1e9f;
    return step > kLongestStep ? kStepAfterStall : step;
}

float ApplyDebugTools(float step) {
    using Tools = Generic::CDebugTools;
    constexpr float kForcedStep = 1 / 60.0f;
    if constexpr (kDebug) step = Tools::smForcedDTime ? kForcedStep : step * Tools::smTimeModifier;
    // Checked again because the debug factor may have moved the step: 0.5 s times 3 gives 1.5 s,
    // which becomes 1/60 s. A NaN fails both comparisons and ends there too.
    return step >= 0 && step <= kLongestStep ? step : kStepAfterStall;
}

int CountTicks(float step) {
    // A step of 0.12 s gives 2.4, so three ticks; a step of 0 would give none, hence the minimum
    // of one.
    return Logic::g_multiTick ? std::max(1, static_cast<int>(std::ceil(step / kMultiTickStep))) : 1;
}

void FillRecord(sUpdateData& record) {
    const float passed = MeasureStep(), step = ApplyDebugTools(passed);
    // Advanced by the step before the modifier is applied, and before Get below, so this frame
    // already uses the eased value.
    s_state.time.Advance(step);
    const int ticks = CountTicks(step);
    record.MultiTickCountI = ticks;
    record.MultiTickCountF = static_cast<float>(ticks);
    record.GlobalTimeMod = s_state.time.Get();
    // The record holds times for one tick, not for the frame: 0.12 s in three ticks is 0.04 s
    // each.
    record.UnmolestedFrameTick = passed / record.MultiTickCountF;
    record.ActualFrameTick = step / record.MultiTickCountF;
    record.FrameTick = record.ActualFrameTick * record.GlobalTimeMod * IGC::cIGCStream::GetSyncModifier();
    record.Running = Logic::IsRunning();
}

void SendTimed(const CEventId& id, sUpdateData& record, const char* name) {
    const uint32_t begin = kDebug ? Time::GetTime() : 0;
    SendMsg(id, &record);
    if constexpr (kDebug) {
        if (!DebugSwitches::GetSwitch(DebugSwitches::m_enable_metrics_printf)) return;
        DebugTools::_Printf("RWS::Logic::Poll msg_Msg%s %d\n", name, Time::GetTime() - begin);
    }
}

void RunningTick(sUpdateData& record) {
    SendTimed(iMsgRunningPreTick, record, "PreTick");
    // Spawners and particles are served in the first tick alone, so the tick's time is multiplied
    // back to that of the whole frame.
    if (record.MultiTickFirst) Spawning::CBaseSpawner::QueuePoll(record.UnmolestedFrameTick * record.MultiTickCountF);
    MessageBox::Update(record.ActualFrameTick);
    if (record.MultiTickFirst) ParticleX_Update(record.FrameTick * record.MultiTickCountF);
    SendTimed(iMsgRunningTick, record, "Tick");
    // Physics moves between the two messages: Tick handlers act before the bodies are stepped,
    // PostTick handlers see the result.
    Physics::CBulletPhysics::GetInstance()->Update(record.FrameTick);
    SendTimed(iMsgRunningPostTick, record, "PostTick");
}

void PausedTick(sUpdateData& record) {
    SendMsg(iMsgPausedTick, &record);
    SendMsg(iMsgPausedPostTick, &record);
}

}  // namespace

bool IsFPSLocked() { return s_state.fixedRate; }
void LockFPS(bool locked) { s_state.fixedRate = locked; }

namespace Logic {

void Reset() { s_state = {}; }

void Running() {
    // While a game message is active the request is dropped, not kept for later; the caller has to
    // ask again.
    if (!HUD::GameMessage::IsGameMessageActive()) s_state.requested = ePM_Running;
}
void Paused() { s_state.requested = ePM_Paused; }
void Frozen() { s_state.requested = ePM_Frozen; }
bool IsRunning() { return GetCurrentPollMode() == ePM_Running; }
int GetCurrentPollMode() { return s_state.waitsForStream ? ePM_Paused : s_state.mode; }

int GetFPS() {
    const float step = GetUpdateData()->ActualFrameTick;
    return s_state.fixedRate || step <= 0 ? 30 : std::max(1, static_cast<int>(std::lround(1 / step)));
}

void SetTargetTimeModifier(float target, float seconds) { s_state.time.SetTarget(target, seconds); }
void ResetTimeModifier() { s_state.time = {}; }

void Poll() {
    // Delivered before the mode is settled, so a mode that one of these handlers asks for counts
    // in this very poll.
    FlushQueuedMsgs();
    EnterRequestedMode();
    WaitForCutsceneStream();
    sUpdateData& record = *GetUpdateData();
    FillRecord(record);
    record.Player = Characters::GetPlayerPointer();
    for (int tick = 0; tick < record.MultiTickCountI; ++tick) {
        record.MultiTickFirst = tick == 0;
        record.MultiTickLast = tick == record.MultiTickCountI - 1;
        // A frozen poll sends neither running nor paused ticks; message boxes still move on, so
        // they can be answered.
        IsRunning() ? RunningTick(record) : MessageBox::Update(record.ActualFrameTick);
        if (GetCurrentPollMode() == ePM_Paused) PausedTick(record);
        FlushQueuedMsgs();
        // Deletions wait until the tick's messages, queued ones included, have gone out.
        AssetTracker::PurgeDeleteList();
        PurgeDeletedHandlers();
        record.Player = Characters::GetPlayerPointer();  // the one before may be gone
    }
}

}  // namespace Logic
}  // namespace RWS::MainLoop
