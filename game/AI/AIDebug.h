// The developers' overlay of the AI. There is none yet: every switch is off.
#pragma once

namespace Characters {
class CAIController;
}

namespace AI::Debug {

enum DebugSwitch { dbgDiagAnimStateLogging = 29 };

inline bool GetDebugSwitch(DebugSwitch) { return false; }
inline bool OverridingPadButtons() { return false; }
inline Characters::CAIController* GetSelectedController() { return nullptr; }
inline void OnSelectedCharacterUpdate() {}

}  // namespace AI::Debug
