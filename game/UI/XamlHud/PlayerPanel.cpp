/*
 * Keeps one player's display in step with his session data. Update compares the data with the copy
 * in m_shown and starts storyboards for the differences. Health, combo bar and special attacks
 * raise a flag when their storyboard starts and ignore further changes until its end callback
 * clears it; a later Update then catches up with whatever happened meanwhile. The heartbeat sound
 * is kept apart from the flag that says it is due, so Hide can silence it and Show can bring it
 * back.
 */
#include "game/UI/XamlHud/PlayerPanel.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/Objects/Settings/CSettingsManager.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Hud/Quads.h"
#include "game/UI/UICore/Utils.h"
#include "game/UI/UIGlobalStrings.h"

namespace UIComponents {

using Session::CharacterType;
using Session::ctInvalid;

namespace {

// By the picture's shape.
constexpr const char* apPlayerLayoutFilename[] = {"UI_HUD2_Exclamations_43.xaml", "UI_HUD2_Exclamations_169.xaml"};

// By player.
constexpr const char* apPlayerLayoutWindow[] = {"exclamation1", "exclamation2"};
constexpr const char* apPlayerHUDWindow[] = {"mainhud1", "mainhud2"};
constexpr const char* apPlayerHUDAttach[] = {"P1_HUD", "P2_HUD"};
constexpr const char* apPlayerPickupsFilename[] = {"UI_HUD2_PICKUPS.xaml", "UI_HUD2_PICKUPSP2.xaml"};
constexpr const char* apPlayerPickupsWindow[] = {"pickups1", "pickups2"};
constexpr const char* apPlayerPickupsAttach[] = {"P1_Pickups", "P2_Pickups"};
constexpr const char* apPlayerScoreFilename[] = {"UI_HUD_ScoreP1.xaml", "UI_HUD_ScoreP2.xaml"};
constexpr const char* apPlayerScoreWindow[] = {"score1", "score2"};
constexpr const char* apPlayerScoreAttach[] = {"P1_Score", "P2_Score"};
constexpr const char* apPlayerStartWindow[] = {"start1", "start2"};
constexpr const char* apPlayerStartAttach[] = {"P1_PressStart", "P2_PressStart"};
constexpr int kQuarters = 4;  // of the combo bar
constexpr const char* kBorderAnims[] = {"SetPlayer1Border", "SetPlayer2Border"};
constexpr const char* kScoreLossAnims[] = {"P1_BigPulse", "P2_BigPulse"};
// Windows that the display addresses but doesn't load.
constexpr struct {
    // The order counts: CharacterExitFinished unpacks these by position.
    HudWindow life, score, pressStart;
} kOtherWindows[] = {{"p1life", "p1score", "p1pressstart"}, {"p2life", "p2score", "p2pressstart"}};

// By hero.
constexpr const char* apCharacterPopInAnims[] = {"Earth_Pop_In", "Air_Pop_In", "Forest_Pop_In", "Sea_Pop_In",
                                                 "Pyrovar_Pop_In"};
constexpr const char* apCharacterPopOutAnims[] = {"Earth_Pop_Out", "Air_Pop_Out", "Forest_Pop_Out", "Sea_Pop_Out",
                                                  "Pyrovar_Pop_Out"};
// One entry fewer than the heroes above have. UpdateScore plays the plain storyboard for a hero
// past the end.
constexpr const char* kOwnShardAnims[] = {"UI_HUD_Score_Update_Orange", "UI_HUD_Score_Update_Purple",
                                          "UI_HUD_Score_Update_Green", "UI_HUD_Score_Update_Blue"};

// Each ends with as many tenths as its index says.
constexpr const char* apHealthBarAnims[] = {"Healthbar10-0",  "Healthbar20-10", "Healthbar30-20", "Healthbar40-30",
                                            "Healthbar50-40", "Healthbar60-50", "Healthbar70-60", "Healthbar80-70",
                                            "Healthbar90-80", "Healthbar100-90"};

// A missing session looks the same as a player without a hero.
CharacterType HeroOfPlayer(unsigned player) {
    Session::CSessionData* session = Session::CSessionData::GetInstance();
    return session ? session->GetPlayerData(player)->characterType : ctInvalid;
}

}  // namespace

// The player is 0 or 1: he indexes the tables here and in later calls without a check.
PlayerPanel::PlayerPanel(unsigned player)
    : m_player(player),
      m_windows{apPlayerLayoutWindow[player], apPlayerHUDWindow[player], apPlayerPickupsWindow[player],
                apPlayerScoreWindow[player], apPlayerStartWindow[player]},
      m_life(kOtherWindows[player].life) {}

void PlayerPanel::Load() const {
    const auto& [root, hud, pickups, score, start] = m_windows;
    // The root goes first, since the other four are attached to places in it.
    root.Load(apPlayerLayoutFilename[HUD::IsWideScreen()]);
    hud.Load("UI_HUD2.xaml", root, apPlayerHUDAttach[m_player]);
    pickups.Load(apPlayerPickupsFilename[m_player], root, apPlayerPickupsAttach[m_player]);
    score.Load(apPlayerScoreFilename[m_player], root, apPlayerScoreAttach[m_player]);
    start.Load("UI_HUD_P2PressStart.xaml", root, apPlayerStartAttach[m_player]);
}

void PlayerPanel::Reset() {
    m_windows.hud.StopAll();  // nothing of the last level may beat on, or report its end later
    m_windows.pickups.StopAll();
    // With the defaults back, the next Update takes a hero who is present for a new arrival, the
    // health bar for empty and the combo bar for unknown.
    m_shown = {};
    // UpdateScore does nothing while the score stays 0, so the text has to be written here.
    SetScoreText(0);
    StopHeartbeat();
    ShowSlot(false);
    ComboBarInitialise();
    m_windows.pickups.Play("UI_PICKUPS HIDDEN");
    m_windows.root.Play("EXCLAMATIONS_ALL_HIDDEN");
    // The defaults left m_Important at NOTSET, so this plays whatever was in front before.
    MakeImportant(eImportant_Health);
    m_windows.hud.Play("Frames_Characters_Hidden_Initial");
    m_windows.hud.Play(kBorderAnims[m_player]);
}

void PlayerPanel::Update(Session::PlayerData& data, bool silent) {
    UpdateScore(data.score);
    UpdateHealth(data, silent);
    // A bonus earned here goes into data.score after UpdateScore has run, so the figure follows
    // one Update later.
    UpdateComboMeter(data);
    UpdateCharacter(data.characterType);
    UpdateSpecialAttacks(data.superAttacks);
}

void PlayerPanel::Show(bool enter) {
    m_windows.root.SetVisible(true);
    // Hide stops the sound but leaves this flag, so a heartbeat that it cut off resumes here.
    if (m_shown.mbPlayingLowPulse) StartHeartbeat();
    if (enter && m_windows.hud.Play("enter")) MakeImportant(eImportant_Health);
}

void PlayerPanel::Hide(bool exit) {
    m_windows.root.SetVisible(false);
    StopHeartbeat();
    if (exit) m_windows.hud.Play("Exit");
}

// The hero

void PlayerPanel::UpdateCharacter(CharacterType type) {
    // The new type is stored at once, so a change is acted on only once. Three cases follow:
    // somebody joins, somebody leaves, or one hero replaces another.
    const CharacterType former = std::exchange(m_shown.m_displayCharacter, type);
    if (type == former) return;
    if (former == ctInvalid) {
        ShowCharacter();
        ShowSlot(true);
        m_windows.hud.Play("enter");
        MakeImportant(eImportant_Health);
    } else if (type == ctInvalid) {
        ShowSlot(false);
        // His heart doesn't beat on without him; when he is back, the bar and the beat begin anew.
        StopLowHealthSound();
        // A shown health of 0 is what makes MoveHealthBar choose the fill when he returns with
        // full health.
        ResetPlayer();
    } else {
        // Those that leave first: their end lets a face come in.
        for (const char* storyboard : apCharacterPopOutAnims) m_windows.hud.Stop(storyboard);
        for (const char* storyboard : apCharacterPopInAnims) m_windows.hud.Stop(storyboard);
        // The new face waits for this end. CharacterExitFinished then asks the session again, so
        // after two quick changes the latest hero comes in.
        m_windows.hud.PlayThen<&PlayerPanel::CharacterExitFinished>(this, apCharacterPopOutAnims[former]);
    }
}

// The invitation and the hero's windows take turns: showing one side hides the other.
void PlayerPanel::ShowSlot(bool taken) const {
    m_windows.hud.SetVisible(taken);
    m_windows.score.SetVisible(taken);
    if (taken) return HideInvitation();
    m_windows.start.SetVisible(true);
    m_windows.start.Loop("Loop");
}

void PlayerPanel::HideInvitation() const {
    m_windows.start.SetVisible(false);
    m_windows.start.Stop("Loop");
}

void PlayerPanel::ShowCharacter() {
    // Asks the session and not m_shown, so the face fits the hero of this moment even when a
    // callback comes late.
    const CharacterType hero = HeroOfPlayer(m_player);
    if (hero < Session::ctNum) m_windows.hud.Play(apCharacterPopInAnims[hero]);
}

// Nobody waits for this one: without its window the face just stays.
void PlayerPanel::HideCharacter() {
    const auto finished = [](const char*, bool, void* self) {
        static_cast<PlayerPanel*>(self)->CharacterExitFinished();
    };
    // The storyboard holds a plain pointer to the panel, which must therefore stay where it is
    // until the end is reported.
    m_life.Play("Exit", {.cb = finished, .pCbData = this});
}

void PlayerPanel::CharacterExitFinished() {
    // Both a change of hero and HideCharacter lead here. If the player has a hero by now, his face
    // comes in and the windows below stay as they are.
    if (HeroOfPlayer(m_player) != ctInvalid) return ShowCharacter();
    const auto& [life, score, pressStart] = kOtherWindows[m_player];
    Session::CSessionData* session = Session::CSessionData::GetInstance();
    // With a health of 0 this invitation isn't shown, but the score and life windows are hidden
    // either way.
    if (session && session->GetPlayerData(m_player)->health != 0) {
        pressStart.SetVisible(true);
        pressStart.Loop("Loop");
    }
    score.SetVisible(false);
    life.SetVisible(false);
}

// The score

void PlayerPanel::UpdateScore(unsigned score) {
    const unsigned former = std::exchange(m_shown.m_displayScore, score);
    if (score == former) return;
    if (score > former) {
        // Taking the colour resets it, so it serves one rise. As a size_t, a negative type would
        // become huge and fail the range test too.
        const size_t hero = std::exchange(m_shown.m_scoreUpdateType, ctInvalid);
        m_windows.score.Play(hero < std::size(kOwnShardAnims) ? kOwnShardAnims[hero] : "UI_HUD_Score_Update");
    } else {
        m_windows.score.Play(kScoreLossAnims[m_player]);
    }
    SetScoreText(score);
}

void PlayerPanel::SetScoreText(unsigned value) const {
    // The longest value, 4,294,967,295, needs 13 characters and the closing zero.
    char text[32];
    UI::Utils::AddCommas(std::to_string(value).c_str(), text, sizeof text);
    for (const char* element : {"UI_HUD_Score", "UI_HUD_Score_Shadow", "UI_HUD_Score_Echo"}) {
        m_windows.score.SetText(element, text);
    }
}

// Changes the player's data itself. m_displayScore stays behind, so the next UpdateScore sees the
// rise, writes the text and plays its own storyboard in the score window.
void PlayerPanel::TriggerScoreUpdate(Session::PlayerData& data, unsigned amount) const {
    data.score += amount;
    m_windows.hud.Play("UI_HUD_Score_Update");
}

// Health

void PlayerPanel::UpdateHealth(const Session::PlayerData& data, bool silent) {
    if (data.maxHealth < 0 || data.characterType == ctInvalid || m_shown.m_healthTransitioning) return;
    // A negative maximum has been turned away above; it would put clamp's upper bound below its
    // lower one.
    const int health = std::clamp(data.health, 0, data.maxHealth);
    if (health == m_shown.m_targetHealth) return;
    MakeImportant(eImportant_Health);
    MoveHealthBar(health, data.maxHealth);
    if (health >= kLowHealth) {
        m_windows.hud.Stop("Low_Health");
        StopLowHealthSound();
        // MoveHealthBar has already moved m_targetHealth one step, so this asks whether the rise
        // has further to go. With ten hit points, a rise from 3 to 5 shows 4 first and plays this;
        // the step to 5 doesn't.
        if (m_shown.m_targetHealth < health) m_windows.hud.Play("Low_Health");
    } else if (!std::exchange(m_shown.mbPlayingLowPulse, true)) {
        if (!silent) StartHeartbeat();
        m_windows.hud.Loop("Low_Health");
    }
}

// It falls at once and rises tenth by tenth. Only with ten hit points does it come to rest.
void PlayerPanel::MoveHealthBar(int health, int full) {
    constexpr int kTenths = std::size(apHealthBarAnims);
    int& shown = m_shown.m_targetHealth;
    // Raised before the storyboard starts: if the end were reported at once, raising it afterwards
    // would block the bar for good.
    m_shown.m_healthTransitioning = true;
    if (health == full && shown == 0) {
        shown = full;
        m_windows.hud.Play("Low_Health", {.posOffset = 1});
        m_windows.hud.PlayThen<&PlayerPanel::HealthTransitionFinished>(this, "Healthbar_Fill");
        return;
    }
    const bool falls = health < shown;
    // Storyboards are picked by the lower end of the step. With a full of 10, a fall from 10 to 7
    // gives tenth 7 and plays "Healthbar80-70" forwards. A rise from 4 to 6 gives tenth 4, plays
    // "Healthbar50-40" backwards and shows 5; the next step shows 6. The clamp keeps a rise or
    // fall near the top within the ten entries, and a full of 0 avoids the division.
    const int tenth = full > 0 ? std::clamp(kTenths * std::min(health, shown) / full, 0, kTenths - 1) : 0;
    shown = falls ? tenth : tenth + 1;
    m_windows.hud.PlayThen<&PlayerPanel::HealthTransitionFinished>(
        this, apHealthBarAnims[tenth], {.mode = falls ? Plova::EAnimPlay_Forwards : Plova::EAnimPlay_Backwards});
}

void PlayerPanel::StartHeartbeat() {
    // A running loop is kept, so Show and UpdateHealth can both ask for it without doubling the
    // sound.
    if (mLowHealthPulseLoop) return;
    mLowHealthPulseLoop = Plova::UIManager::GetInstance()->PlaySound(UIGlobalStrings::sUILowHealthPulse);
}

void PlayerPanel::StopHeartbeat() {
    if (mLowHealthPulseLoop) mLowHealthPulseLoop->Stop(false);
    mLowHealthPulseLoop = nullptr;
}

// Clears the flag as well as the sound; with StopHeartbeat alone the next Show would start the
// beat again.
void PlayerPanel::StopLowHealthSound() {
    m_shown.mbPlayingLowPulse = false;
    StopHeartbeat();
}

// The combo bar

void PlayerPanel::UpdateComboMeter(Session::PlayerData& data) {
    // While the bar moves, m_OldInnerComboInterp holds the place it is heading for. The next move
    // starts there and covers all that has changed since.
    if (m_shown.m_InnerComboBarTransitioning) return;
    const float full = Settings::CSettingsManager::GetValue(Settings::realHitCounterMaximum);
    const float to = full > 0 ? data.hitCountMeter / full : 0;
    // What a level begins with was paid when it was earned.
    if (!std::exchange(m_shown.m_knowsCombo, true)) m_shown.m_LastExclamation = TruncToInt(kQuarters * to) - 1;
    // If a level begins with 0.6 of the bar, m_LastExclamation is now 2 - 1 = 1, so quarters 0 and
    // 1 count as paid.
    const float from = std::exchange(m_shown.m_OldInnerComboInterp, to);
    if (to == from) return;

    const bool rises = to > from;
    if (rises) {
        RaiseCombo(data, from, to);
    } else if (to < 1 && std::exchange(m_shown.m_PlayingComboElectric, false)) {
        // The flag fell in the condition above, so a charged bar announces its loss once, however
        // many further falls follow.
        FadeElectric(0);
        PlayInZone(UIGlobalStrings::UISpecialAttackDepleted);
    }
    // Positions in a backward play count from the full end: a fall from 0.75 to 0.25 runs from
    // 0.25 to 0.75 of it. A meter above its maximum is held at 1.
    const auto alongPlay = [rises](float share) { return std::clamp(rises ? share : 1 - share, 0.0f, 1.0f); };
    m_shown.m_InnerComboBarTransitioning = true;
    m_windows.hud.PlayThen<&PlayerPanel::InnerComboBarTransitionFinished>(
        this, "Combobar_Dark",
        {.mode = rises ? Plova::EAnimPlay_Forwards : Plova::EAnimPlay_Backwards,
         .posOffset = alongPlay(from),
         .useTargetTime = true,
         .targetTime = alongPlay(to)});
}

// The quarter that is left pays, once in a level.
void PlayerPanel::RaiseCombo(Session::PlayerData& data, float from, float to) {
    constexpr unsigned kBonus[kQuarters] = {100, 500, 1000, 5000};
    // The cap keeps a bar that was already full inside kBonus. A rise from 0.2 to 0.6 leaves
    // quarter 0 and pays 100; one rise pays one bonus at most, even when it passes two quarters.
    const int left = std::min(TruncToInt(kQuarters * from), kQuarters - 1);
    if (left < TruncToInt(kQuarters * to) && left > m_shown.m_LastExclamation) {
        // Falling back doesn't lower this, so climbing through the same quarter again pays
        // nothing.
        m_shown.m_LastExclamation = left;
        TriggerScoreUpdate(data, kBonus[left]);
    }
    MakeImportant(eImportant_Combo);
    if (to < 1) return;
    m_windows.hud.Stop("Electric_animation_fadeout");  // its end would put the new light out
    m_windows.hud.Loop("Electric animation");
    m_shown.m_PlayingComboElectric = true;
    PlayInZone(Settings::CSettingsManager::GetString(Settings::stringSpecialAttackReady));
    PlayInZone(UIGlobalStrings::UISpecialAttackReady);
}

void PlayerPanel::ComboBarInitialise() {
    m_windows.hud.Play("Combo_bar_initial");
    for (const char* frame : {"frame_01", "frame_02", "frame_03", "frame_04"}) {
        m_windows.hud.SetElementVisible(frame, false);
    }
    m_shown.m_PlayingComboElectric = false;
    // Starts the fade at its far end, so the light is out without being seen to dim.
    FadeElectric(1);
    // Needs no callback: m_InnerComboBarTransitioning isn't raised here, and the first Update can
    // move the bar straight away.
    m_windows.hud.Play("Combobar_Dark", {.useTargetTime = true, .targetTime = 0});
}

void PlayerPanel::FadeElectric(float from) {
    m_windows.hud.PlayThen<&PlayerPanel::ElectricComboBarTransitionFinishedNoReset>(this, "Electric_animation_fadeout",
                                                                                    {.posOffset = from});
}

void PlayerPanel::ElectricComboBarTransitionFinishedNoReset() {
    // The loop runs on beneath the fade and stops only now, so the light dims instead of breaking
    // off.
    m_windows.hud.Stop("Electric animation");
    m_shown.m_PlayingComboElectric = false;
}

void PlayerPanel::MakeImportant(eImportant what) {
    // One storyboard serves both directions, so asking twice for the same side must not play it
    // again.
    if (std::exchange(m_shown.m_Important, what) == what) return;
    m_windows.hud.Play("size swapper test",
                       {.mode = what == eImportant_Health ? Plova::EAnimPlay_Backwards : Plova::EAnimPlay_Forwards});
}

void PlayerPanel::UpdateSpecialAttacks(unsigned count) {
    // The count moves by one per call. A fall from 3 to 0 takes three Updates and plays nothing; a
    // rise from 0 to 3 plays the sequence three times, each after the last has ended.
    unsigned& shown = m_shown.m_displaySpecialAttacks;
    if (m_shown.m_SpecialAttacksTransitioning || shown == count) return;
    if (shown > count) {
        --shown;
        return;
    }
    ++shown;
    m_shown.m_SpecialAttacksTransitioning = true;
    m_windows.hud.PlayThen<&PlayerPanel::SpecialAttacksTransitionFinished>(this, "Super Attack Icon Sequence");
}

}  // namespace UIComponents
