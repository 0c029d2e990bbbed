// The developers' cheats, switched in the debug menu under "Character". In game_final they stay off.
//
// Each change is announced, and every switch once more when a zone is activated: the data word is 1 for on.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace RWS::DebugMenu {
class CEntry;
}

namespace Cheats {

enum _tagECheats : unsigned {
    ECheat_OneHitKill,
    ECheat_Invincibility,
    ECheat_DoubleSpeed,
    ECheat_ReplenishHealth,
    ECheat_KillEnemies,
    ECheat_NumCheats,
};

enum _tagECheatType { ECheatType_Toggle, ECheatType_Instant, ECheatType_NumTypes };

inline constexpr char CheatMsg_OneHitKillStr[] = "CheatMsg_OneHitKill";
inline constexpr char CheatMsg_InvincibilityStr[] = "CheatMsg_Invincibility";
inline constexpr char CheatMsg_DoubleSpeedStr[] = "CheatMsg_DoubleSpeed";
inline constexpr char CheatMsg_ReplenishHealthStr[] = "CheatMsg_ReplenishHealth";
inline constexpr char CheatMsg_EnemyPoisonStr[] = "CheatMsg_EnemyPoison";
extern RWS::CEventId CheatMsg_OneHitKill, CheatMsg_Invincibility, CheatMsg_DoubleSpeed, CheatMsg_ReplenishHealth,
    CheatMsg_EnemyPoison;

// With one of these a player counts as cheating.
inline constexpr int playerCheatCount = 2;
inline constexpr _tagECheats playerCheat[playerCheatCount] = {ECheat_OneHitKill, ECheat_Invincibility};

struct _tagSCheatInfo {
    const char* Text;
    _tagECheatType Type;
    RWS::CEventId* EventId;
    const char* EventName;
    bool Flag = false;  // of a toggle
    int IntVal = 0;     // of an instant cheat
    RWS::DebugMenu::CEntry* MenuEntry = nullptr;
};

class CCheatManager : public RWS::CEventHandler {
public:
    static void Init() { sCheatManager = new CCheatManager; }
    static void Release();
    static CCheatManager* GetInstance() { return sCheatManager; }  // null without one

    void HandleEvents(RWS::CMsg& msg) override;

    static bool IsCheatActive(_tagECheats cheat) { return sCheatTable[cheat].Flag; }
    static bool IsEnemyKillEnemiesActive() { return IsCheatActive(ECheat_KillEnemies); }
    static void EnableCheat(_tagECheats cheat, bool on);  // toggles only
    static bool IsPlayerUsingCheats();
    static void ResetCheats();  // the players', in silence

    // The menu's entries.
    void Activate();
    void Deactivate();
    void MenuEntryEditedInternal(void* data, int step);

private:
    static inline CCheatManager* sCheatManager = nullptr;
    static _tagSCheatInfo sCheatTable[ECheat_NumCheats];

    CCheatManager();
    ~CCheatManager() override;
    static void InitCheats();

    bool m_IsCMActive = false;
};

void MenuEntryEdited(void* data, int step);

}  // namespace Cheats
