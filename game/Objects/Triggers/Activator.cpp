#include "game/Objects/Triggers/Activator.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace ActivatorMessages {

RWS::CEventId player_trigger, enemy_trigger, boss_trigger, ally_trigger;
RWS::CEventId TOE_trigger, TOA_trigger, TOF_trigger, TOS_trigger;

static constexpr RWS::NamedMsg kQueries[] = {
    {player_trigger, "player_trigger"}, {enemy_trigger, "enemy_trigger"}, {boss_trigger, "boss_trigger"},
    {ally_trigger, "ally_trigger"},     {TOE_trigger, "TOE_trigger"},     {TOA_trigger, "TOA_trigger"},
    {TOF_trigger, "TOF_trigger"},       {TOS_trigger, "TOS_trigger"},
};

void Register() { RWS::RegisterMsgs(kQueries); }

void UnRegister() { RWS::UnRegisterMsgs(kQueries); }

}  // namespace ActivatorMessages

namespace Triggers {

Activator::Activator(CBaseBehaviour* owner) : m_pBaseBehaviour(owner) { LinkMsg(RWS::iMsgRunningPreTick); }

void Activator::AddQueryTrigger(RWS::CEventId* query) {
    if (!std::ranges::count(m_queryTriggers, query)) m_queryTriggers.push_back(query);
}

void Activator::DelQueryTrigger(RWS::CEventId* query) {
    if (std::erase(m_queryTriggers, query)) m_lostTriggers.push_back(query);
}

void Activator::HandleEvents(RWS::CMsg& msg) {
    if (!m_pBaseBehaviour) return;
    if (msg == m_getCharacter) m_pBaseBehaviour->HandleEvents(msg);
    if (msg == RWS::iMsgRunningPreTick && m_Enabled && m_GlobalEnabled) {
        Announce(m_queryTriggers, false);
        Announce(std::exchange(m_lostTriggers, {}), true);
    }
}

void Activator::Announce(const std::vector<RWS::CEventId*>& queries, bool lost) {
    // By index: what a trigger sends in the midst of an announcement may change the list.
    for (size_t i = 0; i < queries.size(); ++i) {
        const RwV3d* position = m_pBaseBehaviour->GetPosition();
        if (!queries[i] || !position) continue;
        AreaTriggerCollisionQuery query{this, {}, lost};
        query.Data.type = rpINTERSECTPOINT;
        query.Data.t.point = *position;
        RWS::SendMsg(*queries[i], &query);
    }
}

}  // namespace Triggers
