/*
 * Gives the shared option screen one row, for brightness, and adds a switch for the subtitles and
 * a text that only tells whether rumble is on.
 */
#include "game/UI/Screens/Start/DisplayOptionsScreen.h"

#include "game/Objects/Settings/Options.h"
#include "game/System/Locale/Locale.h"

// The options round a bar down to one of their levels. Read back as it is, it would be the bar before.
static float GetBrightnessForBars() {
    // With 6 levels, for example, neighbours would be 0.2 apart and this 0.19, so 0.4 reads as
    // 0.59, still short of the next level. The top level gives more than 1: the result is for the
    // bars, not for storing.
    constexpr float kNearlyALevel = 0.95f / (Settings::Options::kBrightnessLevels - 1);
    return Settings::Options::GetBrightness() + kNearlyALevel;
}

static constexpr OptionScreen::Row kBrightnessRow[] = {
    {"Bar", {"LeftArrow", "RightArrow"}, GetBrightnessForBars, Settings::Options::SetBrightness},
};

DisplayOptionsScreen::DisplayOptionsScreen()
    : OptionScreen("displayoptions", "UI_DisplayOptions.xaml", EScreen_DisplayOptions, kBrightnessRow) {}

void DisplayOptionsScreen::PreActivate() {
    OptionScreen::PreActivate();
    ShowSubtitlesState();
    const bool rumble = Settings::Options::GetVibration();
    SetText("Rumble", Locale::FindString(rumble ? "UIWiiRemoteRumbleon" : "UIWiiRemoteRumbleoff"));
}

void DisplayOptionsScreen::ProcessButtonMessage(const char* event) {
    OptionScreen::ProcessButtonMessage(event);
    const bool subtitles = Settings::Options::GetSubtitles();
    // Only the button for the opposite state counts, so the same event twice changes nothing the
    // second time.
    if (!UTILS::StringsEqual(event, subtitles ? "SubtitlesOff" : "SubtitlesOn")) return;
    Settings::Options::SetSubtitles(!subtitles, true);
    ShowSubtitlesState();
}

void DisplayOptionsScreen::ShowSubtitlesState() {
    const bool subtitles = Settings::Options::GetSubtitles();
    SetText("Subtitles", Locale::FindString(subtitles ? "UISubtitleson" : "UISubtitlesoff"));
    SetElementVisible("SubtitlesAreOn", subtitles);
    SetElementVisible("SubtitlesAreOff", !subtitles);
}
