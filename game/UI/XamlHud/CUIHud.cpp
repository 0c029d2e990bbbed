/*
 * Turns messages and the session's data into what the display shows. HandleEvents hands ticks to
 * Update and looks up other messages in kHeard, whose lambdas call the panels or the methods here.
 * Update passes the players' data to their panels, pulses a low life, counts the finds up to the
 * session's numbers and then serves the boss bar, the keeper and the hints. Visibility depends on
 * a wish, a lock and a counted cutscene override. Load has to run before there is anything to see,
 * and the trials' banners need LoadDiveziVarozeAssets first.
 */
#include "game/UI/XamlHud/CUIHud.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/ProgressTracking/CCutscenesTracker.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UICore/Utils.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/Debug/HudDebugMenu.h"

namespace UIComponents {

using Session::CSessionData;
using Session::SharedData;

namespace {

// The row number is also the index into m_displayFinds, so the two must keep one order. The total
// in outOf is fixed text and isn't compared with the count.
constexpr struct {
    unsigned SharedData::*count;
    const char *storyboard, *text, *outOf;
} kFinds[] = {
    {&SharedData::eggs, "UI_PICKUPS_EGG", "UIHUDPickUpEggCount", "/8"},
    {&SharedData::jigsawPieces, "UI_PICKUPS_JIGSAW", "UIHUDPickUpJigsawCount", "/8"},
    {&SharedData::goldenEggs, "UI_PICKUPS_GOLDENEGG", "UIHUDPickUpJigsawCount1", "/1"},
};

// Indexed by the enum Banner: a row must stand where its enumerator does, or a banner would play
// one storyboard and report the end of another.
constexpr struct {
    const char *storyboard, *finished;
} kBanners[] = {
    {"Intro", "TTIntroFinished"},
    {"WaveComplete", "TTWaveCompleteFinished"},
    {"WaveStart", "TTWaveStartFinished"},
    {"GameOver", "TTGameOverFinished"},
    {"Congratulations", "CongratulationsFinished"},
};

// Indexed by mTTRegion, so regions 0 to 4 have a picture.
constexpr const char* TT_Arena_Start[] = {"TT_Arena_Start_01", "TT_Arena_Start_02", "TT_Arena_Start_03",
                                          "TT_Arena_Start_04", "TT_Arena_Start_05"};

// The shadow is a text element of its own, so both must be written together or the old number
// would show behind the new one.
void SetCounterText(HudWindow window, const std::string& element, const std::string& text) {
    window.SetText(element.c_str(), text.c_str());
    window.SetText((element + "_shadow").c_str(), text.c_str());
}

// Also false without a session, so callers needn't check for one first.
bool IsPlaying(unsigned player) {
    CSessionData* session = CSessionData::GetInstance();
    return session && session->GetPlayerData(player)->characterType != Session::ctInvalid;
}

void ReportReboot() {
    static bool reported = false;
    // The exchange sets the flag as it tests it, so repeated messages give a single warning.
    if (!std::exchange(reported, true)) RWS_WARNING("received EmergencyReboot msg, attempted to reset");
}

}  // namespace

const RWS::ClassId CUIHud::kClassId = RWS::CClassFactory::Registrar<CUIHud>("CUIHud");

// Row i belongs to m_heard[i]. A new row needs kNumHeard raised with it; a count larger than the
// table would leave rows with a null name and a null answer. The payload arrives as a bare
// pointer: "StartFMAEvent" carries its truth value in the pointer itself, while the boss messages
// carry an address.
const CUIHud::Heard CUIHud::kHeard[] = {
    {"MsgShowHUD", nullptr, [](CUIHud& self, void*) { self.SetVisible(1); }},
    {"MsgHideHUD", nullptr, [](CUIHud& self, void*) { self.SetVisible(0); }},
    {"MsgEnableCutsceneVisibility", "void", [](CUIHud& self, void*) { self.SetCutsceneVisibilityOverride(1); }},
    {"MsgDisableCutsceneVisibility", "void", [](CUIHud& self, void*) { self.SetCutsceneVisibilityOverride(0); }},
    {"EmergencyReboot", "void", [](CUIHud&, void*) { ReportReboot(); }},
    {"ZoneActivate", nullptr, [](CUIHud& self, void*) { self.EnterZone(); }},
    {"StartFMAEvent", "RwBool", [](CUIHud& self, void* playing) { self.mbFMAPlaying = playing != nullptr; }},

    {"BossHUDOn", "CCharacterBehaviour*",
     [](CUIHud& self, void* boss) { self.mBossBar.Begin(static_cast<Characters::CCharacterBehaviour*>(boss)); }},
    {"BossHUDOff", "CCharacterBehaviour*", [](CUIHud& self, void* boss) { self.mBossBar.End(boss); }},
    {"ActivateBossHUD", "CCharacterBehaviour*",
     [](CUIHud& self, void* boss) { self.mBossBar.SetVulnerable(boss, true); }},
    {"DeactivateBossHUD", "CCharacterBehaviour*",
     [](CUIHud& self, void* boss) { self.mBossBar.SetVulnerable(boss, false); }},

    {"MsgShowKeeper", "KeeperData*",
     [](CUIHud& self, void* data) {
         const auto* words = static_cast<const KeeperData*>(data);
         if (words) self.mKeeper.ShowKeeper(words->pTitleID, words->pBodyID, false);
     }},
    {"MsgShowTutorialText", "KeeperData*",  // whatever its format says
     [](CUIHud& self, void* data) {
         if (data) self.mTutorialBox.ShowTutorial(static_cast<const TutorialData*>(data));
     }},

    {"TTTriggerIntro", nullptr, [](CUIHud& self, void*) { self.ShowIntro(); }},
    {"TTTriggerWaveComplete", nullptr, [](CUIHud& self, void*) { self.ShowBanner<WaveComplete>(); }},
    {"TTTriggerWaveStart", nullptr, [](CUIHud& self, void*) { self.ShowBanner<WaveStart>(); }},
    {"TTTriggerGameOver", nullptr, [](CUIHud& self, void*) { self.ShowGameOver(); }},
    {"TriggerCongratulations", nullptr, [](CUIHud& self, void*) { self.ShowBanner<Congratulations>(); }},
};

CUIHud::CUIHud() {
    RWS_ASSERT(!s_pInstance, "CUIHud may have only one instance\n");
    s_pInstance = this;
    for (size_t i = 0; i < kNumHeard; ++i) ReplaceLinkedMsg(m_heard[i], kHeard[i].name, kHeard[i].format);
    for (size_t i = 0; i < kNumBanners; ++i) RegisterMsg(m_bannerFinished[i], kBanners[i].finished);
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
}

// The windows' storyboards would call back.
CUIHud::~CUIHud() {
    // Windows are known by name and not by owner, so an instance that is no longer the registered
    // one must leave them alone: they are in use by its successor.
    if (s_pInstance != this) return;
    s_pInstance = nullptr;
    if constexpr (kDeveloper) HudDebugMenu::Close();
    StopLowHealthSound();
    for (const PlayerPanel& player : mPlayers) {
        const auto& [root, hud, pickups, score, start] = player.GetWindows();
        for (HudWindow window : {root, hud, pickups, score, start}) window.Remove();
    }
    for (HudWindow window : {KeeperPanel::kWindow, cUITutorialBox::kWindow, kTimer, BossBar::kWindow, kBossIntro,
                             scUICongratulationsWindow, scTTOverlayWindow}) {
        window.Remove();
    }
}

void CUIHud::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgRunningTick || msg == RWS::iMsgPausedTick) {
        if (msg.pData) Update(static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick);
        return;
    }
    for (size_t i = 0; i < kNumHeard; ++i) {
        // The first matching row ends the search, so a name listed twice would be answered once.
        if (msg == m_heard[i]) return kHeard[i].answer(*this, msg.pData);
    }
}

void CUIHud::Load() {
    for (const PlayerPanel& player : mPlayers) player.Load();
    // The timer and the boss bar are loaded into elements of the first player's root, which is why
    // the panels are loaded before them.
    const HudWindow root = mPlayers[0].GetWindows().root;
    KeeperPanel::kWindow.Load("UI_HUD_Shimmer.xaml");
    cUITutorialBox::kWindow.Load("UI_TutorialsText.xaml");
    kTimer.Load("UI_HUD_Timer.xaml", root, "Timer");
    BossBar::kWindow.Load("UI_HUD_Boss.xaml", root, "BossHealth");
    kBossIntro.Load("UI_HUD_BossIntro.xaml");  // in no element: it is also shown while the rest is hidden
    scUICongratulationsWindow.Load("UI_Congratulations.xaml");
    for (HudWindow window : {kTimer, BossBar::kWindow, kBossIntro, scUICongratulationsWindow}) window.SetVisible(false);

    Reset();
    SetVisible(0);
    mBossBar.Forget();
    mKeeper.SetKeeperPosDown();
    // The lock comes after SetVisible(0). Under the lock SetVisible would only note the wish, and
    // the freshly loaded panels would not be hidden.
    SetHudVisibilityLock(true);
    if constexpr (kDeveloper) HudDebugMenu::Open(mPlayers);
}

void CUIHud::Reset() {
    for (PlayerPanel& player : mPlayers) {
        player.Reset();
        // This counter isn't among kFinds, so SetCollectedText below doesn't reach it and it is
        // put to zero by hand.
        SetCounterText(player.GetWindows().pickups, "UIHUDPickUpCrystalCount", "0");
    }
    mKeeper.Forget();
    for (size_t find = 0; find < kNumFinds; ++find) {
        m_displayFinds[find] = 0;
        SetCollectedText(find);
    }
    cUITutorialBox::kWindow.SetVisible(false);
}

// Drops what belonged to the zone before, then shows the display unless a movie or another screen
// has the picture. The counters are synchronised so that finds made earlier aren't celebrated
// again.
void CUIHud::EnterZone() {
    StopLowHealthSound();
    mBossBar.Forget();
    const bool inMovie = ProgressTracking::CCutscenesTracker::GetInstance()->IsInMovie();
    if (!inMovie && !UIScreenManager::GetInstance()->GetUIActive()) SetVisible(1);
    for (PlayerPanel& player : mPlayers) player.ResetPlayer();
    SyncCountersWithSessionData();
}

void CUIHud::SyncCountersWithSessionData() {
    CSessionData* session = CSessionData::GetInstance();
    if (!session) return;
    // Takes the session's counts as already shown. UpdatePickups plays a storyboard only where the
    // session is ahead, so none plays for these.
    for (size_t find = 0; find < kNumFinds; ++find)
        m_displayFinds[find] = session->GetSharedData()->*kFinds[find].count;
}

void CUIHud::Update(float dt) {
    if (std::exchange(forceHUDon, false)) {
        mCutsceneVisibilityOverride = true;
        // A count of 1 lets the single call below reach 0, however many cutscenes were holding the
        // display. From a depth of 3 it goes to 1, then 0, and the normal ending runs.
        mCutsceneVisibilityCounter = 1;
        SetCutsceneVisibilityOverride(0);
    }
    // Without a session the players' corners and the finds stay as they are, while the boss bar,
    // the keeper and the hints go on.
    if (CSessionData* session = CSessionData::GetInstance()) {
        for (unsigned player = 0; player < kNumPlayers; ++player) {
            Session::PlayerData& data = *session->GetPlayerData(player);
            mPlayers[player].Update(data, mCutsceneVisibilityOverride || mHudVisibilityLocked);
            UpdateLowHealthPulse(player, data, dt);
        }
        UpdatePickups(*session);
    }
    mBossBar.UpdateBossHealth();
    // Asked for in each tick, but KeeperPanel plays a move only when the position changes. The
    // keeper makes room for the boss bar and also moves up during a scripted camera.
    mBossBar.IsOnScreen() || mbFMAPlaying ? mKeeper.SetKeeperPosUp() : mKeeper.SetKeeperPosDown();
    mKeeper.UpdateKeeper(dt);
    mTutorialBox.Update(dt);
}

void CUIHud::UpdateLowHealthPulse(unsigned player, const Session::PlayerData& data, float dt) {
    constexpr float kPeriod = 1;
    // A pad without a character leaves before the shared warning is touched, so it can't clear the
    // one raised for the other player.
    if (data.characterType == Session::ctInvalid) return;
    const bool low = data.health < PlayerPanel::kLowHealth;
    const bool wasLow = std::exchange(m_lowHealthWarning, low);
    if (!low) return;
    // The first low tick sets the timer to 0 and so pulses at once. With one player and ticks of
    // 0.25 seconds, the next pulse comes four ticks later, when 1 has run down to 0.
    m_lowHealthTimer = wasLow ? m_lowHealthTimer - dt : 0;
    if (m_lowHealthTimer > 0) return;
    m_lowHealthTimer = kPeriod;
    mPlayers[player].PulseLife();
}

// Catches up by one find of each kind per tick. If 2 eggs are shown and the session has 5, the
// text goes through 3, 4 and 5 in three ticks, and the storyboard is started each time. A count
// that falls changes nothing here.
void CUIHud::UpdatePickups(CSessionData& session) {
    for (size_t find = 0; find < kNumFinds; ++find) {
        if (session.GetSharedData()->*kFinds[find].count <= m_displayFinds[find]) continue;
        mPlayers[0].GetWindows().pickups.Play(kFinds[find].storyboard);
        // The first panel plays whoever is in the game; the second joins in only when both players
        // are.
        if (IsPlaying(0) && IsPlaying(1)) mPlayers[1].GetWindows().pickups.Play(kFinds[find].storyboard);
        ++m_displayFinds[find];
        SetCollectedText(find);
    }
}

void CUIHud::SetCollectedText(size_t find) const {
    // Three eggs give "3/8". The text goes to both panels, whether or not their players are in the
    // game.
    const std::string text = std::to_string(m_displayFinds[find]) + kFinds[find].outOf;
    for (const PlayerPanel& player : mPlayers) SetCounterText(player.GetWindows().pickups, kFinds[find].text, text);
}

void CUIHud::SetVisible(int visible) {
    // The wish is stored before the early return, so one made during a cutscene isn't lost. The
    // old wish tells the panels whether this call changes anything.
    const bool wasWanted = std::exchange(mbWantsVisible, visible != 0);
    if (mCutsceneVisibilityOverride || mHudVisibilityLocked) return;
    for (PlayerPanel& player : mPlayers) visible ? player.Show(!wasWanted) : player.Hide(wasWanted);
    mKeeper.SetCovered(!visible);
}

void CUIHud::SetCutsceneVisibilityOverride(int on) {
    constexpr int kSuspiciousDepth = 20;
    // Cutscenes may overlap. Two starts and one end leave 1, and the display stays hidden; the
    // second end gives 0 and releases it. An end without a start stays at 0, so it can't swallow
    // the next start.
    mCutsceneVisibilityCounter = std::max(mCutsceneVisibilityCounter + (on ? 1 : -1), 0);
    static bool reported = false;
    if (mCutsceneVisibilityCounter >= kSuspiciousDepth && !std::exchange(reported, true)) {
        RWS_WARNING("Likely that hud visibility counter is screwed up!");
    }
    // Goes on only at a real change: the first start, or the end that brings the count to 0.
    if (mCutsceneVisibilityOverride == (on != 0) || (!on && mCutsceneVisibilityCounter > 0)) return;
    mCutsceneVisibilityOverride = on;
    // The end of a cutscene shows the panels only if they are wanted by then; otherwise they are
    // hidden once more.
    for (PlayerPanel& player : mPlayers) !on&& mbWantsVisible ? player.Show(true) : player.Hide(false);
    mKeeper.SetCovered(on);
}

void CUIHud::ShowCharacter(unsigned player, Session::CharacterType) {
    // A pad number beyond the players is ignored, here and in the two methods below.
    if (player < kNumPlayers) mPlayers[player].ShowCharacter();
}

void CUIHud::HideCharacter(unsigned player) {
    if (player < kNumPlayers) mPlayers[player].HideCharacter();
}

void CUIHud::SetNextScoreUpdateType(unsigned player, Session::CharacterType type) {
    if (player < kNumPlayers) mPlayers[player].SetNextScoreUpdateType(type);
}

void CUIHud::StopLowHealthSound() {
    for (PlayerPanel& player : mPlayers) player.StopLowHealthSound();
}

// Banners

void CUIHud::LoadDiveziVarozeAssets() {
    // A second call keeps the assets already held. After a failed stream the pointer stays null,
    // so a later call tries again.
    if (mDiveziVarozeTextureAssets) return;
    mDiveziVarozeTextureAssets = RWS::FileSystem::StreamFile("Tournament");
    if (!mDiveziVarozeTextureAssets) return;
    scTTOverlayWindow.Load("TTTextOverlay2.xaml");
    scTTOverlayWindow.SetVisible(false);
}

void CUIHud::ReleaseDiveziVarozeAssets() {
    // Cleared even when no assets are held, so that the next trial can show its "GameOver" banner.
    mGameOverReceived = false;
    if (!mDiveziVarozeTextureAssets) return;
    // The window goes before the textures it shows are dumped.
    scTTOverlayWindow.Remove();
    std::exchange(mDiveziVarozeTextureAssets, nullptr)->Dump();
    RWS::AssetTracker::Purge();
}

// Tells of the trials' overlay alone: the congratulations have their own window and don't count.
bool CUIHud::TextOverlayActive() const {
    return Plova::UIManager::GetInstance()->IsWindowVisible(scTTOverlayWindow.GetName());
}

void CUIHud::ShowIntro() {
    // A region past the table, or a picture that isn't found, leaves the element's texture as it
    // was, and the banner still plays.
    const bool known = mTTRegion < std::size(TT_Arena_Start);
    if (RwTexture* picture = known ? UI::Utils::FindTextureByName(TT_Arena_Start[mTTRegion]) : nullptr) {
        Plova::UIManager::GetInstance()->SetTexture(scTTOverlayWindow.GetName(), "IntroLevel", picture);
    }
    ShowBanner<Intro>();
}

void CUIHud::ShowGameOver() {
    // Repeated messages would restart the banner; the flag holds until ReleaseDiveziVarozeAssets.
    if (!std::exchange(mGameOverReceived, true)) ShowBanner<GameOver>();
}

// The banner is a template argument because PlayThen takes its callback as one, and so
// BannerFinished knows which banner has ended without any stored state.
template <CUIHud::Banner banner>
void CUIHud::ShowBanner() {
    constexpr HudWindow window = banner == Congratulations ? scUICongratulationsWindow : scTTOverlayWindow;
    window.Stop(kBanners[banner].storyboard);  // the end of an earlier run hides the window
    window.SetVisible(true);
    window.PlayThen<&CUIHud::BannerFinished<banner>>(this, kBanners[banner].storyboard);
}

template <CUIHud::Banner banner>
void CUIHud::BannerFinished() {
    // Nobody joins a trial that has begun.
    for (unsigned player = 0; banner == Intro && player < kNumPlayers; ++player) {
        // The loop's condition includes the banner, so only the end of "Intro" takes the
        // invitations away.
        if (!IsPlaying(player)) mPlayers[player].HideInvitation();
    }
    (banner == Congratulations ? scUICongratulationsWindow : scTTOverlayWindow).SetVisible(false);
    // Sent after the window is hidden: a listener that asks for the next banner while answering
    // would otherwise see it hidden again.
    RWS::SendMsg(m_bannerFinished[banner]);
}

}  // namespace UIComponents
