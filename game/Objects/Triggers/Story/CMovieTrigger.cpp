/*
 * Plays a movie in place of the game and brings the game back afterwards. A trigger only prepares:
 * mReadyToTrigger is set, and Update waits for menus and music before MovieStart creates the clip.
 * From then on PlayFrame advances it each frame until it stops or is skipped, sets mWaitingToEnd,
 * and calls MovieEnd one frame later. MovieEnd also serves a movie that couldn't start, so that
 * whoever waits for the end gets it either way.
 */
#include "game/Objects/Triggers/Story/CMovieTrigger.h"

#include "game/Controllers/PadMsgs.h"
#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/Screens/Films/CSubtitleManager.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace Movie {

using HUD::eFC_MovieTrigger, HUD::gScreenFader;

RWS::CEventId QueryMovieActive;

static constexpr float kMovieFadeSeconds = 1, kLongestWaitForMusic = 0.5f;

static void ShowLevelHud(bool show) {
    if (auto* hud = UIComponents::CUIHud::GetInstance()) hud->SetVisible(show);
}

static bool ExistsInArchives(const char* movie) { return RWS::FileSystem::Exists(movie, nullptr, false, true); }

const RWS::ClassId CMovieTrigger::kClassId = RWS::CClassFactory::Registrar<CMovieTrigger>("CMovieTrigger");

const RWS::AttributeTable<CMovieTrigger> CMovieTrigger::kAttributes = {
    {0, &CMovieTrigger::m_Msg_Trigger, &CMovieTrigger::HandleTrigger},
    {1, &CMovieTrigger::m_Msg_OnFinished},
    {2, &CMovieTrigger::ReadName4x3},
    {3, &CMovieTrigger::ReadName16x9},
    {5, &CMovieTrigger::mStartBlack},
    {6, &CMovieTrigger::ReadEndFadeMode},
    {7, &CMovieTrigger::m_allowSkip},
    {RWS::iMsgRenderPrepared, &CMovieTrigger::Update, 0xFFFF},  // the movie lies under all else that is drawn there
    {RWS::iMsgDoRender, &CMovieTrigger::PauseUnderMenus},
    {QueryMovieActive, "QueryMovieActive", &CMovieTrigger::AnswerActive},
};

CMovieTrigger::~CMovieTrigger() {
    Triggers::Activator::SetGlobalEnabled(true);
    if (!mpMovieClip && !mReadyToTrigger) return;
    // It goes in the midst of its work: who has heard of the start must not wait for the end for ever.
    RWS::SendMsg("MovieEnd");
    RWS::SendMsg("MsgDisableCutsceneVisibility");
    // While it only waits, the game is paused and the screen black just with mStartBlack; with a
    // clip the pause is on in any case. Without either there is nothing more to undo.
    if (!mpMovieClip && !mStartBlack) return;
    Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    gScreenFader.FadeIn(eFC_MovieTrigger, kMovieFadeSeconds);
    InputDevices::CWiiControlBehaviour::EnableAutoDisconnect(true);
}

void CMovieTrigger::ReadEndFadeMode(const RWS::CAttributeCommand& command) {
    const uint32_t mode = command.GetAs_RwUInt32();
    RWS_ASSERT(mode < efmNum, "Invalid end fade mode");
    m_endFadeMode = mode < efmNum ? static_cast<EndFadeMode>(mode) : efmNone;
}

void CMovieTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

// Falls back to the placeholder when the movie for this screen shape isn't there. MovieStart
// checks the result again, as the placeholder may be missing as well.
const char* CMovieTrigger::GetMovieName() const {
    const char* name =
        (Camera::CCameraDirector::Instance()->GetWideScreenMode() ? mpMovieName16x9 : mpMovieName4x3).c_str();
    if (ExistsInArchives(name)) return name;
    RWS_WARNING("Can't play " << name << " movie!");
    return sc_placeholderMovie;
}

void CMovieTrigger::HandleTrigger() {
    // Further triggers are dropped while a movie waits or plays; MovieEnd opens the way again.
    if (std::exchange(mbReceivedTriggerMessage, true)) return;
    RWS::SendMsg("MsgEnableCutsceneVisibility");
    MovieInit();
}

void CMovieTrigger::MovieInit() {
    RWS_ASSERT(!mpMovieClip, "Movie clip should be null!");
    DesignerDebug::Output(DesignerDebug::Green, "MovieTrigger[%s]: Received Trigger: %s", GetDebugName(),
                          m_Msg_Trigger.GetName());
    Triggers::Activator::SetGlobalEnabled(false);
    // Without a black start the game stays visible and isn't paused here; MovieStart pauses it.
    if (mStartBlack) {
        gScreenFader.SetFadedOut(eFC_MovieTrigger);
        Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    }
    mReadyToTrigger = true;
    mWaitingToEnd = false;
    m_bailOutTimer = kLongestWaitForMusic;
    ShowLevelHud(false);
    RWS::SendMsg("MovieStart");
}

void CMovieTrigger::Update(const RWS::MainLoop::sUpdateData& frame) {
    if (mReadyToTrigger) {
        // The zone's activation clears the same bit.
        if (mStartBlack) Pause::gPauseManager.SetPaused(Pause::ePC_Default);
        // The order matters: as long as menus hold it back, WaitsForMusic isn't called and its
        // time doesn't run down.
        if (!WaitsForMenus() && !WaitsForMusic(frame.FrameTick)) MovieStart(GetMovieName());
    }
    // No else: a clip that has just been created gets its first frame in the same update.
    if (mpMovieClip) PlayFrame();
    if (!mpMovieClip) Triggers::Activator::SetGlobalEnabled(true);
}

// It would play behind one that opens now, and the game would go on behind the movie when that one closes.
bool CMovieTrigger::WaitsForMenus() const {
    const UIScreenManager& screens = *UIScreenManager::GetInstance();
    const auto isMenu = [](EScreen screen) { return screen != EScreen_FrontEndDisabled; };
    return mIsPaused || isMenu(screens.GetCurrentScreen()) || isMenu(screens.GetPendingScreen());
}

// Gives the music half a second to end, then starts regardless. With frames of 0.2 seconds the
// timer goes to 0.3, 0.1 and -0.1, the music being asked each time; the fourth call returns false
// without asking.
bool CMovieTrigger::WaitsForMusic(float seconds) {
    if (m_bailOutTimer <= 0) return false;
    m_bailOutTimer -= seconds;
    return Audio::Manager::Instance()->IsMusicPlaying();
}

void CMovieTrigger::MovieStart(const char* name) {
    RWS_ASSERT(!mpMovieClip, "Movie clip should be null!");
    DesignerDebug::Output(DesignerDebug::Pink, "MovieTrigger[%s]: Starting Movie", GetDebugName());
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    InputDevices::CWiiControlBehaviour::EnableAutoDisconnect(false);
    mReadyToTrigger = false;
    Audio::Manager& audio = *Audio::Manager::Instance();
    audio.SetMixerSettings(audio.GetMixerSettings("FMV"), false, true);
    ShowLevelHud(false);

    IPlayer* player = HUD::Manager::GetInst()->GetMoviePlayer();
    if (player && g_enableMovies && ExistsInArchives(name))
        mpMovieClip = OwnedPtr(player->CreateClip(name, ePlaybackAuto));
    // No player, movies switched off, a missing file and a failed creation all end up here.
    if (!mpMovieClip) {
        RWS_WARNING("Can't play " << name << " movie!");
        // No first picture will come to lift the black.
        if (mStartBlack && m_endFadeMode == efmNone) gScreenFader.FadeIn(eFC_MovieTrigger, kMovieFadeSeconds);
        // Lifts the pause set above and sends m_Msg_OnFinished, so a script goes on without the
        // movie.
        return MovieEnd();
    }
    mpMovieClip->SetLooping(false);
    // The zone isn't drawn behind the movie; MovieEnd turns it on again.
    CZoneManager::GetInstance()->SetRenderZone(false);
    m_playData.m_curFrame = 0;
    UI::CSubtitleManager::Instance()->Start(name, nullptr, false, UI::cTimeOut, GetMovieTimer);
}

void CMovieTrigger::PlayFrame() {
    mpMovieClip->DoNextFrame();
    GetPlayData(mpMovieClip.get(), &m_playData);
    const bool showsPictures = mpMovieClip->GetStatus() == ePlaying;
    // The black of the start is lifted only once the clip is playing. mWaitingToEnd keeps this
    // from lifting the black of the end too, as a skipped clip may still be playing one frame
    // later.
    if (mStartBlack && showsPictures && gScreenFader.IsFlagSet(eFC_MovieTrigger) && !mWaitingToEnd) {
        gScreenFader.ForceFadeIn(kMovieFadeSeconds);
    }
    if (mWaitingToEnd) return MovieEnd();
    // A stopped clip and a skipped one take the same way out.
    if (!IsSkipped() && mpMovieClip->GetStatus() != eStopped) return;
    // The picture is black a frame before the game comes back.
    if (m_endFadeMode != efmNone) gScreenFader.SetFadedOut(eFC_MovieTrigger);
    if (m_endFadeMode == efmFadeIn) gScreenFader.FadeIn(eFC_MovieTrigger, kMovieFadeSeconds);
    mWaitingToEnd = true;
}

bool CMovieTrigger::IsSkipped() const {
    if (!m_allowSkip || mIsPaused) return false;
    constexpr uint32_t kBoth = EButton_Accept | EButton_Cancel;
    InputDevices::GetPadButtons pad{0};
    RWS::SendMsg(InputDevices::GetPadButtonsEvent, &pad);
    // Accept and Cancel must be held together, while Escape is enough alone. The buttons start at
    // 0, so a question that nobody answers doesn't skip. While paused it returns earlier, so that
    // presses in a menu don't count.
    return (pad.buttons & kBoth) == kBoth || pad.buttons & EButton_Escape;
}

void CMovieTrigger::MovieEnd() {
    // Goes first, so that those who hear the messages below and ask with QueryMovieActive no
    // longer find this movie active.
    mpMovieClip.reset();
    RWS::SendMsg("IGC_EnableBorder", RWS::MsgWordFromInt(false));
    CZoneManager::GetInstance()->SetRenderZone(true);
    Triggers::Activator::SetGlobalEnabled(true);
    RWS::SendMsg("MovieEnd");
    Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    if (m_endFadeMode == efmFadeIn) gScreenFader.FadeIn(eFC_MovieTrigger, kMovieFadeSeconds);
    InputDevices::CWiiControlBehaviour::EnableAutoDisconnect(true);
    RWS::SendMsg(m_Msg_OnFinished);
    RWS::SendMsg("MsgDisableCutsceneVisibility");
    // Cleared only after m_Msg_OnFinished has been sent: if that leads back to this trigger, it is
    // dropped instead of starting a movie in the midst of the clearing up.
    mbReceivedTriggerMessage = false;
    DesignerDebug::Output(DesignerDebug::Blue, "MovieTrigger[%s]: Movie End.  Sends: %s", GetDebugName(),
                          m_Msg_OnFinished.GetName());

    Audio::Manager& audio = *Audio::Manager::Instance();
    // Only a mixer that is still the movie's is replaced; one that a listener has set during the
    // messages above stays.
    if (audio.GetCurrentMixer() == audio.GetMixerSettings("FMV")) {
        audio.SetMixerSettings(audio.GetMixerSettings("Default"), false, true);
    }
    // With another screen still active, the level's display stays hidden.
    if (!UIScreenManager::GetInstance()->GetUIActive()) ShowLevelHud(true);
    UI::CSubtitleManager::Instance()->Stop(GetMovieName());
}

void CMovieTrigger::PauseUnderMenus() {
    const bool paused = IsHomeMenuOpen() || UIScreenManager::GetInstance()->GetPauseMenuActive() ||
                        HUD::UI_Manager::PadStatus::Disconnected();
    // The clip is told only when the state changes. mIsPaused is kept up to date without a clip
    // too, since WaitsForMenus holds the start back by it.
    if (std::exchange(mIsPaused, paused) != paused && mpMovieClip) mpMovieClip->Pause(paused);
}

void CMovieTrigger::AnswerActive(RWS::CMsg& msg) {
    // Writes true or nothing: several triggers may answer the same question, and an idle one must
    // not wipe out another's yes. Whoever asks has to begin with false.
    if (msg.pData && (mReadyToTrigger || mpMovieClip)) *static_cast<bool*>(msg.pData) = true;
}

}  // namespace Movie
