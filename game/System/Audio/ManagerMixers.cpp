// Categories, their volumes, and the mixers.
#include <algorithm>
#include <cstring>

#include "game/System/Audio/CAudioRelay.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Files/SettingsFile.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"
#include "platform/sound/sound.h"

namespace Audio {

static constexpr const char* s_categoryNames[Categories::Count] = {"Music",   "AudioFX", "UI",     "FMV",
                                                                   "Objects", "Fanfare", "WiiMote"};

const char* Manager::GetCategoryName(Categories::Types category) {
    return category >= 0 && category < Categories::Count ? s_categoryNames[category] : "<Invalid Category>";
}

FMOD::ChannelGroup* Manager::GetGroup(const char* name, Channel::Type channel, Categories::Types* category) const {
    if (Channel::IsWiiChannel(channel)) return m_categories[Categories::WiiMote];
    if (!name) return m_categories[Categories::AudioFX];
    const auto* found = std::ranges::find_if(s_categoryNames, [&](const char* beginning) {
        return UTILS::StringsEqualCI(beginning, name, static_cast<unsigned>(std::strlen(beginning)));
    });
    const auto type = found != std::end(s_categoryNames) ? static_cast<Categories::Types>(found - s_categoryNames)
                                                         : Categories::AudioFX;
    if (category) *category = type;
    return m_categories[type];
}

FMOD::ChannelGroup* Manager::GetGroupForSound(EventSource* sound, Channel::Type channel,
                                              Categories::Types* category) const {
    RWS_ASSERT(sound, "Invalid sound handle!");
    if (sound && Channel::IsWiiChannel(sound->GetChannelType())) return m_categories[Categories::WiiMote];
    const char* name = nullptr;
    if (sound && !sound->GetProperty("Mixer Category", &name)) {
        RWS_ASSERT(sound->GetParent(), "Invalid parent group");
        RWS_WARNING("Invalid Mixer Category for event: " << (sound->GetName() ? sound->GetName() : "(null)")
                                                         << ", catgory: (null)");
        if (sound->GetParent()) name = sound->GetParent()->GetName();
    }
    return GetGroup(name, channel, category);
}

void Manager::PauseCategory(Categories::Types category, bool pause) {
    if (category != Categories::Music) {
        m_categories[category]->setPaused(pause);
    } else if (m_enableMusic && m_music) {
        const int result = m_music->Pause(pause);  // one that is loading keeps it for its start
        if (result != Ok && result != EventLoading) RWS_WARNING("Could not pause the music : " << result);
    }
}

float Manager::GetVolumeMul(Categories::Types category) {
    return s_categoryVolumesMul[category] * s_categoryMixerMul[category];
}

void Manager::SetVolume(Categories::Types category, float volume) {
    s_categoryVolumes[category] = std::clamp(volume, 0.f, 1.f);
    ApplyVolume(category);
}

void Manager::SetAllVolumes(float volume) {
    std::ranges::fill(s_categoryVolumes, std::clamp(volume, 0.f, 1.f));
    ApplyVolumes();
}

// The music's volume goes to the one piece, not to its group.
void Manager::ApplyVolume(Categories::Types category) {
    const float volume = std::clamp(GetVolume(category) * GetVolumeMul(category), 0.f, 1.f);
    if (category != Categories::Music) {
        m_categories[category]->setVolume(volume);
    } else if (m_music && m_musicFadeOutDuration != 0) {  // what ends in the next tick isn't turned down before
        m_music->SetVolume(volume * GetCrossFade() * GetStopFade());
    }
}

void Manager::ApplyVolumes() {
    for (int category = 0; category < Categories::Count; ++category)
        ApplyVolume(static_cast<Categories::Types>(category));
}

void Manager::SetOption(Categories::Types category, float factor) {
    s_categoryVolumesMul[category] = factor;
    if (s_instance) s_instance->ApplyVolume(category);
}

void Manager::SetSoundsVolumeMul(float factor) {
    for (int category = Categories::AudioFX; category < Categories::Count; ++category)
        SetOption(static_cast<Categories::Types>(category), factor);
    if (s_movieVolumeHook) s_movieVolumeHook(factor);
}

// Columns: name, seconds of its fade, and a gain for each category.
void Manager::LoadMixerSettings(const char* fileName) {
    constexpr int kFirstGain = 2;
    for (SettingsFile file(fileName); file.ReadLine() >= 0;) {
        const char* name = nullptr;
        file.Get(0, name);
        if (!*name) break;
        auto* mixer = new MixerSettings{name};
        file.Get(1, mixer->interpolationTime);
        for (int category = 0; category < Categories::Count; ++category)
            file.Get(kFirstGain + category, mixer->settings[category]);
        std::ranges::copy(mixer->settings, mixer->defaultSettings);
        m_mixerSettings.AddBack(mixer);
    }
}

const MixerSettings* Manager::GetMixerSettings(const char* name) const {
    for (const MixerSettings* mixer : m_mixerSettings) {
        if (UTILS::StringsEqualCI(mixer->name.c_str(), name)) return mixer;
    }
    return nullptr;
}

void Manager::SetMixerSettings(const MixerSettings* mixer, bool interpolate, bool force) {
    if (!mixer || (m_mixerInterpolating && !force)) return;
    m_mixerInterpolating = interpolate && mixer->interpolationTime > 0;
    if (m_mixerInterpolating) {
        std::copy_n(m_currentMixer ? m_currentMixer->settings : s_categoryMixerMul, Categories::Count,
                    m_mixerStartGains);
        m_currentMixerInterpolationTime = 0;
    } else {
        std::ranges::copy(mixer->settings, s_categoryMixerMul);
        ApplyVolumes();
    }
    m_currentMixer = mixer;
}

bool Manager::ApplyMixerSettings(const char* name, bool save) {
    if (save) SaveMixerSettings();
    const MixerSettings* mixer = GetMixerSettings(name);
    SetMixerSettings(mixer, true, false);
    return mixer != nullptr;
}

void Manager::UpdateVolumeSettingsFromGameOptions() {
    SetMixerSettings(GetMixerSettings("Default"), false, true);
    if (kDeveloper || !m_wiiMoteAudioStatusChanged) return;
    for (CAudioRelay* relay : m_audioRelayList) relay->WiiMoteOptionChanged();
    m_wiiMoteAudioStatusChanged = false;
}

void Manager::UpdateMixerSettings(float seconds) {
    if (m_mixerInterpolating) {
        m_currentMixerInterpolationTime += seconds;
        const float done = std::min(m_currentMixerInterpolationTime / m_currentMixer->interpolationTime, 1.f);
        m_mixerInterpolating = done < 1;
        for (int i = 0; i < Categories::Count; ++i)
            s_categoryMixerMul[i] = done * m_currentMixer->settings[i] + (1 - done) * m_mixerStartGains[i];
        ApplyVolumes();
    } else if (m_mixerTracking.GetSize() > 0) {
        for (const EventSource* sound : m_mixerTracking) {
            RWS_ASSERT(sound, "Invalid sound in mixer. This should not happen");
            if (sound && !sound->IsIdle()) return;
        }
        RestoreMixerSettings();
        m_mixerTracking.Clear();
    }
}

// A tracked sound that goes has ended as well.
void Manager::UntrackSound(const EventSource* sound) {
    bool tracked = false;
    while (m_mixerTracking.Remove(sound)) tracked = true;
    if (tracked && m_mixerTracking.GetSize() == 0) RestoreMixerSettings();
}

}  // namespace Audio
