#include "game/Objects/Spawning/Creatures/CLavaSpawner.h"

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Spawning {

const RWS::ClassId CLavaSpawner::kClassId = RWS::CClassFactory::Registrar<CLavaSpawner>("CLavaSpawner");

const RWS::AttributeTable<CLavaSpawner> CLavaSpawner::kAttributes = {
    {RWS::iMsgRunningTick, &CLavaSpawner::Tick},
    {0, RWS::TextOrNull<&CLavaSpawner::mClassName>},
    {1, &CLavaSpawner::m_SpawnTriggerEvent, &CLavaSpawner::StartSpawn},
    {2, &CLavaSpawner::mMsgOnCharacterSpawned},
    {3, &CLavaSpawner::mMsgOnVisible},
    {4, &CLavaSpawner::mMsgOnHiding},
    {5, &CLavaSpawner::mMsgOnHidden},
    {Characters::MsgCharacterCreated, &CLavaSpawner::OnCharacterCreated},
    {Characters::MsgCharacterIsDead, &CLavaSpawner::OnCharacterDead},
};

void CLavaSpawner::PostCreate(const RWS::CAttributePacket* packet) {
    CSpawnerWithClump::PostCreate(packet);
    Play("DefaultState", SIMPLE_ANIMATION_STYLE_CYCLE);
    SetPhysicsActive(false);
    SetIsVisible(false);
}

void CLavaSpawner::HandleEvents(RWS::CMsg& msg) {
    if (m_spawnerState == eLavaSpawnerStateHidden && GetNumParticles() == 0) {
        ClearParticles();
    } else {
        CSpawnerWithClump::HandleEvents(msg);
    }
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CLavaSpawner::Play(const char* state, SimpleAnimationStyle style) {
    EnableForcedUpdates(true);
    SetClumpState(state);
    SetSAnimationStyle(style);
    SAnimationStart();
}

void CLavaSpawner::StartSpawn() {
    DesignerDebug::Output(DesignerDebug::Blue, "LavaSpawner[%s] Received spawn trigger event '%s'", GetDebugName(),
                          m_SpawnTriggerEvent.GetName());
    m_spawnerState = eLavaSpawnerStateRising;
    SetIsVisible(true);
    Play("Part_AtoB", SIMPLE_ANIMATION_STYLE_STOP);
    m_waitingForSpawn = true;
}

void CLavaSpawner::SAnimationStopped() {
    if (m_spawnerState == eLavaSpawnerStateRising) {
        m_spawnerState = eLavaSpawnerStateSpawning;
        Play("Part_B", SIMPLE_ANIMATION_STYLE_CYCLE);
        DoSpawn();
        Characters::SendMsgAbout(mMsgOnVisible, this);
        SetPhysicsActive(true);
    } else if (m_spawnerState == eLavaSpawnerStateHiding) {
        m_spawnerState = eLavaSpawnerStateHidden;
        SetDefaultClumpState();
        SAnimationStopParticles();
        SetIsVisible(false);
        EnableForcedUpdates(false);
        Characters::SendMsgAbout(mMsgOnHidden, this);  // last, as it may call the vent up again
    }
}

void CLavaSpawner::DoSpawn() {
    if (mClassName) {
        QueueSpawn(mClassName, mAttr, nullptr, nullptr, 0, nullptr);
    } else {
        QueueSpawn("CCharacterBehaviour.LavaSoldier", mAttr, mCBfoo, mCBData, 0, nullptr);
    }
    Characters::SendMsgAbout(mMsgOnCharacterSpawned, this);
}

void CLavaSpawner::OnCharacterCreated(RWS::CMsg& msg) {
    if (!m_waitingForSpawn || !msg.pData) return;
    m_spawnedCharacter = static_cast<Characters::CCharacterBehaviour*>(msg.pData);
    m_waitingForSpawn = false;
}

void CLavaSpawner::OnCharacterDead(RWS::CMsg& msg) {
    if (m_spawnedCharacter.GetNativePointer() == msg.pData) m_spawnedCharacter = {};
}

void CLavaSpawner::Tick() {
    if (m_spawnerState != eLavaSpawnerStateSpawning || m_waitingForSpawn) return;
    if (m_spawnedCharacter && !m_spawnedCharacter->GetStateMachine()->GetData<bool>("SpawnFinished")) return;
    Play("Part_C", SIMPLE_ANIMATION_STYLE_STOP);
    m_spawnerState = eLavaSpawnerStateHiding;
    m_spawnedCharacter = {};
    Characters::SendMsgAbout(mMsgOnHiding, this);
    SetPhysicsActive(false);
}

}  // namespace Spawning
