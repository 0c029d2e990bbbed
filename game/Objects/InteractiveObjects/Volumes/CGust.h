// Wind: while it blows, whoever touches its box is the physics' alone, and is pushed along its right axis.
//
// It blows steadily, or blows and rests by turns. At rest its bodies are out of the world.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

namespace Interaction {

class CGust : public RWS::Entity<CGust, CInteractiveObject> {
public:
    using Entity::Entity;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void CreateDefaultCollider() override { CClumpWithCollision::CreateDefaultCollider(); }
    bool OnInteract(Context* context, const Physics::SHitInfo& hit) override;
    void DuringInteraction(Context* context, const Physics::SHitInfo&) override;

    void SetActive(bool active);

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CGust> kAttributes;
    bool IsPeriodic() const { return m_halfOfPeriod > 0; }
    void TurnOn();
    void TurnOff();
    void Blow(bool blow);  // and tells of it
    void Tick(const RWS::MainLoop::sUpdateData& frame);

    RWS::CEventId m_TurnOnMsg, m_TurnOffMsg, m_GustSuspendedMsg, m_GustRestoredMsg;
    bool m_switchedOn = false;
    bool m_gustActive = false;  // it blows now
    float m_force = 0;
    float m_halfOfPeriod = 0, m_timeSncLastChng = 0, m_timeTick = 0;  // seconds
};

}  // namespace Interaction
