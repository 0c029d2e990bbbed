// The windows of the interface, and its sounds. There is none yet.
#pragma once

#include "game/System/Audio/CAudioRelay.h"

namespace Plova {

class UIManager : public Audio::CAudioRelay {
public:
    static UIManager* GetInstance() { return nullptr; }
    bool MouseOverAnyButton() const { return false; }
};

}  // namespace Plova
