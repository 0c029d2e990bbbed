// Under which keys the saves keep what belongs to a player.
#pragma once

namespace PlayerData {

enum ePlayerParam {
    ePlayerParam_Class,
    ePlayerParam_ZoneName,
    ePlayerParam_ZoneFilter,
    ePlayerParam_Health,
    ePlayerParam_MaxHealth,
    ePlayerParam_NumHealthUpgrades,
    ePlayerParam_Mana,
    ePlayerParam_MaxMana,
    ePlayerParam_NumManaUpgrades,
    ePlayerParam_Fatigue,
    ePlayerParam_Stamina,
    ePlayerParam_Position,
    ePlayerParam_Orientation,
    ePlayerParam_LifeForce,
    ePlayerParam_Gold,
    ePlayerParam_SelectedSpellType,
    ePlayerParam_SelectedSpellLevel,
    ePlayerParam_Max
};

const char* GetPlayerDataToken(ePlayerParam param);  // null for what is no parameter

}  // namespace PlayerData
