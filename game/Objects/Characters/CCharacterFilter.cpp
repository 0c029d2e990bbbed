/*
 * Turns the numbers that the data gives into three masks of character kinds, and tests a
 * character's type against one of them. The attribute table sends commands 0, 1 and 2 through one
 * reader, which stores the looked-up mask in the member that its template argument names. The test
 * then picks a mask by its context.
 */
#include "game/Objects/Characters/CCharacterFilter.h"

#include <iterator>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"

namespace Characters {

const RWS::ClassId CCharacterFilter::kClassId = RWS::CAttributeHandler::RegisterClassName("CCharacterFilter");

template <E_CharacterFilter CCharacterFilter::*kMask>
void CCharacterFilter::ReadFilter(const RWS::CAttributeCommand& command) {
    this->*kMask = GetFilter(command.GetAs_RwUInt32());
}

const RWS::AttributeTable<CCharacterFilter> CCharacterFilter::kAttributes = {
    {0, &CCharacterFilter::ReadFilter<&CCharacterFilter::m_filter>},
    {1, &CCharacterFilter::ReadFilter<&CCharacterFilter::m_combatFilter>},
    {2, &CCharacterFilter::ReadFilter<&CCharacterFilter::m_collisionFilter>},
};

void CCharacterFilter::HandleAttributes(const RWS::CAttributePacket& packet) {
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

bool CCharacterFilter::PassesFilter(uint32_t characterType, E_CharacterFilterContext context) const {
    // In the order of E_CharacterFilterContext, whose values are the indices: Combat is 1 and
    // picks m_combatFilter. The range is tested before the array is read, and one common bit is
    // enough to pass.
    const E_CharacterFilter masks[] = {m_filter, m_combatFilter, m_collisionFilter};
    return static_cast<size_t>(context) < std::size(masks) && characterType & masks[context];
}

E_CharacterFilter GetFilter(uint32_t choice) {
    // The position is the number in the data: 1 gives Enemy, 11 gives AllButSwimmers, and 12 is
    // past the end and gives All. Inserting a choice in the middle would change what existing data
    // means.
    constexpr E_CharacterFilter kChoices[] = {
        E_CharacterFilter_All,
        E_CharacterFilter_Enemy,
        E_CharacterFilter_NoEnemies,
        E_CharacterFilter_NoPlayerCharacters,
        E_CharacterFilter_FriendlyTarvoni,
        E_CharacterFilter_ThrennOfEarth,
        E_CharacterFilter_ThrennOfAir,
        E_CharacterFilter_ThrennOfForrest,
        E_CharacterFilter_ThrennOfSea,
        E_CharacterFilter_FeatureEnemy,
        E_CharacterFilter_Boss,
        E_CharacterFilter_AllButSwimmers,
    };
    return choice < std::size(kChoices) ? kChoices[choice] : E_CharacterFilter_All;
}

}  // namespace Characters
