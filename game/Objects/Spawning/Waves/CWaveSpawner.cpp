#include "game/Objects/Spawning/Waves/CWaveSpawner.h"

#include <algorithm>

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Spawning/SpawnUtils.h"
#include "game/Objects/Spawning/Waves/SpawnerMsgs.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Spawning {

const RWS::ClassId CWaveSpawner::kClassId = RWS::CClassFactory::Registrar<CWaveSpawner>("CWaveSpawner");

const RWS::AttributeTable<CWaveSpawner> CWaveSpawner::kAttributes = {
    {RWS::iMsgRunningTick, &CWaveSpawner::Tick},
    {0, &CWaveSpawner::mActivateMsg, &CWaveSpawner::Activate},
    {1, &CWaveSpawner::mDeactivateMsg, &CWaveSpawner::Deactivate},
    {2, &CWaveSpawner::mStartActive},
    {3, &CWaveSpawner::mOnSpawnMsg},
    {4, &CWaveSpawner::mOnDeathMsg},
    {5, &CWaveSpawner::mPriorityGroup},
    {6, 25, RWS::Elements<&CWaveSpawner::mSpawnerControllerMsg, 6, CWaveSpawner>},
    {SpawnEntity, "Spawning::SpawnEntity", &CWaveSpawner::TakeOrder},
    {DestroySpawnedEntity, "Spawning::DestroySpawnedEntity", &CWaveSpawner::DestroyEntities},
    {GetSpawnEntityPriorityGroup, "Spawning::GetSpawnEntityPriorityGroup", &CWaveSpawner::TellPriorityGroup},
    {SpawnerEntitySpawned, "Spawning::SpawnerEntitySpawned"},
    {SpawnerEntityDead, "Spawning::SpawnerEntityDead"},
    {ZoneMsg::ZoneActivate, &CWaveSpawner::RegisterWithSpawnerControllers, 0xFFFF},  // before any trigger
};

CWaveSpawner::CWaveSpawner(const RWS::CAttributePacket& packet) : CBaseSpawner(packet) {
    ReplaceLinkedMsg(mActivateMsg, "mActivateMsg");
    ReplaceLinkedMsg(mDeactivateMsg, "mDeactivateMsg");
}

void CWaveSpawner::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    SetActive(mStartActive);
}

void CWaveSpawner::RegisterWithSpawnerControllers() {
    for (const RWS::CEventId& controller : mSpawnerControllerMsg) Characters::SendMsgAbout(controller, this);
    mHasRegisteredWithSpawnerControllers = true;
}

void CWaveSpawner::TellPriorityGroup(RWS::CMsg& msg) {
    if (msg.pData) *static_cast<int*>(msg.pData) = mPriorityGroup;
}

void CWaveSpawner::TakeOrder(RWS::CMsg& msg) {
    const auto* params = static_cast<const CSpawnerControllerParams*>(msg.pData);
    if (!mIsActive || !params) return;
    CWaveSpawnerEntity& order = mEntities.emplace_back();
    order.mpControllerEventHandler = params->mpControllerEventHandler;
    order.mpClassName = params->mpClassName ? params->mpClassName : "";
    order.mSFXTypeHandleSpawn = params->mSFXTypeHandleSpawn;
}

void CWaveSpawner::DestroyEntities(RWS::CMsg& msg) {
    for (const CWaveSpawnerEntity& order : mEntities) {
        if (order.mpControllerEventHandler != static_cast<const RWS::CEventHandler*>(msg.pData)) continue;
        RWS::SendMsgToEventHandler(Characters::DestroySelf, order.mwpEntityEventHandler.GetNativePointer());
    }
}

void CWaveSpawner::Tick() {
    if (!mHasRegisteredWithSpawnerControllers) return RegisterWithSpawnerControllers();
    UpdateEntityDeath();
    if (!mIsActive) return;
    for (CWaveSpawnerEntity& order : mEntities) {
        if (mWaitingForSpawn) break;
        if (order.mHasSpawned) continue;
        DoSpawn(&order);
        Announce(mOnSpawnMsg);
    }
}

void CWaveSpawner::UpdateEntityDeath() {
    const auto gone = std::ranges::find_if(
        mEntities, [](const CWaveSpawnerEntity& order) { return order.mHasSpawned && !order.mwpEntityEventHandler; });
    if (gone == mEntities.end()) return;
    Report(SpawnerEntityDead, *gone);
    mEntities.erase(gone);
    Announce(mOnDeathMsg);
}

void CWaveSpawner::DoSpawn(CWaveSpawnerEntity* order) {
    if (!CheckClassName(order->mpClassName.c_str())) return;
    RWS_ASSERT(GetZone(), "No Zone");
    order->mSpawnQueued = mWaitingForSpawn = true;
    QueueSpawn(order->mpClassName.c_str(), mAttr, S_CreationCallback, this, 0, nullptr);
}

// Of a class with several entities the first one counts.
void CWaveSpawner::S_CreationCallback(RWS::CAttributeHandler* entity, void* spawner) {
    auto& self = *static_cast<CWaveSpawner*>(spawner);
    RWS::CEventHandler* handler = DisablePersistency(entity);
    const auto order = std::ranges::find_if(
        self.mEntities, [](const CWaveSpawnerEntity& order) { return order.mSpawnQueued && !order.mHasSpawned; });
    if (!handler || order == self.mEntities.end()) return;
    self.Report(SpawnerEntitySpawned, *order);
    if (order->mSFXTypeHandleSpawn) {
        order->mEffectWrapper.Setup(order->mSFXTypeHandleSpawn, nullptr);
        order->mEffectWrapper.SetPosition(self.GetNVecPos());
        order->mEffectWrapper.Start(self.GetZone(), false, false, nullptr, &self);
    }
    order->mwpEntityEventHandler = handler;
    order->mHasSpawned = true;
    self.mWaitingForSpawn = false;
}

void CWaveSpawner::Report(const RWS::CEventId& report, const CWaveSpawnerEntity& order) {
    RWS::SendMsgToEventHandler(report, static_cast<RWS::CEventHandler*>(this),
                               order.mpControllerEventHandler.GetNativePointer());
}

void CWaveSpawner::Announce(const RWS::CEventId& msg) const {
    DesignerDebug::Output(DesignerDebug::Pink, "WaveSpawner[%s]: Sends %s", GetDebugName(), msg.GetName());
    RWS::SendMsg(msg);
}

}  // namespace Spawning
