/*
 * Plays the credits movie and, five seconds after activation, rolls the names. PreActivate only
 * links the render message and sets a flag; the first such message makes the clip, and from then
 * on each one advances it by a frame. A stopped clip, a missing file or the accept button leads to
 * MovieEnd, which cleans up and asks for the map. StopMovie undoes what StartMovie and CreateClip
 * set up, and mbExiting lets it do so once for each start.
 */
#include "game/UI/Screens/Start/CreditsScreen.h"

#include <utility>

#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Credits.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"

static constexpr char kCreditsMovie[] = "FMV/creditmovie.mo";
static constexpr float kRollDelaySeconds = 5;

CreditsScreen::CreditsScreen()
    : WiiUIScreen("credits", "UI_Credits.xaml", EScreen_Credits, EScreen_FrontEndDisabled, false),
      mCreditsDelayTimer(kRollDelaySeconds) {}

// StopMovie sets the pointer to null, so this frees a clip only if the screen goes without having
// been stopped.
CreditsScreen::~CreditsScreen() { delete mpMovieClip; }

void CreditsScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    SetElementVisible("Credits", false);
    StartMovie();
}

// Also when another screen was asked for in the midst of the movie.
void CreditsScreen::PostExit() {
    StopMovie();
    WiiUIScreen::PostExit();
}

void CreditsScreen::OnActivate(int) { mCreditsDelayTimer = kRollDelaySeconds; }

void CreditsScreen::OnDeactivate(int) {
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->SetCutsceneVisibilityOverride(0);
}

void CreditsScreen::StartMovie() {
    constexpr uint16_t kUnderAllElse = 0xFFFF;
    SetLinked(RWS::iMsgRenderPrepared, true, kUnderAllElse);
    InputDevices::CWiiControlBehaviour::EnableAutoDisconnect(false);
    Audio::Manager::Instance()->StopMusic(0);  // the bill's dance would be back behind the movie
    UI::SetMixer("FMV");
    mbExiting = false;
    mbWaitingToStart = true;
}

void CreditsScreen::HandleEvents(RWS::CMsg& msg) {
    WiiUIScreen::HandleEvents(msg);
    if (!(msg == RWS::iMsgRenderPrepared)) return;
    // The flag falls before the attempt, so a failed one isn't repeated at the next message.
    if (std::exchange(mbWaitingToStart, false)) CreateClip();
    if (!mpMovieClip) return;
    mpMovieClip->DoNextFrame();
    // Has to come last in here, as MovieEnd deletes the clip.
    if (mpMovieClip->GetStatus() == Movie::eStopped) MovieEnd();
}

void CreditsScreen::CreateClip() {
    HUD::gScreenFader.FadeIn(HUD::eFC_ArcadeMap | HUD::eFC_CreditsScreen, 1);
    if (!RWS::FileSystem::Exists(kCreditsMovie)) {
        RWS_WARNING("Can't play " << kCreditsMovie << " movie!");
        return MovieEnd();
    }
    Movie::IPlayer* player = HUD::Manager::GetInst()->GetMoviePlayer();
    mpMovieClip = player ? player->CreateClip(kCreditsMovie, Movie::ePlaybackAuto) : nullptr;
    // Without a player or a clip the screen stays, and the names still roll, until the player
    // accepts.
    if (!mpMovieClip) return;
    mpMovieClip->SetLooping(false);
    CZoneManager::GetInstance()->SetRenderZone(false);
}

void CreditsScreen::Update(float seconds) {
    // The names are started once: with ticks of 0.5 s the tenth brings 5 to 0, and the eleventh
    // returns here.
    if (mbExiting || mCreditsDelayTimer <= 0) return;
    mCreditsDelayTimer -= seconds;
    if (mCreditsDelayTimer <= 0) HUD::Credits::Play(true);
}

void CreditsScreen::OnButtonAccept() {
    if (mbExiting) return;
    UI::PlayMenuSound("AFX_UI_menu/AFX_UI_menu_confirm");
    MovieEnd();
}

void CreditsScreen::StopMovie() {
    // The flag is true before the first StartMovie and after each stop, so PostExit does nothing
    // here when MovieEnd came first.
    if (std::exchange(mbExiting, true)) return;
    mbWaitingToStart = false;
    SetLinked(RWS::iMsgRenderPrepared, false);
    delete std::exchange(mpMovieClip, nullptr);
    RWS::SendMsg("IGC_EnableBorder", RWS::MsgWordFromInt(false));
    CZoneManager::GetInstance()->SetRenderZone(true);
    RWS::SendMsg("MovieEnd");
    InputDevices::CWiiControlBehaviour::EnableAutoDisconnect(true);
    UI::SetMixer("UI");
    HUD::Credits::EndSequence();
}

// The map takes the black back, or its loading screen does.
void CreditsScreen::MovieEnd() {
    StopMovie();
    HUD::gScreenFader.SetFadedOut(HUD::eFC_LoadingScreen);
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Main);
}
