/*
 * Passes the options on to the systems that use them and gathers them again for saving. A setter
 * hands its value on or keeps it in a global, then saves if asked. Save stores the current set and
 * not just the option that changed, so code that changes several passes false until the last one.
 */
#include "game/Objects/Settings/Options.h"

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/misc/ByteOrder.h"
#include "platform/console/os.h"
#include "platform/console/pad.h"

namespace Settings::Options {

namespace {

// Levels run from 0 to 29, so this is a fraction of about 0.38.
constexpr int kDefaultBrightness = 11;
constexpr const char* sc_optionsContainer = "Opt";
constexpr const char* sc_TOK_lastPlayedTime = "LPT";

bool g_subtitles = true;
bool g_vibration = true;
int g_iBrightnessLevel = kDefaultBrightness;

void SaveIf(bool save) {
    if (save) Save();
}

}  // namespace

float GetMusicVolume() { return Audio::Manager::GetMusicVolumeMul(); }
float GetSoundsVolume() { return Audio::Manager::GetSoundsVolumeMul(); }
float GetWiiMoteSoundVolume() { return Audio::Manager::GetWiiMoteVolumeMul(); }

void SetMusicVolume(float value, bool save) {
    Audio::Manager::SetMusicVolumeMul(value);
    SaveIf(save);
}

void SetSoundsVolume(float value, bool save) {
    Audio::Manager::SetSoundsVolumeMul(value);
    SaveIf(save);
}

void SetWiiMoteSoundVolume(float value, bool save) {
    Audio::Manager::SetWiiMoteVolumeMul(value);
    SaveIf(save);
}

float GetBrightness() { return static_cast<float>(g_iBrightnessLevel) / (kBrightnessLevels - 1); }

void SetBrightness(float fraction, bool save) {
    // The cast cuts off what is behind the point: 0.5 * 29 is 14.5 and gives level 14.
    SetBrightnessLevel(static_cast<int>(fraction * (kBrightnessLevels - 1)), save);
}

int GetBrightnessLevel() { return g_iBrightnessLevel; }

void SetBrightnessLevel(int level, bool save) {
    g_iBrightnessLevel = level;
    FullScreenEffects::SetGammaValue(level);
    SaveIf(save);
}

bool GetSubtitles() { return g_subtitles; }

void SetSubtitles(bool on, bool save) {
    g_subtitles = on;
    SaveIf(save);
}

bool GetVibration() { return g_vibration; }

void SetVibration(bool on, bool save) {
    g_vibration = on;
    SaveIf(save);
}

void RestoreGameSettings() { SetBrightnessLevel(g_iBrightnessLevel, false); }
// Sets the level that it already has, for the side effects: the gamma value is sent again and the
// options are saved.
void UseStoredSettings() { SetBrightnessLevel(g_iBrightnessLevel, true); }
void LoadSystemSettings() { SetVibration(WPADIsMotorEnabled(), false); }

void ResetGameSettingsToDefault() {
    SetSubtitles(true, false);
    SetVibration(true, false);
    // This call saves for all three, so it must stay last; earlier, it would store old values.
    SetBrightnessLevel(kDefaultBrightness, true);
}

int64_t GetCurrentSystemTime() { return OSGetTime() / kOSTicksPerSecond; }

void Load() {
    if (LoadSave::CLoadSaveManager::Exists()) {
        const LoadSave::SaveStatus status = LoadSave::CLoadSaveManager::GetInstance()->GetSaveStatus();
        // False keeps a half-loaded set of options from being stored in the record.
        SetMusicVolume(status.mMusicVolume, false);
        SetSoundsVolume(status.mSoundsVolume, false);
        SetBrightnessLevel(status.mBrightnessLevel, false);
        SetSubtitles(status.mSubtitles, false);
    }
    // Outside the test, because the console's switch counts even without a save manager.
    LoadSystemSettings();
}

void Save() {
    if (LoadSave::CLoadSaveManager::Exists()) Store(LoadSave::CLoadSaveManager::GetInstance()->GetSaveStatus());
    uint8_t time[8];
    // A fixed byte order, whatever the machine's own: 256 seconds end in the bytes 01 00.
    PutBE64(time, static_cast<uint64_t>(GetCurrentSystemTime()));
    SetSaveDataValueCustom(sc_optionsContainer, sc_TOK_lastPlayedTime, time, sizeof time, PersistantData::ESDG_Full);
}

// Vibration is left out, since Load takes it from the console.
void Store(LoadSave::SaveStatus& status) {
    status.mMusicVolume = GetMusicVolume();
    status.mSoundsVolume = GetSoundsVolume();
    status.mWiiMoteSoundVolume = GetWiiMoteSoundVolume();
    status.mBrightnessLevel = GetBrightnessLevel();
    status.mSubtitles = GetSubtitles();
}

}  // namespace Settings::Options
