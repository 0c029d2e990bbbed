// The creature in the map's water: a click on it sets off its effect. It never dives.
#pragma once

#include "game/Objects/Animation/Entities/CBasicAnimatedObject.h"
#include "game/Objects/Effects/Instances/EffectWrapper.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"

namespace Animation {

class UIOctopusBehaviour : public RWS::Entity<UIOctopusBehaviour, CBasicAnimatedObject>,
                           public Physics::CPhysicsObjectsHolder {
public:
    using Entity::Entity;
    // This body runs before the destructors of the bases, so the physics objects go while the
    // animated entity still exists.
    ~UIOctopusBehaviour() override { DestroyAllPhysicsObjects(); }

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void GetCursorDebugInfo(Cursor::SelectRequest* request) override;
    void OnButtonPressed();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<UIOctopusBehaviour> kAttributes;

    void CreateDefaultCollider();
    RwMatrix GetHeadMatrix() const;
    void UpdateCreature(const RWS::MainLoop::sUpdateData& frame);
    void UpdateSFX(float seconds);
    void UpdateCollision();

    // Set to 2 by a click and counted down in UpdateSFX; at zero or below, the creature can be
    // clicked again.
    float mClickCoolOffTimer = 0;  // seconds
    // Worked out anew in each running tick from the timer and the animation hierarchy.
    bool mbIsClickable = false;
    // Null until a packet brings the effect's resource.
    Effects::SFX_type* mEffectHandle = nullptr;
    Sfx::EffectWrapper mEffectWrapper;
};

}  // namespace Animation
