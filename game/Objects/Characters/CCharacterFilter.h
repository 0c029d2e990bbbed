// Which kinds of characters an object reacts to; for three purposes of their own.
//
// A mix-in: its owner hands on its packet. Everybody passes until the data says otherwise.
#pragma once

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

namespace Characters {

enum E_CharacterFilterContext {
    E_CharacterFilterContextDefault,
    E_CharacterFilterContextCombat,
    E_CharacterFilterContextCollision,
};

class CCharacterFilter {
public:
    virtual ~CCharacterFilter() = default;
    virtual void HandleAttributes(const RWS::CAttributePacket& packet);
    // False for a context that doesn't exist.
    virtual bool PassesFilter(uint32_t characterType, E_CharacterFilterContext context) const;

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CCharacterFilter> kAttributes;
    template <E_CharacterFilter CCharacterFilter::*kMask>
    void ReadFilter(const RWS::CAttributeCommand& command);

    E_CharacterFilter m_filter = E_CharacterFilter_All;
    E_CharacterFilter m_combatFilter = E_CharacterFilter_All;
    E_CharacterFilter m_collisionFilter = E_CharacterFilter_All;
};

// The choices that the level editor offers; any other number means everybody.
E_CharacterFilter GetFilter(uint32_t choice);

}  // namespace Characters
