// The developers' list of weapons, and an item of the debug menu that steps through it. No hero can take one up.
#pragma once

#include "game/System/DebugMenu/CCustomItem.h"

namespace Characters {

class CPlayerBehaviour;

// The weapons count from 0 so that they can index sc_weaponNames, and pwInvalid must be tested for
// first. From pwFirstWeapon on they come in threes: pwSword2 is 5, and (5 - 1) / pwNumPerCat gives
// category 1. A new weapon belongs before pwNum, which pwLast follows.
enum PlayerWeapon {
    pwInvalid = -1,
    pwTest,
    pwAxe1,
    pwAxe2,
    pwAxe3,
    pwSword1,
    pwSword2,
    pwSword3,
    pwHammer1,
    pwHammer2,
    pwHammer3,
    pwNum,
    pwLast = pwNum - 1,
    pwFirstWeapon = pwAxe1,
    pwNumPerCat = 3,
};

// The order must match PlayerWeapon. A name too many does not compile, but one too few leaves a
// null pointer at the end.
inline constexpr const char* sc_weaponNames[pwNum] = {
    "CItemWeapon.Test",
    "CItemWeapon.Durnholt_Axe_01",
    "CItemWeapon.Durnholt_Axe_02",
    "CItemWeapon.Durnholt_Axe_03",
    "CItemWeapon.Sword_01",
    "CItemWeapon.Sword_02",
    "CItemWeapon.Sword_03",
    "CItemWeapon.Durnholt_Hammer_01",
    "CItemWeapon.Durnholt_Hammer_02",
    "CItemWeapon.Durnholt_Hammer_03",
};

class CPlayerWeaponManager {
public:
    PlayerWeapon GetWeapon() const { return m_currentWeapon; }
    const char* GetWeaponName() const;
    void SetWeapon(CPlayerBehaviour*, PlayerWeapon) {}
    void LoadWeapon() const;
    void UnloadWeapon();

private:
    PlayerWeapon m_currentWeapon = pwInvalid;
};

// Holds both pointers without owning them. The manager is used without a null test, so it must
// outlive the item.
class DebugMenuEntry_WeaponSelector : public RWS::DebugMenu::CCustomItem {
public:
    DebugMenuEntry_WeaponSelector(CPlayerBehaviour* player, CPlayerWeaponManager* manager)
        : mp_weaponManager(manager), mp_playerBehaviour(player) {}

    void TextFunc(char* text, int size) override;
    void EditFunc(int step) override;

private:
    CPlayerWeaponManager* mp_weaponManager;
    CPlayerBehaviour* mp_playerBehaviour;
};

}  // namespace Characters
