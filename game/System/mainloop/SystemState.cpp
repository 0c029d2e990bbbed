#include "game/System/mainloop/MainLoop.h"

namespace RWS::MainLoop::System {

// The console slowed its processor down while little was going on. A PC does that by itself.
void SetSystemState(eState, bool) {}

}  // namespace RWS::MainLoop::System
