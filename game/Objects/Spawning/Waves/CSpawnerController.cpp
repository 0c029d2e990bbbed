#include "game/Objects/Spawning/Waves/CSpawnerController.h"

#include <algorithm>

#include "game/AI/Rand.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Effects/Instances/AttachedEffect.h"
#include "game/Objects/Spawning/SpawnUtils.h"
#include "game/Objects/Spawning/Waves/CSpawnerControllerMonitor.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/TextUtils.h"

namespace Spawning {

const RWS::ClassId CSpawnerController::kClassId =
    RWS::CClassFactory::Registrar<CSpawnerController>("CSpawnerController");

const RWS::AttributeTable<CSpawnerController> CSpawnerController::kAttributes = {
    {RWS::iMsgRunningTick, &CSpawnerController::Tick},
    {0, &CSpawnerController::mRegisterSpawnerMsg, &CSpawnerController::Register, Characters::kHandlerFormat},
    {1, &CSpawnerController::mTriggerSpawnMsg, &CSpawnerController::Trigger},
    {2, &CSpawnerController::mOnSpawnMsg},
    {3, &CSpawnerController::mOnDeathMsg},
    {4, &CSpawnerController::mAllSpawnedMsg},
    {5, &CSpawnerController::mAllDeadMsg},
    {6, &CSpawnerController::mStartActive},
    {7, &CSpawnerController::mActivateMsg, &CSpawnerController::Activate},
    {8, &CSpawnerController::mDeactivateMsg, &CSpawnerController::Deactivate},
    {9, &CSpawnerController::mResetSpawnTimerOnDeath},
    {10, RWS::TextOrNull<&CSpawnerController::mSpawnParams, &CSpawnerControllerParams::mpClassName>},
    {11, &CSpawnerController::mSpawnMinDelay},
    {12, &CSpawnerController::mSpawnMaxDelay},
    {13, &CSpawnerController::mTriggerDestroyAll, &CSpawnerController::DestroyAll},
    {14, &CSpawnerController::mMaxSpawnCount},
    {15, RWS::TextOrNull<&CSpawnerController::m_spawnEffectName>},
    {SpawnerEntitySpawned, "Spawning::SpawnerEntitySpawned", &CSpawnerController::OnSpawned},
    {SpawnerEntityDead, "Spawning::SpawnerEntityDead", &CSpawnerController::OnDead},
    {SpawnEntity, "Spawning::SpawnEntity"},
    {GetSpawnEntityPriorityGroup, "Spawning::GetSpawnEntityPriorityGroup"},
    {DestroySpawnedEntity, "Spawning::DestroySpawnedEntity"},
};

CSpawnerController::CSpawnerController() {
    LinkCacheMsgs(*this);
    if constexpr (kDeveloper) gSpawnerControllerMonitor.RegisterSpawner(this);
}

CSpawnerController::~CSpawnerController() {
    if constexpr (kDeveloper) gSpawnerControllerMonitor.UnregisterSpawner(this);
}

void CSpawnerController::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    mSpawnParams.mSFXTypeHandleSpawn =
        Effects::FindAttachedEffect(packet, m_spawnEffectName, Effects::NameMatch::kAnyCase);
}

void CSpawnerController::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    SetActive(mStartActive);
}

void CSpawnerController::HandleEvents(RWS::CMsg& msg) {
    if (!RWS::AnswerMsg(*this, msg, kAttributes)) CacheWithZone(msg, mSpawnParams.mpClassName);
}

// One that comes during a cycle sits it out.
void CSpawnerController::Register(RWS::CMsg& msg) {
    RWS::CEventHandler* spawner = Characters::GetHandlerInMsg(msg);
    if (!spawner) return;
    State state{spawner};
    state.mHasRequestedSpawn = state.mHasSpawned = state.mDead = !mAllDead;
    RWS::SendMsgToEventHandler(GetSpawnEntityPriorityGroup, &state.mPriorityGroup, spawner);
    mSpawnerStates.push_back(state);
}

void CSpawnerController::Trigger() {
    if (mIsActive && mAllDead) mAllSpawned = mAllDead = false;
}

void CSpawnerController::DestroyAll() {
    if (!mAllDead) mSpawnCount = mMaxSpawnCount;          // the next cycle begins with none
    for (size_t i = 0; i < mSpawnerStates.size(); ++i) {  // a death may lead to a registration
        RWS::SendMsgToEventHandler(DestroySpawnedEntity, static_cast<RWS::CEventHandler*>(this),
                                   mSpawnerStates[i].mpSpawnerEventHandler.GetNativePointer());
    }
}

// The first state of the reporting spawner that has come as far as `reached`, and not yet to `awaited`.
static CControlledSpawnerState* FindWaiting(std::vector<CControlledSpawnerState>& states, const RWS::CMsg& report,
                                            bool CControlledSpawnerState::*reached,
                                            bool CControlledSpawnerState::*awaited) {
    const auto* spawner = static_cast<const RWS::CEventHandler*>(report.pData);
    for (CControlledSpawnerState& state : states) {
        if (spawner && state.mpSpawnerEventHandler == spawner && state.*reached && !(state.*awaited)) return &state;
    }
    return nullptr;
}

void CSpawnerController::OnSpawned(RWS::CMsg& msg) {
    State* state = FindWaiting(mSpawnerStates, msg, &State::mHasRequestedSpawn, &State::mHasSpawned);
    if (!state) return;
    state->mHasSpawned = true;
    RWS::SendMsg(mOnSpawnMsg);
}

void CSpawnerController::OnDead(RWS::CMsg& msg) {
    State* state = FindWaiting(mSpawnerStates, msg, &State::mHasSpawned, &State::mDead);
    if (!state) return;
    if (mSpawnCount < mMaxSpawnCount) {
        state->mHasRequestedSpawn = state->mHasSpawned = false;
        if (mResetSpawnTimerOnDeath) mSpawnTimer = 0;
    } else {
        state->mDead = true;
    }
    RWS::SendMsg(mOnDeathMsg);
}

void CSpawnerController::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (!mIsActive) return;
    mSpawnTimer += frame.FrameTick;
    if (!mAllSpawned && !OrderPaced()) OrderNextGroup();
    if (!mAllSpawned && HaveAll(&State::mHasSpawned)) {
        mAllSpawned = true;
        RWS::SendMsg(mAllSpawnedMsg);
    }
    if (mAllDead || !HaveAll(&State::mDead)) return;
    mAllDead = true;
    for (State& state : mSpawnerStates) state.mHasRequestedSpawn = state.mHasSpawned = state.mDead = false;
    mSpawnCount = 0;
    RWS::SendMsg(mAllDeadMsg);
}

bool CSpawnerController::MayOrder() const {
    return mSpawnTimer >= mSpawnDelay && (mMaxSpawnCount == 0 || mSpawnCount < mMaxSpawnCount);
}

bool CSpawnerController::OrderPaced() {
    bool ordered = false;
    for (State& state : mSpawnerStates) {
        if (state.mHasRequestedSpawn || state.mPriorityGroup != 0 || !MayOrder()) continue;
        TriggerSpawn(state);
        BeginDelay();
        ordered = true;
    }
    return ordered;
}

void CSpawnerController::OrderNextGroup() {
    int group = 0;
    for (const State& state : mSpawnerStates) {
        if (state.mHasRequestedSpawn || state.mPriorityGroup <= 0) continue;
        if (group == 0 || state.mPriorityGroup < group) group = state.mPriorityGroup;
    }
    if (group == 0 || !MayOrder()) return;
    for (State& state : mSpawnerStates) {
        if (!state.mHasRequestedSpawn && state.mPriorityGroup == group && MayOrder()) TriggerSpawn(state);
    }
    BeginDelay();
}

void CSpawnerController::TriggerSpawn(State& state) {
    state.mHasRequestedSpawn = true;
    ++mSpawnCount;
    RWS::SendMsgToEventHandler(SpawnEntity, &mSpawnParams, state.mpSpawnerEventHandler.GetNativePointer());
}

void CSpawnerController::BeginDelay() {
    mSpawnDelay = AI::frand(mSpawnMinDelay, mSpawnMaxDelay);
    mSpawnTimer = 0;
}

bool CSpawnerController::HaveAll(bool State::*flag) const {
    const bool limited = mMaxSpawnCount > 0;
    if (limited && mSpawnCount < mMaxSpawnCount) return false;
    return std::ranges::all_of(
        mSpawnerStates, [&](const State& state) { return state.*flag || (limited && !state.mHasRequestedSpawn); });
}

void CSpawnerController::GetControllerInfo(unsigned& registered, unsigned& active, unsigned& dead, unsigned& count,
                                           unsigned& max) const {
    registered = static_cast<unsigned>(mSpawnerStates.size());
    dead = static_cast<unsigned>(std::ranges::count(mSpawnerStates, true, &State::mDead));
    active = static_cast<unsigned>(std::ranges::count(mSpawnerStates, true, &State::mHasSpawned)) - dead;
    count = mSpawnCount;
    max = mMaxSpawnCount;
}

}  // namespace Spawning
