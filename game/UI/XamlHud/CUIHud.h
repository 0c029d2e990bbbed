// The display of a level: health, scores, keepers' words and hints. There is none yet.
#pragma once

#include "game/ProgressTracking/CSessionData.h"

namespace UIComponents {

// Texts are keys of the string table, or null.
struct KeeperData {  // "MsgShowKeeper"
    const char *pTitleID, *pBodyID;
    float ScrollSpeed;
};
struct TutorialData {  // "MsgShowTutorialText"
    const char* p_textId;
};

class CUIHud {
public:
    static CUIHud* GetInstance() { return nullptr; }
    void Reset() {}
    void SetVisible(int) {}
    void SetHudVisibilityLock(bool) {}
    bool TextOverlayActive() const { return false; }
    bool IsAnyCutsceneActive() const { return false; }
    // By the player's pad.
    void HideCharacter(unsigned /*player*/) {}
    void ShowCharacter(unsigned /*player*/, Session::CharacterType) {}
    void SetNextScoreUpdateType(unsigned /*player*/, Session::CharacterType) {}
};

}  // namespace UIComponents
