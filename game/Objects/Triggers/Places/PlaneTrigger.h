// A slab that tells which way somebody has passed through it, between the -x and the +x face of its box.
//
// Towards -x it sends its first message, towards +x its second; who turns back inside, or goes round it, sets off
// neither. It follows every character on his own, also while it is disabled.
#pragma once

#include "game/Objects/Triggers/Places/HeardQuery.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Triggers {

class PlaneTrigger : public RWS::Entity<PlaneTrigger, CBaseBehaviour> {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

protected:
    virtual void FillInMessage(RWS::CMsg&) {}

private:
    enum Event { kNoEvent, kEvent1, kEvent2 };
    struct Passer {
        RWS::WeakPtr<RWS::CEventHandler> activator;
        bool beyondFace1, beyondFace2;  // at his last announcement
        Event armed = kNoEvent;         // by the face that he came in through
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<PlaneTrigger> kAttributes;
    void Enable() { mActive = true; }
    void Disable() { mActive = false; }
    Event Follow(const AreaTriggerCollisionQuery& announcement);
    bool IsBeforeFaces(const NVec3& point) const;
    void Send(Event event);

    HeardQuery m_QueryTrigger{*this};
    RWS::CEventId m_Event1, m_Event2, mEnableEvent, mDisableEvent;
    bool mActive = false;

    NVec3 m_plane1pos, m_plane2pos;
    NVec3 m_plane1nml;  // outwards; that of face 2 is its opposite
    NVec3 m_upplanenml, m_atplanenml;
    float m_uplen = 0, m_atlen = 0;  // half the faces' height and width

    std::vector<Passer> m_passers;
};

}  // namespace Triggers
