#include "game/Objects/Triggers/Places/HeardQuery.h"

#include <iterator>

namespace Triggers {

void HeardQuery::Read(const RWS::CAttributeCommand& choice) {
    using namespace ActivatorMessages;
    static constexpr const RWS::CEventId* kChoices[] = {&player_trigger, &enemy_trigger, &boss_trigger};
    if (m_query) m_listener.UnLinkMsg(*m_query);
    const uint32_t number = choice.GetAs_RwUInt32();
    m_query = number < std::size(kChoices) ? kChoices[number] : nullptr;
    if (m_query) m_listener.LinkMsg(*m_query);
}

}  // namespace Triggers
