// The player's options.
//
// Volumes live in the sound, the rest here. Saving puts them into the save manager's status record; the file follows
// with its next write.
#pragma once

#include <cstdint>

namespace LoadSave {
struct SaveStatus;
}

namespace Settings::Options {

inline constexpr int kBrightnessLevels = 30;

// Factors, 1 for the full volume.
float GetMusicVolume();
float GetSoundsVolume();
float GetWiiMoteSoundVolume();
void SetMusicVolume(float value, bool save);
void SetSoundsVolume(float value, bool save);
void SetWiiMoteSoundVolume(float value, bool save);

float GetBrightness();  // 0 to 1
void SetBrightness(float fraction, bool save);
int GetBrightnessLevel();
void SetBrightnessLevel(int level, bool save);

bool GetSubtitles();
void SetSubtitles(bool on, bool save);
bool GetVibration();
void SetVibration(bool on, bool save);

void RestoreGameSettings();  // the picture may have lost its brightness
void UseStoredSettings();
void LoadSystemSettings();  // takes the console's rumble switch
void ResetGameSettingsToDefault();
inline void ResetSoundVolumeSettingsToDefault() {}

int64_t GetCurrentSystemTime();  // seconds since the console's epoch

void Load();
void Save();
void Store(LoadSave::SaveStatus& status);  // the options as they are now

}  // namespace Settings::Options
