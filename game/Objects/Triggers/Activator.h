// A character's side of all triggers: in every pre-tick it announces where he is.
//
// Triggers never search for characters, and characters know no triggers. Each kind of character announces on messages
// of its own, and a trigger chooses who sets it off by which of them it hears. An activator that is destroyed tells
// nobody: who remembers one keeps a WeakPtr.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/rw/world/RpCollision.h"

class CBaseBehaviour;

// What an announcement carries. It lives on the sender's stack.
struct AreaTriggerCollisionQuery {
    RWS::CEventHandler* pEventHandler = nullptr;  // always an Activator
    RpIntersection Data;
    int lost = 0;  // the last one on this message
};

namespace ActivatorMessages {

extern RWS::CEventId player_trigger, enemy_trigger, boss_trigger, ally_trigger;
extern RWS::CEventId TOE_trigger, TOA_trigger, TOF_trigger, TOS_trigger;  // the heroes of earth, air, forest and sea

void Register();
void UnRegister();

}  // namespace ActivatorMessages

namespace Triggers {

class Activator : public RWS::CEventHandler {
public:
    explicit Activator(CBaseBehaviour* owner);

    // Of ActivatorMessages. One that is taken away is announced once more, as lost.
    void AddQueryTrigger(RWS::CEventId* query);
    void DelQueryTrigger(RWS::CEventId* query);

    void SetEnabled(bool enabled) { m_Enabled = enabled; }
    bool GetEnabled() const { return m_Enabled; }
    // Cutscenes and movies silence all.
    static void SetGlobalEnabled(bool enabled) { m_GlobalEnabled = enabled; }
    static bool GetGlobalEnabled() { return m_GlobalEnabled; }

    CBaseBehaviour* GetBaseBehaviour() const { return m_pBaseBehaviour; }  // may be null
    // Hands "GetCharacterBehaviour" on to its owner.
    void HandleEvents(RWS::CMsg& msg) override;

private:
    void Announce(const std::vector<RWS::CEventId*>& queries, bool lost);

    static inline bool m_GlobalEnabled = true;

    CBaseBehaviour* m_pBaseBehaviour;
    bool m_Enabled = true;
    std::vector<RWS::CEventId*> m_queryTriggers, m_lostTriggers;
    RWS::CEventId m_getCharacter{"GetCharacterBehaviour"};
};

}  // namespace Triggers
