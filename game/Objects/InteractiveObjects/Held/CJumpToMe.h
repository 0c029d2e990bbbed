// A place to which a character leaps when a message names him; with a time of 0 he vanishes, and appears there.
//
// It has no body. One flies at a time, and who is dying or has just landed isn't heard.
#pragma once

#include "game/Objects/Characters/CCharacterFilter.h"
#include "game/Objects/Effects/Instances/EffectWrapper.h"
#include "game/Objects/InteractiveObjects/CCharacterInteractionContext.h"
#include "game/Objects/InteractiveObjects/Held/ArcFlight.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace Interaction {

class CJumpToMe : public Characters::CCharacterFilter, public RWS::Entity<CJumpToMe, CBaseBehaviour> {
public:
    explicit CJumpToMe(const RWS::CAttributePacket&) {}
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    bool OnInteract(CCharacterInteractionContext* context);  // true when he takes off
    void RemapSpline();                                      // after it has moved

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CJumpToMe> kAttributes;
    void Trigger(RWS::CMsg& msg);
    void SnapToPlayer();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    bool Teleport();  // these two: true when he has arrived
    bool Jump(float seconds);
    void Land();
    float GetFlightFraction() const;
    void PlayAt(Sfx::EffectWrapper& effect, const Characters::CCharacterBehaviour& character);

    ArcFlight m_flight{*this, eSO_JumpToMe};
    float m_jumpDuration = 1, m_currentJumpTime = 0;  // seconds
    float m_activationDelay = 0;                      // so many of them he still stands
    RWS::CEventId mOnStartMsg, mOnEndMsg;             // they carry the object
    RWS::CEventId mTriggerMsg, mSnapToPlayerMsg;
    const char *m_pJumpOutEffect = nullptr, *m_pJumpInEffect = nullptr;
    Sfx::EffectWrapper m_jumpOutSfx, m_jumpInSfx;
};

}  // namespace Interaction
