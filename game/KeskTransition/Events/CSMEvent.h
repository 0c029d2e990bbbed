// Something that a graph does to its character or the world at a chosen moment of a state or a clip.
//
// A kind that marks itself, by calling this class's Fire before it acts, acts once until it is reset. The others act
// whenever they are asked from their moment on. An event whose group lacks what it needs is reported and never fires.
#pragma once

#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Events/eStateTime.h"

class KeskPropertyGroup;

namespace StateTransition {

class CSMEvent {
public:
    CSMEvent() = default;
    CSMEvent(const CSMEvent&) = delete;
    virtual ~CSMEvent() = default;

    void Read(const KeskPropertyGroup& group, CStateMachine* machine);
    virtual void Read(const KeskPropertyGroup& group, CStateMachine* machine, const RWS::CAttributePacket&) {
        Read(group, machine);
    }
    virtual void Fire() { m_bFired = true; }
    bool CanFire(eStateTime when, float time) const {
        return !m_bFired && when == mWhen && (when == eEnd || time >= (when == eStart ? 0 : mTime));
    }
    bool HasFired() const { return m_bFired; }
    void Reset() { m_bFired = false; }
    void SetStateMachine(CStateMachine* machine) { m_pStateMachine = machine; }

protected:
    virtual bool ReadSettings(const KeskPropertyGroup&) { return true; }  // false: something is missing
    Characters::CCharacterBehaviour* GetOwner() const { return m_pStateMachine->GetOwner(); }  // may be null

    CStateMachine* m_pStateMachine = nullptr;

private:
    eStateTime mWhen = eNever;
    float mTime = 0;  // seconds
    bool m_bFired = false;
};

}  // namespace StateTransition
