// A lever or a bar that a player works once, with his melee button.
//
// It draws him onto its spot, asks his graph to act, waits until that has begun, and then moves its own animation along
// for a fixed time. When he dies at it, it waits for the next one.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"
#include "game/PersistantData/SavedState.h"

namespace Interaction {

class CSwitch : public RWS::Entity<CSwitch, CInteractiveObject> {
public:
    enum State { stateOff, statePosition, stateActive, stateOn };

    using Entity::Entity;
    ~CSwitch() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void AttachToPhysics() override {}
    void CreateDefaultCollider() override;
    bool IsInteractive(Context*) override { return m_state == stateOff && m_pAnimateVar; }
    bool OnInteract(Context* context, const Physics::SHitInfo&) override { return TriggerInteraction(context); }

    bool TriggerInteraction(Context* context);  // false once it is used
    float GetInteractIconYOffset() const { return mInteractYOffset; }
    State GetState() const { return m_state; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSwitch> kAttributes;
    static void S_CreationCallback(RWS::CAttributeHandler* icon, void* self);
    void ReadKind(const RWS::CAttributeCommand& command);
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Position(float seconds);
    void Begin();
    void Operate(float seconds);
    void OnSwitchCompeted();

    float m_triggerSize = 0;  // the sensor's radius
    RWS::CEventId m_onSwitchBeg, m_onSwitchEnd;
    // Of his graph: the first asks him to act, the second answers that his hands move.
    const char *m_pAnimateVar = nullptr, *m_pTriggerVar = nullptr;
    State m_state = stateOff;
    CharacterHold m_hold{Characters::eDCF_Switch};

    bool m_capstan = false;  // it is pushed: its animation goes round m_numCycles times
    float m_numCycles = 0;
    float m_totalDuration = 0, m_currentDuration = 0;  // seconds
    float m_animationSpeed = 0, m_animationPoint = 0;

    float mInteractYOffset = -0.01f;  // how far the icon lies below the spot
    const char* mpIconClassName = nullptr;
    RWS::WeakPtr<RWS::CEventHandler> mwpIconEventHandler;
    Settings::SavedState m_savedUsed{*this, "_SwitchUsed"};
};

}  // namespace Interaction
