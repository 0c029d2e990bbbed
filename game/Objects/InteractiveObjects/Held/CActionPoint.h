// A spot with an icon on which a character does something by himself: the base of swing and summon points.
//
// His interact button, or his mind, starts it. It draws him onto the spot and asks his graph; from the moment in which
// that answers he has his body back, and his controls when the answer is false again. It can be used any number of
// times, and being disabled doesn't interrupt him.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"
#include "game/PersistantData/SavedState.h"

namespace Interaction {

class CActionPoint : public CInteractiveObject {
public:
    enum State { stateInactive, statePosition, stateActive };

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void CreateDefaultCollider() override { CreateSensorSphere(m_triggerSize); }
    bool IsInteractive(Context*) override;
    bool OnInteract(Context* context, const Physics::SHitInfo&) override { return HandleInteraction(context); }
    bool InteractIconRequired() const override { return true; }
    bool InteractIconIsEnabled() const override { return m_enabled; }

    bool HandleInteraction(Context* context);  // true when it has taken him

protected:
    CActionPoint(const RWS::CAttributePacket& packet, Characters::eDisableControlsFlags holder);
    void SetEnabled(bool enabled);

    // They send the level's messages, which may be the end of him.
    virtual void OnBegin(Characters::CCharacterBehaviour& character) = 0;
    virtual void OnEnd() = 0;
    virtual void OnLettingGo() {}  // also when he dies at it

    float m_triggerSize = 0;  // the sensor's radius
    // Of his graph: the first asks him to act, the second is true for as long as he does.
    const char *m_pVarTrigger = nullptr, *m_pVarActive = nullptr;
    Settings::SavedState m_savedActive{*this, "_Active"};

private:
    void Tick(float seconds);

    bool m_enabled = true;
    State m_state = stateInactive;
    CharacterHold m_hold;
};

}  // namespace Interaction
