// The game's sound as a whole: music, mixers, how loud each category is, and the pause.
//
// It lives as long as the main loop and works in both ticks, but not while the HOME menu is open. Objects play their
// sounds through a CAudioRelay. A category is as loud as its base volume times the player's option times the mixer in
// force. The manager owns no sound: they belong to their groups. Main thread only.
#pragma once

#include <string>

#include "game/QuorveFrameWork/Containers/STLList.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Audio/Types.h"

namespace FMOD {
class ChannelGroup;
}

namespace Audio {

class AudioMenu;
class CAudioRelay;
class EventGroup;
class EventSource;
struct ESLoadParams;
struct ReverbPreset;

struct MixerSettings {
    std::string name;
    float interpolationTime = 0;  // seconds
    float settings[Categories::Count] = {}, defaultSettings[Categories::Count] = {};
};

class Manager : public RWS::CEventHandler, public ICallbackSink {
public:
    static void Create();  // after InitSystem
    static void Destroy();
    static bool Exists() { return s_instance != nullptr; }
    static Manager* Instance();  // null, with an assertion, when there is none

    void Setup();  // reads the mixers and the reverb presets
    void StartLoad() {}
    void AsyncLoadComplete();
    void Reset();
    void QuitToMainMenu();
    void HandleEvents(RWS::CMsg& msg) override;
    int Callback(CallbackType type, void* object) override;

    // Music: one piece at a time, named by its file ("Theme.snd" plays "Theme/Theme").
    bool SetMusic(const char* name, float = 0, bool = true, bool = true, bool = true, bool = true);  // null: silence
    void QueueMusic(const char* name, float fadeSeconds);  // what plays fades out, then this one in
    void StopMusic(float fadeSeconds);                     // a piece that is queued still comes
    bool IsMusicPlaying() const;
    const char* GetCurrentMusicName() const { return m_musicFilename.c_str(); }  // the last that was begun, or ""
    void EnableMusic();
    void DisableMusic();  // pauses it
    void MuteMusic(bool mute);
    bool RestartMusic();
    EventGroup* LoadMusic(const char* name, bool);
    void FreeMusicData() {}

    // Mixers: named sets of gains for the categories. A null mixer changes nothing, nor does any during a fade unless
    // it is forced.
    void LoadMixerSettings(const char* fileName);
    const MixerSettings* GetMixerSettings(const char* name) const;
    void SetMixerSettings(const MixerSettings* mixer, bool interpolate, bool force);
    bool ApplyMixerSettings(const char* name, bool save);
    const MixerSettings* GetCurrentMixer() const { return m_currentMixer; }
    void SaveMixerSettings() { m_savedMixer = m_currentMixer; }
    void RestoreMixerSettings() { SetMixerSettings(m_savedMixer, true, true); }
    const MixerSettings* GetSavedMixer() const { return m_savedMixer; }  // there is room for one only
    void SetSavedMixer(const MixerSettings* mixer) { m_savedMixer = mixer; }
    void TrackSound(EventSource* sound) { m_mixerTracking.AddBack(sound); }  // the saved mixer returns at its end
    void SetHomeMenuMixerSettings() { SetMixerSettings(GetMixerSettings("HomeMenu"), false, true); }
    void SetDefaultMixer() { SetMixerSettings(GetMixerSettings("Default"), true, true); }
    void UpdateVolumeSettingsFromGameOptions();
    void LockMixer(bool) {}
    bool IsMixerLocked() const { return false; }

    // Volumes. The options may be set without a manager, and are kept as they are given.
    void SetVolume(Categories::Types category, float volume);
    void SetAllVolumes(float volume);
    static float GetVolume(Categories::Types category) { return s_categoryVolumes[category]; }
    static float GetVolumeMul(Categories::Types category);  // option times mixer
    static void SetMusicVolumeMul(float factor) { SetOption(Categories::Music, factor); }
    static void SetWiiMoteVolumeMul(float factor) { SetOption(Categories::WiiMote, factor); }
    static void SetSoundsVolumeMul(float factor);  // all but the music, so the remotes and the movies too
    static void SetMovieVolumeHook(void (*hook)(float factor)) { s_movieVolumeHook = hook; }
    static float GetMusicVolumeMul() { return s_categoryVolumesMul[Categories::Music]; }
    static float GetWiiMoteVolumeMul() { return s_categoryVolumesMul[Categories::WiiMote]; }
    static float GetSoundsVolumeMul() { return s_categoryVolumesMul[Categories::AudioFX]; }
    void EnableSfx() { m_enableSfx = true; }
    void DisableSfx() { m_enableSfx = false; }  // silences nothing: each change of zone calls it

    // Categories.
    static const char* GetCategoryName(Categories::Types category);
    FMOD::ChannelGroup* GetGroup(Categories::Types category) const { return m_categories[category]; }
    FMOD::ChannelGroup* GetGroup(const char* name, Channel::Type channel, Categories::Types* category) const;
    FMOD::ChannelGroup* GetGroupForSound(EventSource* sound, Channel::Type channel, Categories::Types* category) const;
    void PauseCategory(Categories::Types category, bool pause);

    // Pauses nest.
    void PauseGame(PauseType type);
    void ResumeGame(PauseType type);
    void GamePauseMenuActivated(bool) {}

    // The remotes' speakers.
    void InitWiiController(long controller) { s_wiiControllerInit |= 1u << controller; }
    void TurnOnWiiController(long controller);
    void TurnOffWiiController(long controller);
    void TurnOnWiiController();
    void TurnOffWiiController();
    void RestartWiiMoteSpeaker();

    void SetReverb(const char* presetName);  // only while no preset has been in force
    void SetGlobalPosition(float position);  // 0 to 1, for the parameters of all that plays
    float GetGlobalSoundPosition() const { return m_globalSoundPosition; }
    void ApplyGlobalPosition(EventSource* sound) const;

    // Loading, for the relays. Null when there is no such sound.
    EventSource* LoadEventSource(const char* name);
    EventSource* LoadEventSource(const char* fullName, const char* groupName, const char* eventName,
                                 const ESLoadParams* params);
    EventSource* LoadEventSourceDirect(const char* fullName);  // "project/folder/event", from a loaded group
    EventSource* LightPrecacheEventSource(const char* name);
    EventSource* LoadDiskEventSource(const char* projectFile, const char* eventName, bool async);
    EventGroup* LoadDiskEventGroup(const char* projectFile, bool async, bool autoDelete);
    EventSource* DeleteEventSource(EventSource* sound);
    static constexpr int kNameSize = 256;  // of either part; longer ones are cut
    static bool SplitGroupAndEventName(const char* name, char* groupName, char* eventName);
    static unsigned GetHash(const char* text, int length);

    // The life of sounds, for relays and sources.
    void RegisterAudioRelay(CAudioRelay* relay);
    void UnregisterAudioRelay(CAudioRelay* relay);
    void InvalidateAudioRelay(CAudioRelay* relay);
    int InitSoundForRelay(EventSource* sound, Channel::Type channel, CAudioRelay* relay);
    void AddAutoDeleteSound(CAudioRelay* relay, EventSource* sound, bool deleteInEnd);
    bool IsInAutoDeleteList(const EventSource* sound) const { return FindAutoDelete(sound) != nullptr; }
    bool RemoveAutoDeleteSound(const EventSource* sound) const { return IsInAutoDeleteList(sound); }
    void QueueStreamingSound(CAudioRelay* relay, EventSource* sound, Channel::Type channel, bool startPaused,
                             const char* subtitleKey);
    void RemoveWaitingStreamingSound(EventSource* sound);
    void SoundDestroyed(EventSource* sound);  // everybody forgets it
    void DeleteIfAbandoned(EventSource* sound);
    void CleanupStreamingAndTrackedSounds();
    bool CheckStreamingAudioStarving() { return false; }  // waves are read seconds ahead

    bool DebugDraw3DSounds() const;
    void DebugShowAllSounds(const char*) {}

private:
    friend class AudioMenu;

    // A sound that goes when it has played.
    struct AutoDeleteSound {
        CAudioRelay* relay;
        EventSource* sound;
        bool deleteInEnd;
        bool streaming;  // the system counts it
    };
    // A sound that waits for the disc.
    struct StreamingSound {
        EventSource* sound;
        Channel::Type channel;
        bool startPaused;
        std::string subtitle;
        CAudioRelay* relay;

        const char* GetKey() const { return subtitle.empty() ? nullptr : subtitle.c_str(); }
    };

    Manager();
    ~Manager() override;
    void CreateCategories();
    void SetupReverbList();
    void Update();
    void UpdateListener();

    static void SetOption(Categories::Types category, float factor);
    void ApplyVolume(Categories::Types category);
    void ApplyVolumes();
    void UpdateMixerSettings(float seconds);

    AutoDeleteSound* FindAutoDelete(const EventSource* sound) const;
    void UpdateAutoDeleteSounds(bool force);
    void FinishAutoDelete(AutoDeleteSound* entry, bool announce);
    void UpdateWaitingStreamingSounds(bool force);
    void StartWaitingSound(const StreamingSound& waiting);
    void DropWaitingSound(EventSource* sound, Error reason);
    bool IsInUse(const EventSource* sound) const;
    void UntrackSound(const EventSource* sound);

    bool BeginMusic(const std::string& name);
    void EndMusic();
    void UpdateMusic(float seconds);
    void UpdateQueuedMusic();
    void UpdateMusicPause();
    float GetCrossFade() const;
    float GetStopFade() const;

    static inline Manager* s_instance = nullptr;
    static inline void (*s_movieVolumeHook)(float factor) = nullptr;
    static inline float s_categoryVolumes[Categories::Count] = {1, 1, 1, 1, 1, 1, 1};
    static inline float s_categoryVolumesMul[Categories::Count] = {1, 1, 1, 1, 1, 1, 1};
    static inline float s_categoryMixerMul[Categories::Count] = {1, 1, 1, 1, 1, 1, 1};
    static inline unsigned s_wiiControllerInit = 0;  // a bit for each remote whose speaker is to be switched on

    RWS::CEventId m_setGlobalSoundPosition, m_zoneDeactivate;
    FMOD::ChannelGroup* m_categories[Categories::Count] = {};
    bool m_enableSfx = false;
    float m_currentPitch = 1, m_globalSoundPosition = 0;
    ReverbPreset* m_targetReverb = nullptr;
    int m_pauseCount = 0;
    bool m_gamePaused = false, m_systemPause = false;
    bool m_wiiMoteAudioStatusChanged = false;
    AudioMenu* m_menu = nullptr;  // in the developers' programs

    ListUtils::STLList<CAudioRelay*> m_audioRelayList;
    ListUtils::STLList<AutoDeleteSound*> m_autoDelete;
    ListUtils::STLList<StreamingSound*> m_streamingSounds;

    ListUtils::STLList<MixerSettings*> m_mixerSettings;
    ListUtils::STLList<EventSource*> m_mixerTracking;
    const MixerSettings *m_currentMixer = nullptr, *m_savedMixer = nullptr;
    bool m_mixerInterpolating = false;  // from the start gains to the current mixer's
    float m_mixerStartGains[Categories::Count] = {};
    float m_currentMixerInterpolationTime = 0;

    CAudioRelay* m_musicRelay = nullptr;
    EventSource* m_music = nullptr;
    std::string m_musicFilename, m_nextMusicFileName;
    bool m_enableMusic = false, m_pendingMusicRestart = false;
    float m_totalMusicFadeTime = 0, m_oldMusicFadeOutTimer = 0, m_newMusicFadeInTimer = 0;  // of QueueMusic
    float m_musicFadeOutDuration = -1, m_musicFadeOutTimer = -1;                            // of StopMusic
    float m_prevMusicVolume = 1;
};

}  // namespace Audio
