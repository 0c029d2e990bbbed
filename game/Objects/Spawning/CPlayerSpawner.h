// Brings the players' characters into a zone. There are none yet.
#pragma once

namespace Characters {
class CCharacterBehaviour;
}

namespace Spawning {

inline void ClearPlayerCharacter(Characters::CCharacterBehaviour*) {}  // that is being destroyed

class CPlayerSpawner {
public:
    static void RemoveAllPlayerCharacters() {}
    static void RemoveUnusedPlayerCharacters() {}  // that no spawner uses
    static void PlayerCharacterSuicide(Characters::CCharacterBehaviour*) {}
    static void ModifyCharactersForArcadeMode(int, int) {}
};

}  // namespace Spawning
