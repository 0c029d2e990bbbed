#include "game/Objects/Animation/Entities/CEnemySpecificPlayerAnim.h"

#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

const RWS::ClassId CEnemySpecificPlayerAnim::kClassId =
    RWS::CClassFactory::Registrar<CEnemySpecificPlayerAnim>("CEnemySpecificPlayerAnim");

void CEnemySpecificPlayerAnim::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    if (std::exchange(bDone, true)) return;
    Animation::CAnimBehaviour* player = Characters::GetPlayerPointer();
    if (!player) return;
    RWS::ForAllResources(packet,
                         [player](const RWS::CResource& resource) { player->AddZonalAnimation(&resource.GetId()); });
    player->SetupMissingStateMachineAnimIndexes();
}
