// Music. Its loudness is always the product of volume, cross-fade and stop fade; a fade that takes over from another
// begins where that one stands.
#include <algorithm>
#include <string>
#include <utility>

#include "game/System/Audio/CAudioRelay.h"
#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/StringHash.h"

namespace Audio {

static constexpr float kShortestMusicFade = 0.001f, kNoMusicFade = -1;

bool Manager::IsMusicPlaying() const { return m_music && m_music->IsPlaying(); }

float Manager::GetCrossFade() const {
    if (m_totalMusicFadeTime <= 0) return 1;
    const float timer = m_nextMusicFileName.empty() ? m_newMusicFadeInTimer : m_oldMusicFadeOutTimer;
    return std::clamp(timer / m_totalMusicFadeTime, 0.f, 1.f);
}

float Manager::GetStopFade() const {
    return m_musicFadeOutDuration > 0 ? m_musicFadeOutTimer / m_musicFadeOutDuration : 1;
}

bool Manager::SetMusic(const char* name, float, bool, bool, bool, bool) {
    const std::string file = name ? name : "";
    m_nextMusicFileName.clear();
    m_totalMusicFadeTime = 0;
    return BeginMusic(file);
}

bool Manager::BeginMusic(const std::string& name) {
    constexpr size_t kEnding = sizeof ".snd" - 1;
    EndMusic();
    UpdateAutoDeleteSounds(false);
    m_musicFilename = name;
    if (name.size() <= kEnding) return false;

    if (!m_musicRelay) m_musicRelay = new CAudioRelay;
    const std::string piece = name.substr(0, name.size() - kEnding);
    m_music = m_musicRelay->PlaySound((piece + '/' + piece).c_str());
    ApplyVolume(Categories::Music);
    UpdateMusicPause();
    return m_music != nullptr;
}

void Manager::EndMusic() {
    m_musicFadeOutDuration = m_musicFadeOutTimer = kNoMusicFade;
    if (EventSource* music = std::exchange(m_music, nullptr)) {
        music->Stop(false);
        music->Pause(false);  // what is paused never counts as over
    }
}

void Manager::QueueMusic(const char* name, float fadeSeconds) {
    RWS_ASSERT(name, "Music name not set");
    if (!name) return;
    const bool queued = !m_nextMusicFileName.empty();
    if (!IsMusicPlaying() || fadeSeconds < kShortestMusicFade) {
        SetMusic(name);
    } else if (UTILS::StringsEqualCI(name, m_musicFilename.c_str())) {
        if (!queued && m_musicFadeOutTimer < 0) return;
        // It was on its way out, and comes back.
        m_newMusicFadeInTimer = GetCrossFade() * GetStopFade() * fadeSeconds;
        m_totalMusicFadeTime = fadeSeconds;
        m_nextMusicFileName.clear();
        m_musicFadeOutDuration = m_musicFadeOutTimer = kNoMusicFade;
    } else if (!*name) {
        m_musicFadeOutTimer = GetCrossFade() * GetStopFade() * fadeSeconds;
        m_musicFadeOutDuration = fadeSeconds;
        m_totalMusicFadeTime = 0;
        m_nextMusicFileName.clear();
    } else if (queued) {
        m_nextMusicFileName = name;
    } else {
        m_oldMusicFadeOutTimer = GetCrossFade() * fadeSeconds;
        m_totalMusicFadeTime = fadeSeconds;
        m_newMusicFadeInTimer = 0;
        m_nextMusicFileName = name;
    }
}

void Manager::StopMusic(float fadeSeconds) {
    if (!m_music || fadeSeconds < 0) return;
    m_musicFadeOutTimer = GetStopFade() * fadeSeconds;
    m_musicFadeOutDuration = fadeSeconds;
}

void Manager::UpdateMusic(float seconds) {
    UpdateQueuedMusic();
    if (m_pendingMusicRestart && !RestartMusic()) return;
    if (!m_music) return;
    UpdateMusicPause();
    if (m_musicFadeOutTimer >= 0) {
        m_musicFadeOutTimer -= seconds;
        if (m_musicFadeOutTimer <= 0) EndMusic();
    }
    ApplyVolume(Categories::Music);
}

void Manager::UpdateQueuedMusic() {
    const float step = RWS::MainLoop::GetUpdateData()->FrameTick;
    if (m_nextMusicFileName.empty()) {
        m_newMusicFadeInTimer = std::min(m_newMusicFadeInTimer + step, m_totalMusicFadeTime);
        return;
    }
    m_oldMusicFadeOutTimer -= step;
    if (m_oldMusicFadeOutTimer <= 0) BeginMusic(std::exchange(m_nextMusicFileName, {}));
}

void Manager::UpdateMusicPause() {
    const bool pause = !m_enableMusic || m_gamePaused;
    if (m_music && m_music->IsPaused() != pause) m_music->Pause(pause);
}

void Manager::EnableMusic() {
    m_enableMusic = true;
    UpdateMusicPause();
}

void Manager::DisableMusic() {
    m_enableMusic = false;
    UpdateMusicPause();
}

void Manager::MuteMusic(bool mute) {
    if (!m_music) return;
    if (mute && GetVolume(Categories::Music) > 0) m_prevMusicVolume = GetVolume(Categories::Music);
    SetVolume(Categories::Music, mute ? 0 : m_prevMusicVolume);
}

bool Manager::RestartMusic() {
    m_pendingMusicRestart = m_music && IsAsyncThreadActive();
    if (m_pendingMusicRestart) return false;
    if (m_music) m_musicRelay->PlaySound(m_music, nullptr, Channel::Free, false, nullptr);
    return true;
}

EventGroup* Manager::LoadMusic(const char* name, bool) {
    return LoadDiskEventGroup((std::string(name) + ".snd").c_str(), true, true);
}

}  // namespace Audio
