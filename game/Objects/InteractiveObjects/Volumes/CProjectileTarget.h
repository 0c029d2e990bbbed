// A switch that shots work, and that they home onto. It plays its states "on" and "off", and is deaf meanwhile.
//
// Its bodies are those of its data. Characters who touch it mean nothing to it.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

namespace Interaction {

class CProjectileTarget : public RWS::Entity<CProjectileTarget, CInteractiveObject> {
public:
    enum SwitchState { ssStateA, ssMovingAtoB, ssStateB, ssMovingBtoA };  // A is off

    using Entity::Entity;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void CreateDefaultCollider() override {}
    bool IsInteractive(Context*) override { return true; }
    void OnHit(const Physics::SHitInfo& hit) override;

    bool GetBoneMatrixWorld(uint32_t tag, RwMatrix& matrix) const;  // the identity, and false, without that bone

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CProjectileTarget> kAttributes;
    void Tick();
    void OfferAimPoint(RWS::CMsg& msg);
    void OnStateChanged(SwitchState state);

    SwitchState m_state = ssStateA;
    RWS::CEventId m_offMsg, m_onMsg;
    const char *mp_OnToOffCue = nullptr, *mp_OffToOnCue = nullptr;
    bool m_reversable = false;
};

}  // namespace Interaction
