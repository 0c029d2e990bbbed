// Fades the whole picture to black and back.
//
// Everybody who wants black has a bit of his own: the picture darkens while any is set and clears when the last is
// gone. A request sets the speed, also of a fade that is under way. The HUD's manager updates and draws it.
#pragma once

#include <cstdint>

namespace HUD {

enum eFaderControllers : uint32_t {
    eFC_LoadingScreen = 0x1,
    eFC_MovieTrigger = 0x2,
    eFC_FadeTrigger = 0x4,
    eFC_IGCTrigger = 0x8,
    eFC_AreaTriggerBoxCamera = 0x10,
    eFC_WZQFrontEndManager = 0x20,
    eFC_SummaryScreen = 0x40,
    eFC_TTSummaryScreen = 0x80,
    eFC_ZoneTrigger = 0x100,
    eFC_ArcadeMap = 0x200,
    eFC_CharacterSelect = 0x400,
    eFC_WiiUIScreen = 0x800,
    eFC_CreditsScreen = 0x1000,
};

class cScreenFader {
public:
    // The seconds are those of a whole fade.
    void FadeOut(uint32_t controllers, float seconds);
    void FadeIn(uint32_t controllers, float seconds);
    void ForceFadeIn(float seconds) { FadeIn(m_flags, seconds); }
    void SetFadedOut(uint32_t controllers);
    void SetFadedIn(uint32_t controllers);  // it darkens again when others want black

    bool WantBlack() const { return m_flags != 0; }
    bool IsFlagSet(uint32_t controllers) const { return (m_flags & controllers) != 0; }
    bool IsFadedOut() const { return m_alpha == 1; }
    bool IsFadedIn() const { return m_alpha == 0; }
    bool IsFading() const { return WantBlack() ? !IsFadedOut() : !IsFadedIn(); }

    void Update(float seconds);
    void Render() const;

private:
    void ListControllers() const;

    uint32_t m_flags = 0;
    float m_fadeDuration = 0.5f;
    float m_alpha = 0;         // 1: black
    uint32_t m_prevFlags = 0;  // that the debug menu lists
};

inline cScreenFader gScreenFader;

}  // namespace HUD
