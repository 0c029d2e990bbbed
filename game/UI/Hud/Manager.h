// The HUD's one handler: it drives all that lies over the windows, and knows whether a level's display is to be seen.
//
// It draws last in every picture, from back to front: loading picture, fade, credits, the panel for a lost remote.
// Without a camera nothing of that moves.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/toolkits/math/NVec3.h"
#include "game/UI/Hud/Values/cSimpleButtons.h"
#include "game/UI/Hud/Values/sFadeable.h"

namespace RWS {
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS
namespace Font {
class CFont;
}
namespace Movie {
class IPlayer;
}
namespace Triggers {
class CUITrigger;
}

namespace HUD {

class Manager : public RWS::Entity<Manager, RWS::CEventHandler>, public sFadeable {
public:
    static void Create();
    static void Destroy();
    static bool Exists() { return s_inst != nullptr; }
    static Manager* GetInst() { return s_inst; }  // null without one

    // Takes effect after that many pictures. Returns what was wanted before.
    bool Enable(bool active, int delay);
    bool IsEnabled() const;  // not in cutscenes and movies
    bool IGCActive() const { return m_igcActive; }
    bool FMAActive() const { return m_fmaActive; }

    // The name is that of a picture, without its ending. It stays until a zone is activated, or is stopped.
    void StartLoadingScreen(const char* name, float fadeSeconds);
    void StopLoadingScreen();
    bool PlzWait() const;              // the loading screen is about to be shown
    bool LoadingScreenActive() const;  // it stands
    bool InLoadingSequence() const;    // from the first fade to the end of the last

    cSimpleButtons* GetButtons() { return &m_buttons; }
    Movie::IPlayer* GetMoviePlayer() const { return m_moviePlayer; }  // null: there are no movies
    void SetMoviePlayer(Movie::IPlayer* player) { m_moviePlayer = player; }
    void EnableCursor(bool enable) { m_cursorEnabled = enable; }
    void UpdateCursorHitPos(const NVec3& position) { m_cursorHitPos = position; }
    Triggers::CUITrigger* GetActiveTutorialTrigger() const { return nullptr; }  // tutorials are windows

    static void CacheTextures();  // looks for those of `hudTexture` that haven't been found yet

private:
    Manager();
    ~Manager() override;

    void Tick();
    void Render(RWS::CMsg& msg);
    void UpdateEnabled();
    void OnZoneActivate();
    void OnZoneDeactivate() { Enable(false, 0); }
    void OnFmaStart() { m_fmaActive = true; }
    void OnFmaEnded() { m_fmaActive = false; }
    void PlayCredits();

    friend Entity;
    static const RWS::AttributeTable<Manager> kAttributes;
    static inline Manager* s_inst = nullptr;

    NVec3 m_cursorHitPos{0, -100, 0};  // where the pointer rests in the world
    bool m_cursorEnabled = true;
    bool m_active = false;
    int m_enableDelay = 0;
    bool m_igcActive = false, m_fmaActive = false;
    cSimpleButtons m_buttons;
    Movie::IPlayer* m_moviePlayer;
    std::vector<RWS::CEventId> m_vocabulary;
};

// Null while the font isn't loaded.
Font::CFont* GetTitleFont();
Font::CFont* GetSmallFont();
Font::CFont* GetCreditsHeadingFont();

}  // namespace HUD
