// One of the display's windows, by its name. A window, element or storyboard that is missing is no mistake.
#pragma once

#include "game/UI/PlayThen.h"

namespace UIComponents {

class HudWindow {
public:
    constexpr HudWindow(const char* name) : m_name(name) {}
    const char* GetName() const { return m_name; }

    void Load(const char* file, HudWindow parent = nullptr, const char* element = nullptr) const;
    void Remove() const;
    void SetVisible(bool visible) const;
    void SetElementVisible(const char* element, bool visible) const;
    void SetText(const char* element, const char16_t* text) const;
    void SetText(const char* element, const char* plainText) const;

    bool Play(const char* storyboard, const Plova::AnimPlayback& playback = {}) const;
    void Loop(const char* storyboard) const { Play(storyboard, {.loop = true}); }
    void Stop(const char* storyboard) const;
    void StopAll() const;  // also those that begin when another is stopped
    template <auto next, class Owner>
    void PlayThen(Owner* owner, const char* storyboard, const Plova::AnimPlayback& playback = {}) const {
        UI::PlayThen<next>(owner, m_name, storyboard, playback);
    }

private:
    const char* m_name;
};

// Such sounds end with the zone. Nothing between zones, or without a name.
void PlayInZone(const char* sound);

}  // namespace UIComponents
