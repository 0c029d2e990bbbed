/*
 * Keeps the cheats in one static table and tells the game of them by messages. The constructor
 * resets the table, registers its events and fills the debug menu. An edit there comes back
 * through MenuEntryEdited with the address of the changed value, by which the row is found,
 * changed and announced. The switches live in the table and not in the manager, so they can be
 * read without one.
 */
#include "game/Objects/Cheats/CCheatManager.h"

#include <algorithm>

#include "game/Objects/Zone/ZoneMsg.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace Cheats {

RWS::CEventId CheatMsg_OneHitKill, CheatMsg_Invincibility, CheatMsg_DoubleSpeed, CheatMsg_ReplenishHealth,
    CheatMsg_EnemyPoison;

// The rows must stand in the order of _tagECheats, whose values index them.
_tagSCheatInfo CCheatManager::sCheatTable[] = {
    {"One Hit Kill", ECheatType_Toggle, &CheatMsg_OneHitKill, CheatMsg_OneHitKillStr},
    {"Invincibility", ECheatType_Toggle, &CheatMsg_Invincibility, CheatMsg_InvincibilityStr},
    {"Double Speed", ECheatType_Toggle, &CheatMsg_DoubleSpeed, CheatMsg_DoubleSpeedStr},
    {"Replenish Health", ECheatType_Instant, &CheatMsg_ReplenishHealth, CheatMsg_ReplenishHealthStr},
    {"Kill Enemies", ECheatType_Toggle, &CheatMsg_EnemyPoison, CheatMsg_EnemyPoisonStr},
};

static void Announce(const _tagSCheatInfo& cheat) {
    RWS::SendMsg(*cheat.EventId, RWS::MsgWordFromInt(cheat.Type == ECheatType_Instant || cheat.Flag));
}

CCheatManager::CCheatManager() {
    RWS_ASSERT(!sCheatManager, "Attempting to construct another Cheat Manager, even though it's a singleton?");
    // The static table outlives a manager, so switches left on by an earlier one are cleared here,
    // before Activate binds the menu to them.
    InitCheats();
    for (const _tagSCheatInfo& cheat : sCheatTable) RegisterMsg(*cheat.EventId, cheat.EventName, "RwUInt32");
    LinkMsg(ZoneMsg::ZoneActivate);
    Activate();
}

CCheatManager::~CCheatManager() {
    Deactivate();
    for (const _tagSCheatInfo& cheat : sCheatTable) UnRegisterMsg(*cheat.EventId);
}

// The pointer is null before the destructor runs, so a menu edit that arrives meanwhile finds no
// manager.
void CCheatManager::Release() { delete std::exchange(sCheatManager, nullptr); }

void CCheatManager::InitCheats() {
    // Rebuilding a row from its four fixed fields returns Flag, IntVal and MenuEntry to their
    // defaults.
    for (_tagSCheatInfo& cheat : sCheatTable) cheat = {cheat.Text, cheat.Type, cheat.EventId, cheat.EventName};
}

void CCheatManager::HandleEvents(RWS::CMsg& msg) {
    if (msg != ZoneMsg::ZoneActivate) return;
    for (const _tagSCheatInfo& cheat : sCheatTable) {
        if (cheat.Type == ECheatType_Toggle) Announce(cheat);
    }
}

void CCheatManager::EnableCheat(_tagECheats cheat, bool on) {
    // The range test has to come before the table is indexed.
    if (cheat >= ECheat_NumCheats || sCheatTable[cheat].Type != ECheatType_Toggle) return;
    sCheatTable[cheat].Flag = on;
    Announce(sCheatTable[cheat]);
}

bool CCheatManager::IsPlayerUsingCheats() { return std::ranges::any_of(playerCheat, IsCheatActive); }

void CCheatManager::ResetCheats() {
    // Listeners are not told here; they hear of it with the next ZoneActivate, which repeats the
    // toggles that are off as well.
    for (const _tagECheats cheat : playerCheat) sCheatTable[cheat].Flag = false;
}

void CCheatManager::Activate() {
    // A second call returns here, so the menu never gets the entries twice.
    if (std::exchange(m_IsCMActive, true)) return;
    RWS::DebugMenu::CEntry* menu = RWS::DebugMenu::Add("Character");
    for (_tagSCheatInfo& cheat : sCheatTable) {
        cheat.MenuEntry = cheat.Type == ECheatType_Toggle ? RWS::DebugMenu::Add(cheat.Text, cheat.Flag, menu)
                                                          : RWS::DebugMenu::Add(cheat.Text, cheat.IntVal, menu);
        RWS::DebugMenu::SetEditFunc(cheat.MenuEntry, MenuEntryEdited);
    }
}

// The menu may have been closed, and its entries with it.
void CCheatManager::Deactivate() {
    if (!std::exchange(m_IsCMActive, false)) return;
    // Removes by the table's address range and not through MenuEntry, which may point to an entry
    // that is gone.
    RWS::DebugMenu::RemoveBoundTo(sCheatTable, sizeof sCheatTable);
    for (_tagSCheatInfo& cheat : sCheatTable) cheat.MenuEntry = nullptr;
}

void CCheatManager::MenuEntryEditedInternal(void* data, int step) {
    for (_tagSCheatInfo& cheat : sCheatTable) {
        // The address tells both the row and the kind of cheat. For an instant one the number
        // itself is not sent: any edit, up or down, sets it off.
        if (data == &cheat.Flag) {
            cheat.Flag = !cheat.Flag;
        } else if (data == &cheat.IntVal) {
            cheat.IntVal += step;
        } else {
            continue;
        }
        return Announce(cheat);
    }
}

void MenuEntryEdited(void* data, int step) {
    if (CCheatManager* cheats = CCheatManager::GetInstance()) cheats->MenuEntryEditedInternal(data, step);
}

}  // namespace Cheats
