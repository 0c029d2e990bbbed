#include "game/Objects/Animation/Entities/CAnimationHolder.h"

#include "game/Objects/Animation/CAnimationManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Animation {

const RWS::ClassId CAnimationHolder::kClassId = RWS::CClassFactory::Registrar<CAnimationHolder>("CAnimationHolder");

void CAnimationHolder::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        if (gAnimManager.AddAnimation(&resource.GetId(), nullptr, nullptr) != E_ANIM_ADD_FAILED) ++mGlobalAnimCount;
    });
}

void CAnimationHolder::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    gAnimManager.SetGlobalAnimCount(mGlobalAnimCount);
}

}  // namespace Animation
