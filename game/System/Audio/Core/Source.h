// A plain sound file on one channel, without a project. The system makes and owns them.
#pragma once

#include "game/System/Audio/ISource.h"
#include "platform/sound/types.h"

namespace Audio {

struct SourceParams {
    void* customData = nullptr;  // an FMOD_CREATESOUNDEXINFO
};

class Source : public ISource {
public:
    explicit Source(FMOD::Sound* sound = nullptr) : m_fmodSound(sound) {}
    ~Source() override;

    int Load(const char* name, int mode, SourceParams* params);
    int Load(const void* data, int length, int mode, SourceParams* params);  // the bytes aren't needed afterwards
    int LoadStream(const char* name, int mode, SourceParams* params);
    bool IsLoaded() const { return true; }
    bool CanPlay() const { return true; }
    char* GetName(char* buffer, int size) const;

    // Sub-sounds play on channels that the source doesn't keep. Ranges tell how many were started.
    int GetNumSubSounds() const;
    Source* GetSubSoundAsSource(int index);
    int Play(int subSound, Channel::Type channel, bool paused);
    int PlayRange(const int* subSounds, int count, Channel::Type channel, bool paused);
    int PlayAll(Channel::Type channel, bool paused);

    int Play(Channel::Type channel, bool paused) override;
    int Stop(bool) override;
    int Pause(bool paused) override;
    bool IsPlaying() const override;
    bool IsPaused() const override;
    int SetPosition(const float* xyz) override;  // makes it 3D
    int SetVelocity(const float* xyz) override;
    int GetPosition(float* xyz) override;
    int GetVelocity(float* xyz) override;
    int GetStats(StatsType type, Stats* stats) override;
    SoundType GetSoundType() override { return SoundTypeDefault; }
    float GetPlayTime() override;
    int SetVolume(float volume) override;
    int SetPriority(int priority) override;
    float GetVolume() override;
    ISource* Clone(bool) override { return nullptr; }

private:
    int Start(FMOD::Sound* sound, Channel::Type type, bool paused, FMOD::Channel*& channel) const;
    bool HasChannel() const;  // asserts it

    FMOD::Sound* m_fmodSound;
    FMOD::Channel* m_fmodChannel = nullptr;
    int m_priority = 128;
};

}  // namespace Audio
