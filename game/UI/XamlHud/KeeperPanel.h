// The keeper's words: a panel with his face, which waits, rolls its text up to the last line, waits again and leaves.
#pragma once

#include "game/UI/XamlHud/HudWindow.h"

namespace UIComponents {

class KeeperPanel {
public:
    static constexpr HudWindow kWindow{"keeper"};

    void ShowKeeper(const char* titleId, const char* bodyId, bool hidePortrait);
    void HideKeeper();  // and stops all that moves
    void Forget();
    // For menus and cutscenes: the keeper talks on unseen.
    void SetCovered(bool covered) const { kWindow.SetVisible(apKeeperVisiblity && !covered); }
    // Up, he is clear of the boss's bar and the cutscene's border.
    void SetKeeperPosUp();
    void SetKeeperPosDown();
    void UpdateKeeper(float dt);

private:
    void KeeperEnterFinished() { m_keeperOnScreen = true; }
    void KeeperExitFinished();

    bool apKeeperVisiblity = false;
    bool m_keeperOnScreen = false;
    bool mbKeeperPosUp = true;
    float mKeeperScrollSpeed = 0, mKeeperPreScrollTimer = 0, mKeeperPostScrollTimer = 0;
};

}  // namespace UIComponents
