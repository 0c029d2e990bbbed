// The developers' cheats. None can be switched on yet.
#pragma once

namespace Cheats {

enum _tagECheats {
    ECheat_OneHitKill,
    ECheat_Invincibility,
    ECheat_DoubleSpeed,
    ECheat_ReplenishHealth,
    ECheat_KillEnemies,
    ECheat_NumCheats,
};

class CCheatManager {
public:
    static bool IsCheatActive(_tagECheats) { return false; }
    static bool IsEnemyKillEnemiesActive() { return IsCheatActive(ECheat_KillEnemies); }
};

}  // namespace Cheats
