/*
 * Queues characters one at a time while fewer than mMaxEntities of its own are alive. Tick first
 * strikes out the dead, then either requests the next one or moves the timer towards mSpawnDelay,
 * with one warning on the way. After a request mWaitingForSpawn holds everything until the
 * creation callback has entered the character. The maximum is looked up in the saved data in
 * PostCreate and written back there and in the destructor, so that a decrease outlasts the
 * spawner.
 */
#include "game/Objects/Spawning/CTimedSpawner.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Spawning/SpawnUtils.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Spawning {

const RWS::ClassId CTimedSpawner::kClassId = RWS::CClassFactory::Registrar<CTimedSpawner>("CTimedSpawner");

// Command 2 is a range for the player, who counts as near wherever he is.
const RWS::AttributeTable<CTimedSpawner> CTimedSpawner::kAttributes = {
    {RWS::iMsgRunningTick, &CTimedSpawner::Tick},
    {0, &CTimedSpawner::mSpawnDelay},
    {1, &CTimedSpawner::mMaxEntities},
    {3, &CTimedSpawner::mActivateMsg, &CTimedSpawner::Activate},
    {4, &CTimedSpawner::mDeactivateMsg, &CTimedSpawner::Deactivate},
    {5, &CTimedSpawner::mStartActive},
    {6, &CTimedSpawner::mDeathResetsDelay},
    {7, &CTimedSpawner::mWarningMsg},
    {8, &CTimedSpawner::mWarningAdvance},
    {9, &CTimedSpawner::mOnSpawnMsg},
    {10, RWS::TextOrNull<&CTimedSpawner::mMaxSpawnDataName>},
    {11, &CTimedSpawner::mDecreaseMaxSpawnMsg, &CTimedSpawner::DecreaseMax},
};

CTimedSpawner::CTimedSpawner(const RWS::CAttributePacket& packet) : Entity(packet) {
    // These names hold until commands 3, 4 and 11 put others in their place.
    ReplaceLinkedMsg(mActivateMsg, "mActivateMsg");
    ReplaceLinkedMsg(mDeactivateMsg, "mDeactivateMsg");
    ReplaceLinkedMsg(mDecreaseMaxSpawnMsg, "mDecreaseMaxSpawnMsg");
}

CTimedSpawner::~CTimedSpawner() { SaveMax(); }

void CTimedSpawner::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    SetActive(mStartActive);
    Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, mMaxSpawnDataName, mMaxEntities,
                               PersistantData::ESDG_Full);
    SaveMax();
}

void CTimedSpawner::HandleEvents(RWS::CMsg& msg) {
    CacheWithZone(msg, mClassName);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CTimedSpawner::SetActive(bool active) {
    // The timer starts full, so the first character is requested in the next tick that has room
    // for it, without delay or warning. A spawner that is already active keeps its timer.
    if (active && !mIsActive) SetTimer(mSpawnDelay);
    mIsActive = active;
}

void CTimedSpawner::DecreaseMax() {
    // Stops at 0, where Tick finds the limit reached even with nobody alive.
    if (mMaxEntities > 0) --mMaxEntities;
}

void CTimedSpawner::SaveMax() const {
    Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, mMaxSpawnDataName, mMaxEntities,
                               PersistantData::ESDG_Full);
}

void CTimedSpawner::SetTimer(float seconds) {
    mSpawnTimer = seconds;
    mSentWarning = false;
}

void CTimedSpawner::UpdateCharacterDeath() {
    const size_t deaths = std::erase_if(mSpawnedCharacters, [](const auto& character) {
        // An entry that has become null counts as a death too.
        return !character || character->IsState(Characters::PlayState_Dead);
    });
    // With a delay of 10 and the timer at 8, a death means another 10 seconds instead of 2, and
    // the warning can be sent again.
    if (deaths > 0 && mDeathResetsDelay) SetTimer(0);
}

void CTimedSpawner::Tick(const RWS::MainLoop::sUpdateData& frame) {
    UpdateCharacterDeath();
    // At the limit the timer stands still and later goes on from where it was, unless a death
    // resets it.
    if (!mIsActive || mWaitingForSpawn || mSpawnedCharacters.size() >= mMaxEntities) return;
    if (mSpawnTimer >= mSpawnDelay) {
        DoSpawn();
        SetTimer(0);
        // Sent with the request, before the character exists.
        return Announce(mOnSpawnMsg);
    }
    mSpawnTimer += frame.FrameTick;
    // With a delay of 10 and an advance of 3, the warning goes out in the first tick that brings
    // the timer to 7.
    if (mSentWarning || mSpawnDelay - mSpawnTimer > mWarningAdvance) return;
    mSentWarning = true;
    Announce(mWarningMsg);
}

void CTimedSpawner::DoSpawn() {
    if (!CheckClassName(mClassName)) return;
    RWS_ASSERT(GetZone(), "No Zone");
    // Size 0 hands on the pointer itself, which the callback casts back to this spawner. The queue
    // is emptied later, so the callback clears mWaitingForSpawn after it has been set here.
    QueueSpawn(mClassName, mAttr, S_CreationCallback, this, 0, nullptr);
    mWaitingForSpawn = true;
}

void CTimedSpawner::S_CreationCallback(RWS::CAttributeHandler* entity, void* spawner) {
    auto* character = dynamic_cast<Characters::CCharacterBehaviour*>(entity);
    if (!character) return;
    auto& self = *static_cast<CTimedSpawner*>(spawner);
    self.mSpawnedCharacters.emplace_back(character);
    self.mWaitingForSpawn = false;
}

void CTimedSpawner::Announce(const RWS::CEventId& msg) const {
    DesignerDebug::Message("TimedSpawner[%s]: Sends %s", GetDebugName(), msg.GetName());
    RWS::SendMsg(msg);
}

}  // namespace Spawning
