/*
 * Gives the shared option screen two rows of bars, for sounds and for music, and adds a text that
 * only tells whether the Wii Remote's volume is above zero.
 */
#include "game/UI/Screens/Start/AudioOptionsScreen.h"

#include "game/Objects/Settings/Options.h"
#include "game/System/Locale/Locale.h"

// Has to outlive the screen, as the base keeps just a span of these rows.
static constexpr OptionScreen::Row kVolumeRows[] = {
    {"Bar", {"LeftArrow0", "RightArrow0"}, Settings::Options::GetSoundsVolume, Settings::Options::SetSoundsVolume},
    {"Bar1", {"LeftArrow1", "RightArrow1"}, Settings::Options::GetMusicVolume, Settings::Options::SetMusicVolume},
};

AudioOptionsScreen::AudioOptionsScreen()
    : OptionScreen("audiooptions", "UI_AudioOptions.xaml", EScreen_AudioOptions, kVolumeRows) {}

void AudioOptionsScreen::PreActivate() {
    OptionScreen::PreActivate();
    const bool audible = Settings::Options::GetWiiMoteSoundVolume() > 0;
    SetText("Wii_Remote_Volume", Locale::FindString(audible ? "UIWiiRemoteVolumeon" : "UIWiiRemoteVolumeoff"));
}
