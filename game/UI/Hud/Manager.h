// The in-game display's one manager. So far it draws the screen fader, and nothing else.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/Hud/cSimpleButtons.h"

struct NVec3;
namespace Movie {
class IPlayer;
}

namespace HUD {

class Manager : public RWS::CEventHandler {
public:
    static void Create() { s_inst = new Manager; }
    static void Destroy();
    static Manager* GetInst() { return s_inst; }  // null without one

    void HandleEvents(RWS::CMsg& msg) override;

    void StartLoadingScreen(const char*, float) {}
    bool PlzWait() const { return false; }  // the loading screen is about to be shown
    bool InLoadingSequence() const { return false; }
    void EnableCursor(bool) {}  // a mark in the world, where the pointer rests
    void UpdateCursorHitPos(const NVec3&) {}
    cSimpleButtons* GetButtons() { return &m_buttons; }

    Movie::IPlayer* GetMoviePlayer() const { return m_moviePlayer; }  // null: there are no movies
    void SetMoviePlayer(Movie::IPlayer* player) { m_moviePlayer = player; }

private:
    Manager();

    static inline Manager* s_inst = nullptr;
    cSimpleButtons m_buttons;
    Movie::IPlayer* m_moviePlayer = nullptr;
};

}  // namespace HUD
