// A title screen that is left alone gives way to a movie, and comes back behind it.
#include <utility>

#include "game/System/Audio/Manager.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/UIScreenManager.h"

static void FadeForTitleMovie(bool toBlack) {
    constexpr float kSeconds = 1;
    HUD::cScreenFader& fader = HUD::gScreenFader;
    toBlack ? fader.FadeOut(HUD::eFC_MovieTrigger, kSeconds) : fader.FadeIn(HUD::eFC_MovieTrigger, kSeconds);
}

// Once a picture.
void UIScreenManager::UpdateAttractMovie() {
    constexpr float kPatienceSeconds = 30;
    if (mCurrentScreen == EScreen_Start) {
        // Before the 30 seconds are up, black means that the title has to be faded in, as when it
        // returns from the movie. Afterwards it means that the fade out is done and the screen can
        // be changed unseen.
        const bool blackAndStaying = HUD::gScreenFader.IsFadedOut() && mPendingScreen != EScreen_FrontEndDisabled;
        if (mTimeOnCurrentScreen < kPatienceSeconds) {
            if (blackAndStaying) FadeForTitleMovie(false);
        } else if (!std::exchange(mbDoPlayMovie, true)) {
            // Reached once per wait: the exchange has set mbDoPlayMovie, so later pictures fall
            // through to the branch that waits for black.
            Audio::Manager::Instance()->StopMusic(0);
            UI::SetMixer("FMV");
            FadeForTitleMovie(true);
        } else if (blackAndStaying) {
            TriggerNewScreen(EScreen_FrontEndDisabled);
        }
    } else if (mCurrentScreen == EScreen_FrontEndDisabled && std::exchange(mbDoPlayMovie, false)) {
        // The flag tells a menu that was left for the movie from one that was left for the game,
        // and clearing it makes this a single start. The two movies take turns.
        m_movieManager.PlayBackgroundMovie(mbPlayAttractMovie ? "FMV/attract_masked.mo" : "FMV/fmv01.mo");
        mbPlayAttractMovie = !mbPlayAttractMovie;
        mbPlayingMovie = true;
    }
    m_movieManager.Render();
}

// The player has woken up while the title faded.
void UIScreenManager::CancelAttractMovie() {
    // Once the movie has started the flag is already false, and this does nothing.
    if (!std::exchange(mbDoPlayMovie, false)) return;
    FadeForTitleMovie(false);
    UI::SetMixer("UI");
}

void UIScreenManager::EndAttractMovie() {
    // Music and mixer were changed when the wait ran out, so both are set again before the title
    // is requested.
    SetScreenMusic(EScreen_Start);
    UI::SetMixer("Default");
    mbPlayingMovie = false;
    TriggerNewScreen(EScreen_Start);
}

UIScreenManager::cMovieManager::~cMovieManager() { DestroyClip(); }

void UIScreenManager::cMovieManager::DestroyClip() {
    // Deleting null does nothing, so this may be called without a clip.
    delete std::exchange(m_clip, nullptr);
    m_state = msOff;
}

void UIScreenManager::cMovieManager::PlayBackgroundMovie(const char* name) {
    DestroyClip();
    Movie::SetZPos(0);
    Movie::IPlayer* player = HUD::Manager::GetInst()->GetMoviePlayer();
    m_clip = player ? player->CreateClip(name, Movie::ePlaybackAuto) : nullptr;
    // The old clip is gone by now and the state is msOff, so a failure leaves nothing half
    // started.
    if (!m_clip) return;
    m_clip->SetLooping(true);
    m_clip->DoNextFrame();
    m_state = msPlaying;
    // Goes black at once, which is what Update waits for before it fades the movie in.
    HUD::gScreenFader.SetFadedOut(HUD::eFC_MovieTrigger);
}

void UIScreenManager::cMovieManager::Update() {
    if (m_state == msPlaying && !HUD::Manager::GetInst()->GetMoviePlayer()->IsPlaying()) return Stop();
    // Both steps below need black: a playing movie is faded in from it, a stopped one is deleted
    // behind it.
    if (!HUD::gScreenFader.IsFadedOut()) return;
    if (m_state == msPlaying) FadeForTitleMovie(false);
    if (m_state == msFadingOut) DestroyClip();
}

void UIScreenManager::cMovieManager::Render() {
    if (m_clip) m_clip->DoNextFrame();
}

void UIScreenManager::cMovieManager::Stop() {
    // Stopping twice starts no second fade. The clip lives on and is still rendered until Update
    // deletes it.
    if (m_state != msPlaying) return;
    FadeForTitleMovie(true);
    m_state = msFadingOut;
}
