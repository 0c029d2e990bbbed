// CCharacterBehaviour: what it leaves behind. A hero scatters some of his shards; others ask their item spawners.
#include <algorithm>

#include "game/AI/Rand.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Nodes/CNode_AnimationBase.h"
#include "game/KeskTransition/Pose.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/CPickUp.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/Objects/Spawning/CItemSpawner.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/CSessionData.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "platform/rw/anim/RpHAnim.h"

namespace Characters {

void CCharacterBehaviour::ThrowCollectedObjects(const NVec3&) {
    Session::PlayerData* player = GetPlayerData();
    if (!player) return;
    struct {
        unsigned& owned;
        const char* className;
        unsigned dropped = 0;
    } shards[] = {
        {player->crystalShardsRed, "CPickUp.GenericR"},    {player->crystalShardsGreen, "CPickUp.GenericG"},
        {player->crystalShardsBlue, "CPickUp.GenericB"},   {player->crystalShardsYellow, "CPickUp.GenericO"},
        {player->crystalShardsPurple, "CPickUp.GenericP"},
    };
    const uint64_t most = std::max(Settings::CSettingsManager::GetValue(Settings::intMaxDroppedItems), 0);
    const unsigned total = player->GetTotalShards();
    unsigned sum = 0;
    for (auto& [owned, className, dropped] : shards) {
        dropped = total <= most ? owned : static_cast<unsigned>(owned * most / total);
        owned -= dropped;
        sum += dropped;
    }
    RWS_ASSERT(sum <= most, "Too many dropped shards!");
    m_itemThrowAngle = 360.0f / static_cast<float>(std::max(sum, 1u));
    m_numItemsThrown = 0;
    CZone* zone = CZoneManager::GetInstance() ? CZoneManager::GetInstance()->GetActiveZone() : nullptr;
    if (!zone) return;
    for (const auto& [owned, className, dropped] : shards) {
        for (unsigned i = 0; i < dropped; ++i) zone->Spawn(className, &mAttr, nullptr, nullptr, InstanceCallback, this);
    }
}

void InstanceCallback(RWS::CAttributeHandler* pickUp, void* owner) {
    auto* item = dynamic_cast<Interaction::CPickUp*>(pickUp);  // its stream may hold other entities too
    if (!item) return;
    CCharacterBehaviour& thrower = *static_cast<CCharacterBehaviour*>(owner);
    const RwV3d up = GLOBAL_UP_VECTOR;
    RwMatrix turn;
    RwMatrixRotate(&turn, &up, static_cast<float>(thrower.GetNumItemsThrown()) * thrower.GetItemsThrowAngle(),
                   rwCOMBINEREPLACE);
    thrower.IncrementNumItemsThrown();
    const bool isLife = item->GetPickupType() == ePickupTypes_Heart;
    const float speed =
        Settings::CSettingsManager::GetValue(isLife ? Settings::realDropLifeVelocity : Settings::realDropItemsVelocity);
    item->SetPosition(thrower.GetNVecPos() - GLOBAL_UP_VECTOR * thrower.GetModelDisplacement().pos.y);
    item->Throw((GLOBAL_UP_VECTOR + NVec3(turn.at)) * speed, &thrower);
}

static const AILocation* GetRespotPlace(const CCharacterBehaviour* character) {
    const CAIController* controller = character ? character->GetAIController() : nullptr;
    return controller && controller->GetRespotLocation().p_navCell ? &controller->GetRespotLocation() : nullptr;
}

// Where the character was last safe, or else one of the players.
static const AILocation* FindCellWithinReach(const CCharacterBehaviour& character) {
    constexpr uint32_t kLastPlayer = 3;
    const AILocation* cell = GetRespotPlace(&character);
    for (uint32_t number = 1; !cell && number <= kLastPlayer; ++number) {
        sPlayerInfo player{.PlayerNum = number};
        RWS::SendMsg(GetPlayer, &player);
        cell = GetRespotPlace(player.pPlayer);
    }
    RWS_ASSERT(cell, "Critical Item failed to find a valid place to spawn");
    return cell;
}

void CCharacterBehaviour::SpawnItemsWithRegisteredSpawners() {
    constexpr float kOnTheMesh = 1e-6f;
    if (!mp_aiController) return;
    for (const auto& slot : mRegisteredItemSpawner) {
        Spawning::CItemSpawner* spawner = slot.GetNativePointer();
        if (!spawner) continue;
        if (AI::GetPositionOnNavMesh(nullptr, GetNVecPos(), kOnTheMesh)) {
            SpawnSpawnerItems(spawner, GetNVecPos());
        } else if (const AILocation* cell = spawner->IsCritical() ? FindCellWithinReach(*this) : nullptr) {
            SpawnSpawnerItems(spawner, cell->GetCenter());
        }
    }
}

static std::vector<RwV3d> GetBonePositions(const RpHAnimHierarchy& skeleton, const RwMatrix& place) {
    std::vector<RwV3d> positions(skeleton.numNodes);
    for (int i = 0; i < skeleton.numNodes; ++i)
        RwV3dTransformPoint(&positions[i], &skeleton.matrixArray[i].pos, &place);
    return positions;
}

// Items fly against the way that the bones go in a moment of the clip that is playing, or in its last.
static std::vector<RwV3d> GetBoneVelocities(RpHAnimHierarchy& skeleton, const RwMatrix& place,
                                            const StateTransition::CNode_AnimationBase* playing) {
    constexpr float kMoment = 0.01f;  // seconds
    std::vector<RwV3d> velocities(skeleton.numNodes);
    RtAnimAnimation* clip = playing ? playing->FindClip() : nullptr;
    if (!clip) return velocities;
    const StateTransition::BorrowedPose shown = StateTransition::CreateInterpolatorFromHierarchy(&skeleton);
    const auto getPositionsAt = [&](float time) {
        const StateTransition::BorrowedPose pose =
            StateTransition::CreateInterpolatorFromHierarchy(&skeleton, clip->interpInfo->interpKeyFrameSize);
        RtAnimInterpolatorSetCurrentAnimAtTime(pose, clip, time);
        StateTransition::CopyPose(skeleton.currentAnim, pose);
        RpHAnimHierarchyUpdateMatrices(&skeleton);
        return GetBonePositions(skeleton, place);
    };
    const float end = std::min(playing->GetAnimTime() + kMoment, clip->duration);
    const std::vector<RwV3d> before = getPositionsAt(std::max(end - kMoment, 0.0f)), after = getPositionsAt(end);
    for (size_t i = 0; i < velocities.size(); ++i) velocities[i] = NVec3(before[i]) - NVec3(after[i]);
    StateTransition::CopyPose(skeleton.currentAnim, shown);
    RpHAnimHierarchyUpdateMatrices(&skeleton);
    return velocities;
}

void CCharacterBehaviour::SpawnSpawnerItems(Spawning::CItemSpawner* spawner, const NVec3& position) {
    std::vector<RwV3d> positions, velocities;
    if (RpHAnimHierarchy* skeleton = spawner->IsUsingSpecialSpawn() ? GetAnimHierarchy() : nullptr) {
        RwMatrix place = *GetMatrix();
        place.pos = position;
        positions = GetBonePositions(*skeleton, place);
        velocities = GetBoneVelocities(*skeleton, place, mStateMachine->GetPlayingClip());
    } else {
        constexpr float kLeastSlant = 0.01f;
        NVec3 direction{AI::frand(kLeastSlant, 1), 1, AI::frand(kLeastSlant, 1)};
        direction.Normalize();
        positions.push_back(position);
        velocities.push_back(direction);
    }
    Spawning::SSpawnedItems items{static_cast<uint32_t>(positions.size()), positions.data(), velocities.data()};
    RWS::SendMsgToEventHandler(Spawning::SpawnItem, &items, spawner);
}

}  // namespace Characters
