/*
 * Names the current weapon, drops its resources and lets a debug menu item show it and ask for
 * another. The item keeps no choice of its own but reads the manager each time.
 */
#include "game/Objects/Cheats/CPlayerWeaponManager.h"

#include <cstdio>

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Characters {

const char* CPlayerWeaponManager::GetWeaponName() const {
    return m_currentWeapon == pwInvalid ? "Invalid weapon" : sc_weaponNames[m_currentWeapon];
}

void CPlayerWeaponManager::LoadWeapon() const {
    if (m_currentWeapon != pwInvalid) GetPlayerPointer();
}

void CPlayerWeaponManager::UnloadWeapon() {
    if (m_currentWeapon == pwInvalid) return;
    // The name comes from m_currentWeapon, so that is reset last.
    RWS::CClassFactory::UnCache(GetWeaponName());
    RWS::AssetTracker::Purge(false);
    RWS::CClassFactory::Purge(false);
    RWS::CResourceManager::Purge();
    m_currentWeapon = pwInvalid;
}

void DebugMenuEntry_WeaponSelector::TextFunc(char* text, int size) {
    if (size > 0) std::snprintf(text, static_cast<size_t>(size), "%s", mp_weaponManager->GetWeaponName());
}

void DebugMenuEntry_WeaponSelector::EditFunc(int step) {
    // The step is held between 0 and 9. From pwInvalid, which is -1, a step of 1 gives pwTest, and
    // a step back gives it too.
    const int weapon = RWS::Utils::Clamp<int>(mp_weaponManager->GetWeapon() + step, pwTest, pwLast);
    mp_weaponManager->SetWeapon(mp_playerBehaviour, static_cast<PlayerWeapon>(weapon));
}

}  // namespace Characters
