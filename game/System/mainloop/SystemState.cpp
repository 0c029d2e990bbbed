#include "game/System/mainloop/MainLoop.h"

namespace RWS::MainLoop::System {

// By them the console slowed its processor down while little was going on. A PC does that by itself.
static uint32_t stateflags = 0;

void SetSystemState(eState state, bool on) {
    const uint32_t bit = 1u << state;
    stateflags = on ? stateflags | bit : stateflags & ~bit;
}

}  // namespace RWS::MainLoop::System
