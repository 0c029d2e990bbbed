// Brings the players' characters into a zone. There are none yet.
#pragma once

namespace Spawning {

class CPlayerSpawner {
public:
    static void RemoveAllPlayerCharacters() {}
    static void RemoveUnusedPlayerCharacters() {}  // that no spawner uses
    static void ModifyCharactersForArcadeMode(int, int) {}
};

}  // namespace Spawning
