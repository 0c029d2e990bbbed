// What a level shows of its players' lives and scores. There is none yet.
#pragma once

#include "game/ProgressTracking/CSessionData.h"

namespace UIComponents {

class CUIHud {
public:
    static CUIHud* GetInstance() { return nullptr; }

    // By the player's pad.
    void HideCharacter(unsigned /*player*/) {}
    void ShowCharacter(unsigned /*player*/, Session::CharacterType) {}
};

}  // namespace UIComponents
