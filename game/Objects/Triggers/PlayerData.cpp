/*
 * Maps a player parameter to its key by using the enum value as an index into a table.
 */
#include "game/Objects/Triggers/PlayerData.h"

#include <iterator>

namespace PlayerData {

static constexpr const char* sTOKENTable[] = {
    "Class",
    "ZoneName",
    "ZoneFilter",
    "Health",
    "MaxHealth",
    "NumHealthUpgrades",
    "Mana",
    "MaxMana",
    "NumManaUpgrades",
    "Fatigue",
    "Stamina",
    "Pos",
    "At",
    "LifeForce",
    "Gold",
    "SelectedSpellType",
    "SelectedSpellLevel",
};
// Checks the length only; the order has to follow the enum, as ePlayerParam_Position, 11, picks
// "Pos".
static_assert(std::size(sTOKENTable) == ePlayerParam_Max);

const char* GetPlayerDataToken(ePlayerParam param) {
    return param >= 0 && param < ePlayerParam_Max ? sTOKENTable[param] : nullptr;
}

}  // namespace PlayerData
