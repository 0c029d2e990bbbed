// For which characters a machine tells developers what it does. Never in game_final.
#pragma once

namespace Characters {
class CCharacterBehaviour;
}

namespace StateTransition {

// The character may be null.
bool IsAIDebuggingEnabled(Characters::CCharacterBehaviour* character);
bool IsKeskDebugShown(const Characters::CCharacterBehaviour* character);
bool IsKeskLogged(Characters::CCharacterBehaviour* character);  // either

}  // namespace StateTransition
