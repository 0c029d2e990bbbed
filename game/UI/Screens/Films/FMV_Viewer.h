// The magic lantern: plays the story's films again, one or all that are offered.
//
// The further the profile has come, the more films are offered; only those that are on the disc count. A film plays
// with no screen shown and the zone not drawn, and leads back to the list, also when nothing could be played. The two
// buttons that skip a film end the whole performance.
#pragma once

#include <vector>

#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/WiiUIScreen.h"
#include "platform/rw/core/OwnedPtr.h"

class FMV_Viewer : public WiiUIScreen {
public:
    FMV_Viewer();
    ~FMV_Viewer() override;

    void HandleEvents(RWS::CMsg& msg) override;
    void PreActivate() override;
    const char* GetExitAnim() override { return mbTransitioningToFMV ? "To_FMV" : "Exit"; }
    bool CanPop() override { return !mbTransitioningToFMV; }
    void OnActivate(int padId) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

    void NoOfLevelsAlreadyCompleted(int level);  // the furthest finished one; offers its films
    void AllowAllFMVChoiceButtons(bool allow);   // to take the focus; only lines that have a film ever do
    int GetNumOffered() const { return static_cast<int>(m_entriesAvail.size()); }
    int GetCurrentPlayingFMVId() const { return mCurrentlyPlayed; }  // its place in the list
    static float GetMovieTimer() { return static_cast<float>(m_playData.TimeGoneMs()) / 1000; }  // for the subtitles

private:
    void Scroll();  // shows the films from the first line's on
    void MoveList(int lines);
    void FocusCurrentFilm();
    void UpdateMouseOverNav();
    void UpdateHeldArrow(float seconds);

    void Request(int film);
    void StartCurrentFMV() { StartFMVentryNo(GetCurrentPlayingFMVId()); }
    void StartFMVentryNo(int film);
    void MovieStart();
    void PlayFrame();
    bool IsSkipped();
    void MovieEnd();

    static inline Movie::sPlayData m_playData;

    uint32_t mPrevButtonMask = 0;     // holds accept after a click on an arrow: that press doesn't scroll on
    std::vector<int> m_entriesAvail;  // the films that are offered, as numbers in the table of all
    int m_int_noOfEntryInTheFirstSlot = 0;
    float m_float_noOfEntryInTheFirstSlot = 0;  // the same, between two lines while an arrow is held
    int m_scrollButtonNo = 0;                   // the arrow that was clicked last: 0 up, 1 down
    bool mMouseOverNav = false;                 // the pointer is over one of the buttons beside the list

    bool mPlayall = false;
    int mCurrentlyPlayed = 0;
    bool mbTransitioningToFMV = false;   // from the choice until the list is shown again
    bool mReadyToTrigger = false;        // as soon as the screen has gone
    bool mbMaySkip = false;              // both buttons were up since it began
    bool mWaitingToEnd = false;          // in its last frame
    OwnedPtr<Movie::IClip> mpMovieClip;  // null unless it plays
};
