/*
 * Offers a scrolling list of films and plays the chosen one, or all in turn. A click goes through
 * Request, which lets the window play its animation, to StartFMVentryNo, which blackens the
 * picture and calls up the empty screen. From then on the render message does the work: it waits
 * for that screen, calls MovieStart once and PlayFrame for each picture, until MovieEnd starts the
 * next film or brings the list back. Films are passed around as places in m_entriesAvail, not as
 * numbers in the table of all.
 */
#include "game/UI/Screens/Films/FMV_Viewer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Locale/Locale.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/PadPresses.h"
#include "game/UI/PlayThen.h"
#include "game/UI/Screens/Films/CSubtitleManager.h"
#include "game/UI/Screens/Films/FMV_Movies_Strings.h"
#include "game/UI/UIScreenManager.h"

using namespace FMV_Movies_Strings;
using HUD::eFC_MovieTrigger, HUD::gScreenFader;

static constexpr int kListLines = 10;
// The order matters: m_scrollButtonNo is an index into this.
static constexpr const char* kArrows[] = {"UpArrow", "DownArrow"};
static constexpr char kPlayAll[] = "AllButton";
static constexpr float kFilmFadeSeconds = 1;

static bool g_debugUnlockAllFMVs = false;

static std::string ButtonOfLine(int line) { return "LevelButton" + std::to_string(line); }

FMV_Viewer::FMV_Viewer() : WiiUIScreen("FMVViewerScreen", "UI_FMVViewer.xaml", EScreen_FMV_Viewer, EScreen_Main, true) {
    constexpr uint16_t kUnderAllElse = 0xFFFF;
    // Being drawn under all else leaves the film below the subtitles, which are linked to the same
    // message.
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, kUnderAllElse);
    if constexpr (kDeveloper) RWS::DebugMenu::Add("Unlock All FMVs", g_debugUnlockAllFMVs, RWS::DebugMenu::Add("UI"));
}

FMV_Viewer::~FMV_Viewer() { UnLinkMsg(RWS::iMsgRenderPrepared); }

void FMV_Viewer::PreActivate() {
    WiiUIScreen::PreActivate();
    const int best = ProgressTracking::CGameStatTracker::GetInstance()->GetBestLevel();
    // The offer is settled before Scroll and FocusCurrentFilm, which both read it. The debug
    // switch stands for the last level in the table, 18, with all 55 films.
    NoOfLevelsAlreadyCompleted(g_debugUnlockAllFMVs ? int{std::size(FMVsAvailable)} - 1 : best);
    mMouseOverNav = mbTransitioningToFMV = false;
    Scroll();
    FocusCurrentFilm();
}

void FMV_Viewer::NoOfLevelsAlreadyCompleted(int level) {
    std::vector<int> films;
    if (level >= 0 && level < std::ssize(FMVsAvailable)) {
        for (int film = 0; film < FMVsAvailable[level]; ++film) {
            // A missing file leaves a gap in the numbers: at level 0 without film 1 the list is 0,
            // 2, 3, 4.
            if (RWS::FileSystem::Exists(pathsToMovies(film).c_str())) films.push_back(film);
        }
    } else {
        // A level outside the table offers nothing, and Scroll then shows "NoFilms".
        RWS_WARNING("INVALID LEVEL ID for FMV_VIEWER " << level);
    }
    // An unchanged offer keeps the scroll position and the last film, so the list comes back from
    // a film as it was left. In a changed one the old places could mean other films or none.
    if (films == m_entriesAvail) return;
    m_entriesAvail = std::move(films);
    m_int_noOfEntryInTheFirstSlot = mCurrentlyPlayed = 0;
    m_float_noOfEntryInTheFirstSlot = 0;
}

void FMV_Viewer::Scroll() {
    const int films = GetNumOffered();
    for (int line = 0; line < kListLines; ++line) {
        const int film = m_int_noOfEntryInTheFirstSlot + line;
        SetText(("Level" + std::to_string(line)).c_str(),
                film < films ? Locale::FindString(STRnamesOfMovies(m_entriesAvail[film]).c_str()) : u" ");
        SetElementVisible(ButtonOfLine(line).c_str(), film < films);
    }
    SetElementVisible(kPlayAll, films > 0);
    SetElementVisible("NoFilms", films == 0);
    for (const char* arrow : kArrows) SetElementVisible(arrow, films > kListLines);
}

// Nothing is limited here; the callers make sure that the list can move. The fractional position
// is set as well, so that holding the arrow goes on from the new line.
void FMV_Viewer::MoveList(int lines) {
    m_int_noOfEntryInTheFirstSlot += lines;
    m_float_noOfEntryInTheFirstSlot = static_cast<float>(m_int_noOfEntryInTheFirstSlot);
    mPrevButtonMask = EButton_Accept;
    Scroll();
}

void FMV_Viewer::FocusCurrentFilm() {
    if (m_entriesAvail.empty()) return GiveFocus("Back");
    const int line = std::clamp(mCurrentlyPlayed - m_int_noOfEntryInTheFirstSlot, 0, kListLines - 1);
    GiveFocus(ButtonOfLine(line).c_str());
}

void FMV_Viewer::AllowAllFMVChoiceButtons(bool allow) {
    for (int line = 0; line < kListLines; ++line) SetAllowButtonFocus(ButtonOfLine(line).c_str(), allow);
}

void FMV_Viewer::OnActivate(int) {
    SetVisible(true);
    SetEnabled(true);
}

void FMV_Viewer::Update(float seconds) {
    UpdateMouseOverNav();
    UpdateHeldArrow(seconds);
}

// Keys and pads, which have no pointer, must find their way from there to the list.
void FMV_Viewer::UpdateMouseOverNav() {
    auto* windows = Plova::UIManager::GetInstance();
    const auto isOver = [&](const char* button) { return windows->IsMouseOver(GetScreenName(), button); };
    const bool over = windows->GetPointers().Leads(0) && (isOver(kArrows[0]) || isOver(kArrows[1]) || isOver(kPlayAll));
    // The exchange stores the new state and compares it with the old, so the buttons are touched
    // only when the pointer comes or goes.
    if (std::exchange(mMouseOverNav, over) != over) AllowAllFMVChoiceButtons(!over);
}

void FMV_Viewer::UpdateHeldArrow(float seconds) {
    // The pointer must still be over the arrow that was clicked last; sliding off it stops the
    // scrolling.
    const bool scrolls = UI::GetHeldButtons(0) & ~mPrevButtonMask & EButton_Accept &&
                         Plova::UIManager::GetInstance()->IsMouseOver(GetScreenName(), kArrows[m_scrollButtonNo]);
    // The mask counts for a single update, whether or not the list scrolls.
    mPrevButtonMask = 0;
    if (!scrolls) return;
    const float step = (m_scrollButtonNo ? scrollingSpeed : -scrollingSpeed) * seconds;
    const float last = static_cast<float>(m_entriesAvail.size()) - kListLines;
    // With 55 films the last first line is 45. With fewer than ten films last is negative, so the
    // limit of 0 is applied after it and wins; std::clamp would not allow such a range.
    m_float_noOfEntryInTheFirstSlot = std::max(std::min(m_float_noOfEntryInTheFirstSlot + step, last), 0.0f);
    const int first = static_cast<int>(std::round(m_float_noOfEntryInTheFirstSlot));
    if (std::exchange(m_int_noOfEntryInTheFirstSlot, first) != first) Scroll();
}

void FMV_Viewer::ProcessButtonMessage(const char* event) {
    // A second click during the animation would otherwise change the film that is about to start.
    if (mbTransitioningToFMV) return;
    const int films = GetNumOffered(), first = m_int_noOfEntryInTheFirstSlot;
    if (UTILS::StringsEqual(event, "Play_All_FMV")) {
        mPlayall = films > 0;
        Request(0);
    } else if (UTILS::StringsEqual(event, kArrows[0])) {
        m_scrollButtonNo = 0;
        if (first > 0) MoveList(-1);
    } else if (UTILS::StringsEqual(event, kArrows[1])) {
        m_scrollButtonNo = 1;
        if (first + kListLines < films) MoveList(1);
    } else if (const int line = UI::GetEventNumber(event, "FMV_ViewerEntry", kListLines); line >= 0) {
        // With the list at 7, entry 3 asks for film 10. Request turns down places past the end.
        Request(first + line);
    }
}

// Says how a film is skipped, and begins it.
void FMV_Viewer::Request(int film) {
    if (film >= GetNumOffered()) return;
    // StartCurrentFMV takes no argument, so the choice is kept here until the animation is over.
    mCurrentlyPlayed = film;
    // This also selects the exit animation "To_FMV" and keeps the screen from being popped.
    // PreActivate takes it back.
    mbTransitioningToFMV = true;
    UI::PlayThen<&FMV_Viewer::StartCurrentFMV>(this, GetScreenName(), "To_Message");
}

void FMV_Viewer::StartFMVentryNo(int film) {
    if (film >= GetNumOffered()) return;
    RWS_ASSERT(!mpMovieClip, "Movie clip should be null!");
    mCurrentlyPlayed = film;
    mReadyToTrigger = true;
    // Clearing mbMaySkip makes the player let go of the buttons anew for each film.
    mWaitingToEnd = mbMaySkip = false;
    gScreenFader.SetFadedOut(eFC_MovieTrigger);
    RWS::SendMsg("MovieStart");
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_FrontEndDisabled);
}

void FMV_Viewer::HandleEvents(RWS::CMsg& msg) {
    WiiUIScreen::HandleEvents(msg);
    if (!(msg == RWS::iMsgRenderPrepared)) return;
    // Without this wait the film would begin while the old screen is still leaving.
    if (mReadyToTrigger && !gScreenFader.IsFading() &&
        UIScreenManager::GetInstance()->IsTransitionFinishedFor(EScreen_FrontEndDisabled)) {
        MovieStart();
    }
    // A film that has just been started shows its first frame in the same message; one that failed
    // has left no clip.
    if (mpMovieClip) PlayFrame();
}

void FMV_Viewer::MovieStart() {
    RWS_ASSERT(!mpMovieClip, "Movie clip should be null!");
    // This must come before MovieEnd can be called, since that may start the next film and set the
    // flag again.
    mReadyToTrigger = false;
    InputDevices::CWiiControlBehaviour::EnableAutoDisconnect(false);
    UI::SetMixer("FMV");
    const std::string path = pathsToMovies(m_entriesAvail[mCurrentlyPlayed]);
    Movie::IPlayer* player = HUD::Manager::GetInst()->GetMoviePlayer();
    if (player && RWS::FileSystem::Exists(path.c_str()))
        mpMovieClip = OwnedPtr(player->CreateClip(path.c_str(), Movie::ePlaybackAuto));
    if (!mpMovieClip) {
        RWS_WARNING("Can't play " << path << " movie!");
        // MovieEnd undoes the settings made so far, and when all are played it goes on with the
        // next film.
        return MovieEnd();
    }
    mpMovieClip->SetLooping(false);
    CZoneManager::GetInstance()->SetRenderZone(false);
    // Start asks GetMovieTimer for the time at once, so the frame count of the previous film is
    // cleared first.
    m_playData.m_curFrame = 0;
    UI::CSubtitleManager::Instance()->Start(path.c_str(), nullptr, false, UI::cTimeOut, GetMovieTimer);
}

void FMV_Viewer::PlayFrame() {
    mpMovieClip->DoNextFrame();
    // This feeds GetMovieTimer, so the subtitles follow the frame just decoded.
    Movie::GetPlayData(mpMovieClip.get(), &m_playData);
    const Movie::Status status = mpMovieClip->GetStatus();
    if (mWaitingToEnd) return MovieEnd();
    // The picture stays black until the clip really plays, and only then fades in.
    if (status == Movie::ePlaying && gScreenFader.IsFlagSet(eFC_MovieTrigger))
        gScreenFader.ForceFadeIn(kFilmFadeSeconds);
    // This is asked in each frame before the status counts, because IsSkipped also notes when the
    // buttons have been let go.
    const bool skipped = IsSkipped();
    if (skipped) mPlayall = false;
    if (!skipped && status != Movie::eStopped) return;
    // The picture is black a frame before the list comes back.
    gScreenFader.SetFadedOut(eFC_MovieTrigger);
    gScreenFader.FadeIn(eFC_MovieTrigger, kFilmFadeSeconds);
    mWaitingToEnd = true;
}

// Nobody presses two buttons in the same picture: one may be down a little earlier.
bool FMV_Viewer::IsSkipped() {
    constexpr uint32_t kBoth = EButton_Accept | EButton_Cancel;
    const uint32_t held = UI::GetHeldButtons(0) & (kBoth | EButton_Escape);
    // Accept may still be down from choosing the film. Until there is a frame with none of these
    // buttons held, adding cancel to it skips nothing.
    if (!held) mbMaySkip = true;
    return mbMaySkip && (held == kBoth || held & EButton_Escape);
}

void FMV_Viewer::MovieEnd() {
    // The clip goes first, because StartFMVentryNo expects none. It may be null already when the
    // film couldn't be opened.
    mpMovieClip.reset();
    RWS::SendMsg("IGC_EnableBorder", RWS::MsgWordFromInt(false));
    CZoneManager::GetInstance()->SetRenderZone(true);
    RWS::SendMsg("MovieEnd");
    gScreenFader.FadeIn(eFC_MovieTrigger, kFilmFadeSeconds);
    InputDevices::CWiiControlBehaviour::EnableAutoDisconnect(true);
    UI::SetMixer("UI");
    mPrevButtonMask = 0;
    // The path still belongs to the film that has ended; StartFMVentryNo below changes
    // mCurrentlyPlayed.
    UI::CSubtitleManager::Instance()->Stop(pathsToMovies(m_entriesAvail[mCurrentlyPlayed]).c_str());

    // Of five films the one at place 4 is the last, since 4 + 1 < 5 fails. Before that, the next
    // film blackens the picture again and MovieStart repeats the settings undone above.
    if (mPlayall && mCurrentlyPlayed + 1 < GetNumOffered()) return StartFMVentryNo(mCurrentlyPlayed + 1);
    mPlayall = false;
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_FMV_Viewer);
}
