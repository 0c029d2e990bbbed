/*
 * Shows the health and portrait of one boss at a time in the HUD. Begin makes a boss the current
 * one, UpdateBossHealth moves the bar to his health, and End hides it. Calls that name another
 * boss are ignored, so a late End from a boss already replaced doesn't hide his successor's bar.
 */
#include "game/UI/XamlHud/BossBar.h"

#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"
#include "game/UI/UICore/Utils.h"

namespace UIComponents {

void BossBar::Begin(Characters::CCharacterBehaviour* boss) {
    if (!boss) return;
    // Only a different boss, arriving while the bar is active, gets the swap animation. His
    // portrait then waits for BossSwapCB, but his health is shown at once.
    const bool replaces = mpCurrentBoss && !IsCurrent(boss) && mbBossHudActive;
    mpCurrentBoss = boss;
    if (replaces) {
        kWindow.PlayThen<&BossBar::BossSwapCB>(this, "SwapperOUT");
    } else {
        ShowPortrait();
        ShowBossHealth();
    }
    UpdateBossHealth();
}

void BossBar::End(const void* boss) {
    if (!IsCurrent(boss)) return;
    mpCurrentBoss = nullptr;
    HideBossHealth();
}

void BossBar::SetVulnerable(const void* boss, bool vulnerable) {
    if (IsCurrent(boss)) SetActive(vulnerable);
}

// A boss who was left behind his shutter doesn't hand it on to the next fight.
void BossBar::Forget() {
    SetBossHealth(1);
    mpCurrentBoss = nullptr;
    SetActive(true);
}

void BossBar::UpdateBossHealth() {
    if (!mpCurrentBoss) return HideBossHealth();
    const float full = mpCurrentBoss->GetMaxHealth();
    // 150 of 600 gives 0.25. A maximum of 0 shows an empty bar instead of dividing by it.
    SetBossHealth(full > 0 ? mpCurrentBoss->GetCurrentHealth() / full : 0);
}

void BossBar::ShowBossHealth() {
    if (!std::exchange(m_bossHealthOnScreen, true)) kWindow.SetVisible(true);
}

void BossBar::HideBossHealth() {
    if (std::exchange(m_bossHealthOnScreen, false)) kWindow.SetVisible(false);
}

void BossBar::SetActive(bool active) {
    if (std::exchange(mbBossHudActive, active) == active) return;
    // The opposite storyboard is stopped first so that the two don't work against each other.
    kWindow.Stop(active ? "InvulnerableON" : "InvulnerableOFF");
    kWindow.Play(active ? "InvulnerableOFF" : "InvulnerableON");
}

void BossBar::ShowPortrait() const {
    // Needs a current boss; callers check.
    const char* name = mpCurrentBoss->GetHudIconName() ? mpCurrentBoss->GetHudIconName() : "";
    RwTexture* portrait = UI::Utils::FindTextureByName(name);
    RWS_ASSERT(portrait, "could not find boss hud texture " << name);
    if (!portrait) portrait = UI::Utils::FindTextureByName("UI_Boss_Brumdast.png");
    if (portrait) Plova::UIManager::GetInstance()->SetTexture(kWindow.GetName(), "UI_BossImage", portrait);
}

void BossBar::BossSwapCB() {
    // The boss may have ended while "SwapperOUT" was playing.
    if (mpCurrentBoss) ShowPortrait();
    if (mbBossHudActive) kWindow.Play("SwapperIN");
}

void BossBar::SetBossHealth(float fraction) {
    constexpr float kWhereItIs = -1;
    // The storyboard serves as a scale: it is started at the fraction and paused there at once.
    kWindow.Play("Bar", {.posOffset = fraction});
    Plova::UIManager::GetInstance()->PauseAnimation(kWindow.GetName(), "Bar", kWhereItIs);
}

}  // namespace UIComponents
