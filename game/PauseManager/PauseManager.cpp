#include "game/PauseManager/PauseManager.h"

#include "game/System/mainloop/MainLoop.h"

namespace Pause {

PauseManager gPauseManager;

void PauseManager::SetPaused(uint32_t bits) {
    m_bits |= bits;
    Apply();
}

void PauseManager::SetUnPaused(uint32_t bits) {
    m_bits &= ~bits;
    Apply();
}

void PauseManager::Apply() {
    if (m_bits) {
        RWS::MainLoop::Logic::Paused();
    } else {
        RWS::MainLoop::Logic::Running();
    }
}

}  // namespace Pause
