#include "game/Objects/InteractiveObjects/Volumes/CGlideFilter.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

const RWS::ClassId CGlideFilter::kClassId = RWS::CClassFactory::Registrar<CGlideFilter>("CGlideFilter");

CGlideFilter::CGlideFilter(const RWS::CAttributePacket& packet) : CInteractiveObject(packet) {
    LinkMsg(RWS::iMsgRunningTick);
}

void CGlideFilter::PostCreate(const RWS::CAttributePacket* packet) {
    CInteractiveObject::PostCreate(packet);
    SAnimationStart();
}

bool CGlideFilter::OnInteract(Context* context, const Physics::SHitInfo&) {
    context->GetCharacter()->SetGlide(true);
    return true;
}

void CGlideFilter::OnInteractionStopped(Context* context) { context->GetCharacter()->SetGlide(false); }

// The physics asks only until it hears a yes, so he stays in touch on his way down.
bool CGlideFilter::WantsCollision(CPhysicsObjectsHolder* other) {
    const Context* context = GetInteractionContext(other);
    if (!context || !CInteractiveObject::WantsCollision(other)) return false;
    const Physics::CPhysicsCharacterController* body = context->GetCharacter()->GetPhysicsController();
    return body && body->GetTransform().pos.y >= GetTop();
}

// By its bodies themselves: one from the data may stand on the origin, but the model's box lies around it.
float CGlideFilter::GetTop() const {
    float top = GetNVecPos().y;
    for (uint32_t i = 0; Physics::CPhysicsObject* body = GetPhysicsObject(i); ++i) {
        RwV3d min, max;
        body->GetBoundingBox(min, max);
        top = std::max(top, max.y);
    }
    return top;
}

}  // namespace Interaction
