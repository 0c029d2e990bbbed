/*
 * Makes pick-ups in the active zone and throws them from chosen places. Its own trigger supplies
 * one place with a random direction; a request from another sender is first put as a question to
 * whoever answers CanSpawnItemStr. Both ways end in DoSpawn, which leaves the position and
 * direction of one item at a time in two members, where the post-create callback reads them back.
 * That works because the item is finished within zone->Spawn, before the next one overwrites them.
 */
#include "game/Objects/Spawning/CItemSpawner.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "game/AI/Rand.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/InteractiveObjects/CPickUp.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/Objects/Spawning/CItemSpawnerController.h"
#include "game/Objects/Spawning/SpawnUtils.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Spawning {

const RWS::ClassId CItemSpawner::kClassId = RWS::CClassFactory::Registrar<CItemSpawner>("CItemSpawner");

const RWS::AttributeTable<CItemSpawner> CItemSpawner::kAttributes = {
    {0, &CItemSpawner::mActivateMsg, &CItemSpawner::Activate},
    {1, &CItemSpawner::mDeactivateMsg, &CItemSpawner::Deactivate},
    {2, &CItemSpawner::mStartActive},
    {3, &CItemSpawner::mSpawnCount},
    {4, &CItemSpawner::mRegisterMsg, &CItemSpawner::Introduce, Characters::kHandlerFormat},
    {5, &CItemSpawner::mCriticalItem},
    {6, RWS::TextOrNull<&CItemSpawner::mpClassName>},
    {7, &CItemSpawner::mSpawnTriggerEvent, &CItemSpawner::OnTrigger},
    {8, &CItemSpawner::mUseSpecialSpawn},
    {SpawnItem, "Spawning::SpawnItem", &CItemSpawner::OnRequest},
};

CItemSpawner::CItemSpawner(const RWS::CAttributePacket& packet) : CBaseSpawner(packet) { LinkCacheMsgs(*this); }

void CItemSpawner::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    // Later messages change mIsActive alone. An activation that came before this point would be
    // overwritten.
    mIsActive = mStartActive;
}

void CItemSpawner::HandleEvents(RWS::CMsg& msg) {
    CacheWithZone(msg, mpClassName);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CItemSpawner::Introduce(RWS::CMsg& msg) {
    RWS::SendMsgToEventHandler(ItemSpawnerRef, this, Characters::GetHandlerInMsg(msg));
}

void CItemSpawner::OnRequest(RWS::CMsg& msg) {
    // mCanSpawn starts at 0, so silence counts as a refusal.
    CItemSpawnerState question{mpClassName};
    RWS::SendMsg(CanSpawnItemStr, &question);
    if (question.mCanSpawn && msg.pData) DoSpawn(*static_cast<const SSpawnedItems*>(msg.pData));
}

void CItemSpawner::OnTrigger() {
    constexpr float kLeastSlant = 0.01f;
    NVec3 slant{AI::frand(kLeastSlant, 1), 1, AI::frand(kLeastSlant, 1)};
    // Only the direction is left after this; the speed comes from the settings in
    // S_PostCreateCallback.
    slant.Normalize();
    RwV3d position = GetNVecPos(), direction = slant;
    DoSpawn({1, &position, &direction});
}

// Each further place pushes out the most crowded of the chosen ones, when it has more room itself.
static std::vector<uint32_t> ChooseSpreadApart(const SSpawnedItems& items, unsigned count) {
    std::vector<uint32_t> chosen;
    // Squared distance to the nearest chosen place other than itself, or the largest float when
    // there is no other. With a count of 1 the chosen place therefore has unlimited room, and the
    // first one stays.
    const auto room = [&](uint32_t item) {
        float least = std::numeric_limits<float>::max();
        for (const uint32_t other : chosen) {
            const NVec3 gap = NVec3(items.m_positions[other]) - NVec3(items.m_positions[item]);
            if (other != item) least = std::min(least, gap.SquaredLength());
        }
        return least;
    };
    // Places at 0, 1 and 10 on a line with a count of 2: the first two are taken unseen, each with
    // room 1. The third has room 81 and replaces the place at 0, so 10 and 1 remain. A count of 0
    // must not get into the loop, where min_element would have nothing to point to.
    for (uint32_t item = 0; item < items.m_numItems && count > 0; ++item) {
        if (chosen.size() < count) {
            chosen.push_back(item);
        } else if (const auto crowded = std::ranges::min_element(chosen, {}, room); room(*crowded) < room(item)) {
            *crowded = item;
        }
    }
    return chosen;
}

void CItemSpawner::DoSpawn(const SSpawnedItems& items) {
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    if (!mIsActive || !CheckClassName(mpClassName) || !zone) return;
    for (const uint32_t item : ChooseSpreadApart(items, mSpawnCount)) {
        mOverridePos = items.m_positions[item];
        mItemVelocity = items.m_velocities[item];
        zone->Spawn(mpClassName, nullptr, S_CreationCallback, this, S_PostCreateCallback, this);
    }
}

void CItemSpawner::S_CreationCallback(RWS::CAttributeHandler* entity, void*) { DisablePersistency(entity); }

void CItemSpawner::S_PostCreateCallback(RWS::CAttributeHandler* entity, void* spawner) {
    auto* item = dynamic_cast<Interaction::CPickUp*>(entity);
    // An entity of another class is still made, but is neither placed nor thrown here.
    if (!item) return;
    const auto& self = *static_cast<const CItemSpawner*>(spawner);
    const bool isLife = item->GetPickupType() == ePickupTypes_Heart;
    const float speed =
        Settings::CSettingsManager::GetValue(isLife ? Settings::realDropLifeVelocity : Settings::realDropItemsVelocity);
    item->SetPosition(NVec3(self.mOverridePos));
    // The length of the given vector counts too: a unit vector flies at the speed of the setting,
    // one of length 2 at twice that.
    item->Throw(NVec3(self.mItemVelocity) * speed, nullptr);
}

}  // namespace Spawning
