// A plate in the floor that heroes press, whether a player or the computer leads them.
//
// It plays its states "Down" and "Up", and tells when it has arrived at the bottom or is back at the top: once for each
// full travel. Its bodies are those of its data. The AI's manager knows who stands on the pads of a group.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/PersistantData/SavedState.h"

namespace Interaction {

class CPressurePad : public RWS::Entity<CPressurePad, CInteractiveObject> {
public:
    enum PadState { psUp, psDropping, psDown, psRising };

    using Entity::Entity;
    ~CPressurePad() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void CreateDefaultCollider() override {}
    bool OnInteract(Context* context, const Physics::SHitInfo&) override;
    void DuringInteraction(Context* context, const Physics::SHitInfo&) override;
    void OnInteractionStopped(Context* context) override;

    const char* GetGroup() const { return mp_group; }  // or null
    bool LockAI() const { return m_lockAI; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPressurePad> kAttributes;
    void Enable() { m_savedActive.Write(mb_enabled = true); }
    void Disable() { m_savedActive.Write(mb_enabled = false); }
    bool IsPressedBy(const Context* context) const;
    void Tick();
    void OnStateChanged(PadState state);

    PadState m_state = psUp;
    bool m_singleUse = false;  // it stays down
    bool m_lockAI = false;
    bool m_affectedByPlayer = true;
    bool m_pressedThisFrame = false;  // in the last step of the physics
    bool mb_enabled = true;
    bool m_padDown = false;  // as it has told last
    RWS::CEventId mp_msgPushDown, mp_msgPopUp, mp_msgEnable, mp_msgDisable;
    const char *mp_pushDownCue = nullptr, *mp_popUpCue = nullptr;
    const char* mp_group = nullptr;
    Settings::SavedState m_savedActive{*this, "_Active"};
};

}  // namespace Interaction
