// The mind of one character. None is made yet.
#pragma once

namespace AI {

// The variables that the game shares with a mind's diagrams.
inline constexpr char sc_varNameIsDisabled[] = "IsDisabled";
inline constexpr char sc_varNameBeenHitCount[] = "BeenHitCount";
inline constexpr char sc_varNameHealthFraction[] = "HealthFraction";

class CStateMachine {
public:
    float GetVariable(const char* /*name*/, float absent) const { return absent; }
    void SetVariable(const char* /*name*/, float) {}
};

}  // namespace AI
