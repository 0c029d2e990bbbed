// One player's corner of the display: his hero's face, health, combo bar and score, or the invitation to join.
//
// It compares what it shows with his data in each tick. While a bar moves, the next change of that bar waits.
#pragma once

#include "game/ProgressTracking/CSessionData.h"
#include "game/UI/XamlHud/HudWindow.h"

namespace UIComponents {

class PlayerPanel {
public:
    struct Windows {
        HudWindow root, hud, pickups, score, start;
    };

    explicit PlayerPanel(unsigned player);
    const Windows& GetWindows() const { return m_windows; }

    void Load() const;
    void Reset();
    void ResetPlayer() { m_shown.m_targetHealth = 0; }  // the bar fills anew
    // A heartbeat that begins while `silent` is only heard from the next Show on.
    void Update(Session::PlayerData& data, bool silent);

    void Show(bool enter);
    void Hide(bool exit);
    void ShowCharacter();
    void HideCharacter();
    void HideInvitation() const;
    void PulseLife() const { m_life.Play("Hit"); }
    void StopLowHealthSound();
    void SetNextScoreUpdateType(Session::CharacterType type) { m_shown.m_scoreUpdateType = type; }

    static constexpr int kLowHealth = 3;  // below it

private:
    enum eImportant { eImportant_NOTSET, eImportant_Health, eImportant_Combo };

    struct Shown {
        Session::CharacterType m_displayCharacter = Session::ctInvalid;
        Session::CharacterType m_scoreUpdateType = Session::ctInvalid;  // whose colour the next rise has
        unsigned m_displayScore = 0, m_displaySpecialAttacks = 0;
        int m_targetHealth = 0;  // in tenths
        float m_OldInnerComboInterp = 0;
        int m_LastExclamation = -1;  // the highest quarter of the combo bar that has paid its bonus
        bool m_knowsCombo = false;
        eImportant m_Important = eImportant_NOTSET;
        bool m_healthTransitioning = false, m_InnerComboBarTransitioning = false;
        bool m_SpecialAttacksTransitioning = false;
        bool m_PlayingComboElectric = false, mbPlayingLowPulse = false;
    };

    void UpdateCharacter(Session::CharacterType type);
    void ShowSlot(bool taken) const;
    void CharacterExitFinished();

    void UpdateScore(unsigned score);
    void SetScoreText(unsigned value) const;
    void TriggerScoreUpdate(Session::PlayerData& data, unsigned amount) const;

    void UpdateHealth(const Session::PlayerData& data, bool silent);
    void MoveHealthBar(int health, int full);
    void HealthTransitionFinished() { m_shown.m_healthTransitioning = false; }
    void StartHeartbeat();
    void StopHeartbeat();

    void UpdateComboMeter(Session::PlayerData& data);
    void RaiseCombo(Session::PlayerData& data, float from, float to);
    void ComboBarInitialise();
    void FadeElectric(float from);
    void InnerComboBarTransitionFinished() { m_shown.m_InnerComboBarTransitioning = false; }
    void ElectricComboBarTransitionFinishedNoReset();
    void MakeImportant(eImportant what);

    void UpdateSpecialAttacks(unsigned count);
    void SpecialAttacksTransitionFinished() { m_shown.m_SpecialAttacksTransitioning = false; }

    unsigned m_player;
    Windows m_windows;
    HudWindow m_life;
    Shown m_shown;
    RWS::WeakPtr<Audio::EventSource> mLowHealthPulseLoop;
};

}  // namespace UIComponents
