// The health of one boss, with his portrait. The bar is a storyboard that is held at his share of health.
#pragma once

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/UI/XamlHud/HudWindow.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace UIComponents {

class BossBar {
public:
    static constexpr HudWindow kWindow{"boss"};

    void Begin(Characters::CCharacterBehaviour* boss);
    // These two count only for the boss who is shown.
    void End(const void* boss);
    void SetVulnerable(const void* boss, bool vulnerable);

    void Forget();
    void UpdateBossHealth();  // the bar goes when its boss has gone
    void HideBossHealth();
    bool IsOnScreen() const { return m_bossHealthOnScreen; }

private:
    bool IsCurrent(const void* boss) const { return boss && boss == mpCurrentBoss.GetNativePointer(); }
    void SetActive(bool active);
    void ShowPortrait() const;
    void BossSwapCB();
    void ShowBossHealth();
    static void SetBossHealth(float fraction);

    RWS::WeakPtr<Characters::CCharacterBehaviour> mpCurrentBoss;
    bool mbBossHudActive = true;  // he can be hurt
    bool m_bossHealthOnScreen = false;
};

}  // namespace UIComponents
