#include "game/Objects/Spawning/Creatures/CSkelvarSpawner.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Spawning {

static constexpr uint32_t kFirstSeatCommand = 7;

const RWS::ClassId CSkelvarSpawner::kClassId = RWS::CClassFactory::Registrar<CSkelvarSpawner>("CSkelvarSpawner");

const RWS::AttributeTable<CSkelvarSpawner> CSkelvarSpawner::kAttributes = {
    {RWS::iMsgRunningTick, &CSkelvarSpawner::Tick},
    {0, &CSkelvarSpawner::mTriggerAnimMsg, &CSkelvarSpawner::Trigger},
    {1, &CSkelvarSpawner::mDropTriggeredMsg},
    {2, RWS::TextOrNull<&CSkelvarSpawner::mpLeftSideKeskVar>},
    {3, RWS::TextOrNull<&CSkelvarSpawner::mpRightSideKeskVar>},
    {4, RWS::TextOrNull<&CSkelvarSpawner::mpDropKeskVar>},
    {5, &CSkelvarSpawner::mOrigDropTime},
    {6, &CSkelvarSpawner::mDropDelay},
    {kFirstSeatCommand, kFirstSeatCommand + kNumSeats - 1, &CSkelvarSpawner::ReadClassName},
};

CSkelvarSpawner::~CSkelvarSpawner() {
    for (const CSkelvarSpawnDesc& seat : mSkelvarSpawnDescs) CBaseSpawner::QueueFlushData(&seat);
}

void CSkelvarSpawner::ReadClassName(const RWS::CAttributeCommand& command) {
    mSkelvarSpawnDescs[command.GetCommandId() - kFirstSeatCommand].mpClassName = command.GetAs_String();
}

void CSkelvarSpawner::PostCreate(const RWS::CAttributePacket* packet) {
    EnableForcedUpdates(true);
    SetAnim(0);
    SetSAnimationStyle(SIMPLE_ANIMATION_STYLE_STOP);
    CInteractiveObject::PostCreate(packet);
    SetIsVisible(false);
}

void CSkelvarSpawner::Trigger() {
    SAnimationStart();
    SetIsVisible(true);
    mAnimPlayTime = 0;
    mAnimPlaying = true;
    mDropTime = mOrigDropTime;
}

void CSkelvarSpawner::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (!mAnimPlaying) return;
    if (mNumLavaMenSpawned < kNumSeats) Spawn(mSkelvarSpawnDescs[mNumLavaMenSpawned++]);
    mAnimPlayTime += frame.FrameTick;
    for (const CSkelvarSpawnDesc& seat : mSkelvarSpawnDescs) Carry(seat);
    if (mAnimPlayTime < mDropTime) return;
    if (!std::exchange(mDropTriggered, true)) RWS::SendMsg(mDropTriggeredMsg);
    for (CSkelvarSpawnDesc& seat : mSkelvarSpawnDescs) {
        if (seat.mpCharacter && mAnimPlayTime > mDropTime) Drop(seat);
    }
    const bool carries =
        std::ranges::any_of(mSkelvarSpawnDescs, [](const CSkelvarSpawnDesc& seat) { return bool(seat.mpCharacter); });
    if (carries || !CBaseSpawner::QueueStatus() || SAnimationIsPlaying()) return;
    SetIsVisible(false);
    mAnimPlaying = false;
}

void CSkelvarSpawner::Spawn(CSkelvarSpawnDesc& seat) {
    if (!seat.mpClassName) return;
    seat.mpKeskVar = seat.mLocatorIndex % 2 ? mpLeftSideKeskVar : mpRightSideKeskVar;
    CBaseSpawner::QueueSpawn(seat.mpClassName, nullptr, nullptr, &seat, 0, CreateCallback);
}

static void SetCarried(Characters::CCharacterBehaviour& creature, bool carried, const char* variable) {
    if (variable) creature.GetStateMachine()->SetData(variable, true);
    creature.SetBodiesActive(!carried);
    creature.BlockTargettingTurn(carried);
    creature.GetAIController()->SetInteracting(carried);
}

void CSkelvarSpawner::CreateCallback(RWS::CAttributeHandler* entity, void* data) {
    auto& seat = *static_cast<CSkelvarSpawnDesc*>(data);
    auto* creature = dynamic_cast<Characters::CCharacterBehaviour*>(entity);
    if (!creature || seat.mpCharacter) return;
    seat.mpCharacter = creature;
    SetCarried(*creature, true, seat.mpKeskVar);
}

void CSkelvarSpawner::Carry(const CSkelvarSpawnDesc& seat) const {
    if (!seat.mpCharacter) return;
    const int bone = GetBoneRef(seat.mLocatorIndex);
    RwMatrix place = bone >= 0 ? *GetBoneMatrix(bone) : RwMatrix();
    RwMatrixTransform(&place, GetMatrix(), rwCOMBINEPOSTCONCAT);
    seat.mpCharacter->Respot(&place, true);
}

void CSkelvarSpawner::Drop(CSkelvarSpawnDesc& seat) {
    SetCarried(*seat.mpCharacter, false, mpDropKeskVar);
    seat.mpCharacter->GetAIController()->ClearConstraintOnShot();
    Carry(seat);
    seat.mpCharacter = {};
    if (mDropDelay > std::numeric_limits<float>::epsilon()) mDropTime += mDropDelay;
}

}  // namespace Spawning
