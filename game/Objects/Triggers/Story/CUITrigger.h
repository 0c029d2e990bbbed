// Unlocks and locks an entry of the encyclopedia, and starts the tutorial of the same key.
//
// The saved game holds true under the key while the entry is locked.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CUITrigger : public RWS::Entity<CUITrigger, CBaseBehaviour> {
public:
    // "StartTutorial". The trigger goes with its zone: who reports the end to it keeps a WeakPtr.
    struct sTutorialStartData {
        const char* key;
        CUITrigger* behaviour;
    };

    void HandleEvents(RWS::CMsg& msg) override;
    void SendTutorialCompletionMessage() { RWS::SendMsg(m_tutorialEnded); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CUITrigger> kAttributes;
    void Unlock();
    void Lock();
    void StartTutorial();
    void SaveLocked(bool locked) const;

    const char* m_key = nullptr;
    RWS::CEventId m_unlockEvent, m_lockEvent, m_tutorialEvent, m_tutorialEnded;
};

}  // namespace Triggers
