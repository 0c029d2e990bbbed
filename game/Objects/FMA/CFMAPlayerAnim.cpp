/*
 * Gathers the ids of the attached animation resources, and adds them to a character when the
 * linked event arrives.
 */
#include "game/Objects/FMA/CFMAPlayerAnim.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"

const RWS::ClassId CFMAPlayerAnim::kClassId = RWS::CClassFactory::Registrar<CFMAPlayerAnim>("CFMAPlayerAnim");

const RWS::AttributeTable<CFMAPlayerAnim> CFMAPlayerAnim::kAttributes = {
    {0, &CFMAPlayerAnim::mTargetType},
};

void CFMAPlayerAnim::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    // Only addresses are kept, so the resources must outlive this entity.
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) { mAnimList.push_back(&resource.GetId()); });
}

void CFMAPlayerAnim::HandleEvents(RWS::CMsg& msg) {
    if (!mEvent || !(msg == *mEvent)) return;
    auto* target = static_cast<Characters::CCharacterBehaviour*>(msg.pData);
    RWS_ASSERT(target, "Anim not found");
    if (!target) return;
    for (const RWSGUID* animation : mAnimList) target->AddZonalAnimation(animation);
    // Comes after the loop, so that all the new animations are there when the missing indexes are
    // set up.
    target->SetupMissingStateMachineAnimIndexes();
}
