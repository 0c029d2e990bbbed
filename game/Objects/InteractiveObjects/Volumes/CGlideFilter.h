// Air that carries: whoever comes into its box from above may glide until he has left it.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

namespace Interaction {

class CGlideFilter : public CInteractiveObject {
public:
    explicit CGlideFilter(const RWS::CAttributePacket& packet);
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void CreateDefaultCollider() override { CClumpWithCollision::CreateDefaultCollider(); }
    bool OnInteract(Context* context, const Physics::SHitInfo&) override;
    void OnInteractionStopped(Context* context) override;
    bool WantsCollision(CPhysicsObjectsHolder* other) override;

private:
    static const RWS::ClassId kClassId;
    float GetTop() const;
};

}  // namespace Interaction
