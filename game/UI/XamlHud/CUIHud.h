// The display of a level: the players' corners, what they have found, the boss's bar, keepers' words, hints and
// banners.
//
// Nobody tells it that a score has changed: it compares what it shows with the session's data in each tick, paused or
// not. All else comes as a message; the table in CUIHud.cpp lists them. Its windows are loaded once and then only
// shown, written into and played; where one is missing, whoever waits for it goes on at once.
//
// It is an entity of the stream "HUD", and hidden and locked until a level is started. Main thread only.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/UI/XamlHud/BossBar.h"
#include "game/UI/XamlHud/HudMsgs.h"
#include "game/UI/XamlHud/KeeperPanel.h"
#include "game/UI/XamlHud/PlayerPanel.h"
#include "game/UI/XamlHud/cUITutorialBox.h"

namespace RWS::AssetTracker {
class CAssetList;
}

namespace UIComponents {

class CUIHud : public CBaseBehaviour {
public:
    static CUIHud* GetInstance() { return s_pInstance; }  // null without one

    CUIHud();
    ~CUIHud() override;
    void HandleEvents(RWS::CMsg& msg) override;

    void Load();
    void Reset();  // for a new level

    // While it is locked or a cutscene hides it, the wish is only noted; the cutscene's end fulfils it.
    void SetVisible(int visible);
    void SetHudVisibilityLock(bool locked) { mHudVisibilityLocked = locked; }
    void SetCutsceneVisibilityOverride(int on);  // counted
    bool IsAnyCutsceneActive() const { return mCutsceneVisibilityOverride; }

    // By the player's pad. The face that comes is that of his data.
    void ShowCharacter(unsigned player, Session::CharacterType type);
    void HideCharacter(unsigned player);
    void SetNextScoreUpdateType(unsigned player, Session::CharacterType type);
    void StopLowHealthSound();

    void HideKeeper() { mKeeper.HideKeeper(); }
    void HideBossHealth() { mBossBar.HideBossHealth(); }

    // The trials' banners exist between these two.
    void LoadDiveziVarozeAssets();
    void ReleaseDiveziVarozeAssets();
    void SetTTRegion(unsigned region) { mTTRegion = region; }  // whose picture the first banner has
    bool TextOverlayActive() const;

private:
    static constexpr unsigned kNumPlayers = Session::CSessionData::kNumPlayers;
    static constexpr size_t kNumHeard = 18, kNumBanners = 5, kNumFinds = 3;
    static constexpr HudWindow kTimer{"timer"}, kBossIntro{"boss_intro"};
    static constexpr HudWindow scTTOverlayWindow{"TTOverlay"}, scUICongratulationsWindow{"CongratulationsText"};

    struct Heard {
        const char *name, *format;
        void (*answer)(CUIHud& self, void* payload);
    };
    enum Banner { Intro, WaveComplete, WaveStart, GameOver, Congratulations };

    void Update(float dt);
    void UpdateLowHealthPulse(unsigned player, const Session::PlayerData& data, float dt);
    void UpdatePickups(Session::CSessionData& session);
    void SetCollectedText(size_t find) const;
    void EnterZone();
    void SyncCountersWithSessionData();

    void ShowIntro();
    void ShowGameOver();
    template <Banner banner>
    void ShowBanner();
    template <Banner banner>
    void BannerFinished();

    static const RWS::ClassId kClassId;
    static const Heard kHeard[kNumHeard];
    static inline CUIHud* s_pInstance = nullptr;

    RWS::CEventId m_heard[kNumHeard], m_bannerFinished[kNumBanners];
    PlayerPanel mPlayers[kNumPlayers]{PlayerPanel(0), PlayerPanel(1)};
    BossBar mBossBar;
    KeeperPanel mKeeper;
    cUITutorialBox mTutorialBox;
    unsigned m_displayFinds[kNumFinds] = {};  // eggs, jigsaw pieces, golden eggs

    bool m_lowHealthWarning = false;  // one for both players
    float m_lowHealthTimer = 0;

    bool mbWantsVisible = false, mHudVisibilityLocked = false;
    bool mCutsceneVisibilityOverride = false;
    int mCutsceneVisibilityCounter = 0;
    bool mbFMAPlaying = false;

    RWS::AssetTracker::CAssetList* mDiveziVarozeTextureAssets = nullptr;
    unsigned mTTRegion = 0;
    bool mGameOverReceived = false;
};

}  // namespace UIComponents
