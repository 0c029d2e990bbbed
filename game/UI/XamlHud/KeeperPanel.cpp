/*
 * Shows a keeper's words and rolls them through their box. ShowKeeper fills the window and plays
 * "Enter"; once m_keeperOnScreen is set, UpdateKeeper waits, scrolls, waits again and plays
 * "Exit", whose end hides the window. HideKeeper and Forget cut this short.
 */
#include "game/UI/XamlHud/KeeperPanel.h"

#include <utility>

#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/Quads.h"
#include "game/UI/UIGlobalStrings.h"

namespace UIComponents {

static constexpr float sPreScrollDelay = 1, sPostScrollDelay = 2.5f;  // seconds
static constexpr float sScrollSpeed = 10;                             // units a second
static constexpr char kKeeperText[] = "UI_HUD_Shimmer_BodyText";

void KeeperPanel::ShowKeeper(const char* titleId, const char* bodyId, bool hidePortrait) {
    kWindow.Stop("Exit");  // its end would take the new words away
    PlayInZone(UIGlobalStrings::UIKeeperPopUp);
    kWindow.SetVisible(true);
    kWindow.SetElementVisible("UI_HUD_Shimmer_Main", !hidePortrait);
    kWindow.SetElementVisible("UI_HUD_Shimmer_Portrait", !hidePortrait);
    apKeeperVisiblity = true;
    kWindow.SetText("UI_HUD_Shimmer_TitleText", titleId ? Locale::FindString(titleId, true) : nullptr);
    kWindow.SetText(kKeeperText, Locale::FindString(bodyId, true));
    kWindow.PlayThen<&KeeperPanel::KeeperEnterFinished>(this, "Enter");
    kWindow.Loop("ShimmerLoop");
    Plova::UIManager::GetInstance()->CalcTextBlockScrollOffset(kWindow.GetName(), kKeeperText);
    // Earlier words may have been cut off midway, so both waits and the speed start afresh.
    mKeeperPreScrollTimer = mKeeperPostScrollTimer = 0;
    mKeeperScrollSpeed = sScrollSpeed;
}

void KeeperPanel::HideKeeper() {
    kWindow.StopAll();
    Forget();
}

void KeeperPanel::Forget() {
    // Cleared so that UpdateKeeper doesn't go on and play "Exit" for words already gone.
    m_keeperOnScreen = false;
    KeeperExitFinished();
}

void KeeperPanel::SetKeeperPosUp() {
    // The exchange lets the move play on a change only, since this is called in each tick.
    if (!std::exchange(mbKeeperPosUp, true)) kWindow.Play(HUD::IsWideScreen() ? "16x9_Middle" : "4x3_Middle");
}

void KeeperPanel::SetKeeperPosDown() {
    if (std::exchange(mbKeeperPosUp, false)) kWindow.Play(HUD::IsWideScreen() ? "16x9_BottomLeft" : "4x3_BottomLeft");
}

void KeeperPanel::UpdateKeeper(float dt) {
    if (!m_keeperOnScreen) return;
    if (mKeeperPreScrollTimer < sPreScrollDelay) {
        mKeeperPreScrollTimer += dt;
        return;
    }
    auto& windows = *Plova::UIManager::GetInstance();
    // At 10 units a second, a tick of 0.1 seconds moves the text by -1.
    const float step = -mKeeperScrollSpeed * dt;
    if (mKeeperScrollSpeed > 0 && windows.IncrementTextBlockScrollOffset(kWindow.GetName(), kKeeperText, 0, step)) {
        return;
    }
    // A refused step ends the roll. Speed 0 marks that, so later ticks skip the scrolling and only
    // count the last wait.
    mKeeperScrollSpeed = 0;
    mKeeperPostScrollTimer += dt;
    if (mKeeperPostScrollTimer < sPostScrollDelay) return;
    m_keeperOnScreen = false;
    mKeeperPostScrollTimer = 0;
    kWindow.PlayThen<&KeeperPanel::KeeperExitFinished>(this, "Exit");
}

// Also called directly by Forget, so it must work without "Exit" having played.
void KeeperPanel::KeeperExitFinished() {
    kWindow.Stop("ShimmerLoop");
    kWindow.SetVisible(false);
    apKeeperVisiblity = false;
}

}  // namespace UIComponents
