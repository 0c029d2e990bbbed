// What the characters' messages carry, and the kinds of characters and pick-ups that they tell of.
#pragma once

#include <cstdint>

namespace RWS {
class CEventHandler;
}

// Level streams contain these numbers.
enum ePickupTypes {
    ePickupTypes_SuperAttack,
    ePickupTypes_Heart,
    ePickupTypes_Egg,
    ePickupTypes_Page,
    ePickupTypes_JigsawPiece,
    ePickupTypes_CrystalShard,
    ePickupTypes_GoldenEgg,
    ePickupTypes_Num,
    ePickupTypes_Invalid,
};

enum eColorTypes {
    eColorTypes_Red,
    eColorTypes_Yellow,
    eColorTypes_Blue,
    eColorTypes_Green,
    eColorTypes_Purple,
    eColorTypes_None,
};

namespace Characters {

class CCharacterBehaviour;

// One bit for each kind, so that they make masks.
enum E_CharacterFilter : uint32_t {
    E_CharacterFilter_ThrennOfEarth = 0x2,
    E_CharacterFilter_ThrennOfAir = 0x4,
    E_CharacterFilter_ThrennOfForrest = 0x8,
    E_CharacterFilter_ThrennOfSea = 0x10,
    E_CharacterFilter_Enemy = 0x20,
    E_CharacterFilter_FriendlyTarvoni = 0x40,
    E_CharacterFilter_FeatureEnemy = 0x80,
    E_CharacterFilter_Boss = 0x100,
    E_CharacterFilter_PyrovarPlayable = 0x200,
    E_CharacterFilter_Enemies = 0x1A0,
    E_CharacterFilter_NoEnemies = 0x21E,
    E_CharacterFilter_NoPlayerCharacters = 0x1E0,
    E_CharacterFilter_AllButSwimmers = 0x3AE,
    E_CharacterFilter_All = 0x3FE,
};

// "GetPlayer": the character that this player controls writes itself into pPlayer.
struct sPlayerInfo {
    CCharacterBehaviour* pPlayer = nullptr;
    uint32_t PlayerNum = 1;  // counted from 1
};
CCharacterBehaviour* GetPlayerPointer();  // the first player's character now, or null

// "OnPickupItem"
struct PickupInfo {
    ePickupTypes mPickupType;
    eColorTypes mPickupColor;
    int mValue;
    bool mCollectedBefore;
    CCharacterBehaviour* mCollector;
};

// "OnEnemyKilled"
struct EnemyKilledParams {
    CCharacterBehaviour* p_attacker;
    RWS::CEventHandler* p_defender;
};

// "OnPlayerCharacterSelect"
struct SPlayerCharacterSelectData {
    CCharacterBehaviour* m_character;  // null: released
    int m_PadNumber;
};

}  // namespace Characters
