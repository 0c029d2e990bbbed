/*
 * Wraps one library sound and the channel on which it was last started as a whole. Loading fills
 * the sound, Play fills the channel, and the setters then act on that channel; without one they
 * return InvalidHandle. All starts go through Start, which applies the stored priority. The loads
 * and the destructor report to the system's callback, so the system must exist as long as its
 * sources do.
 */
#include "game/System/Audio/Core/Source.h"

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Files/SoundProject.h"
#include "game/System/Core/Debug.h"

namespace Audio {

Source::~Source() {
    // The sink is told first, while the sound and channel can still be asked about. The channel is
    // stopped before the sound that it plays is released.
    System::GetInstance()->TriggerCallback(CBT_SOUND_DELETING, this);
    Source::Stop(false);
    if (m_fmodSound) m_fmodSound->release();
}

int Source::Load(const char* name, int, SourceParams* params) {
    auto* info = params ? static_cast<FMOD_CREATESOUNDEXINFO*>(params->customData) : nullptr;
    const int result = System::GetInstance()->GetFMODSystem()->createSound(name, FMOD_CREATESAMPLE, info, &m_fmodSound);
    System::GetInstance()->TriggerCallback(CBT_SOUND_CREATING, this);
    return result;
}

// The library reads only files, and those whole: for this moment the block is one.
int Source::Load(const void* data, int length, int mode, SourceParams*) {
    FMOD_CREATESOUNDEXINFO info{};
    info.cbsize = sizeof info;
    info.length = static_cast<unsigned>(length);
    info.userdata = this;
    SourceParams params{&info};
    // The project lives on the stack and is listed only so that the library's file requests can
    // find the block under its name. It must leave the list before this returns, and destroy is
    // false because nobody may delete a local.
    SoundProject project;
    project.soundFile = MemoryStream("memory", static_cast<const char*>(data), length);
    System::GetInstance()->AddSoundProject(&project);
    const int result = Load(project.soundFile.m_name.c_str(), mode, &params);
    System::GetInstance()->FreeSoundProject(&project, false);
    return result;
}

int Source::LoadStream(const char* name, int, SourceParams*) {
    System& system = *System::GetInstance();
    const int result =
        system.GetFMODSystem()->createStream(name, FMOD_HARDWARE | FMOD_CREATESTREAM, nullptr, &m_fmodSound);
    if (result == Ok) system.TriggerCallback(CBT_SOUND_CREATING, this);
    return result;
}

char* Source::GetName(char* buffer, int size) const {
    *buffer = 0;
    if (m_fmodSound) m_fmodSound->getName(buffer, size);
    return buffer;
}

int Source::GetNumSubSounds() const {
    int count = 0;
    if (m_fmodSound) m_fmodSound->getNumSubSounds(&count);
    return count;
}

// Each successful call makes a new source, which the system keeps in its list. A bad index or a
// failed lookup gives null.
Source* Source::GetSubSoundAsSource(int index) {
    const bool inRange = index >= 0 && index < GetNumSubSounds();
    RWS_ASSERT(inRange, "Sub-sound index out of range");
    FMOD::Sound* sound = nullptr;
    if (inRange) m_fmodSound->getSubSound(index, &sound);
    return sound ? System::GetInstance()->LoadSource(sound) : nullptr;
}

int Source::Start(FMOD::Sound* sound, Channel::Type type, bool paused, FMOD::Channel*& channel) const {
    const int result = System::GetInstance()->GetFMODSystem()->playSound(type, sound, paused, &channel);
    if (result != Ok) return result;
    // A channel exists only after the start, so the priority kept from SetPriority is set again
    // each time. ChannelStart then puts the channel in the master group, whose volume applies to
    // it.
    channel->setPriority(m_priority);
    System::GetInstance()->ChannelStart(channel);
    return Ok;
}

int Source::Play(Channel::Type channel, bool paused) { return Start(m_fmodSound, channel, paused, m_fmodChannel); }

int Source::Play(int subSound, Channel::Type channel, bool paused) {
    const bool inRange = subSound >= 0 && subSound < GetNumSubSounds();
    RWS_ASSERT(inRange, "Out or range index");
    FMOD::Sound* sound = nullptr;
    if (inRange) m_fmodSound->getSubSound(subSound, &sound);
    // The channel goes to a local, so Stop, Pause and the setters go on acting on the one from the
    // other Play.
    FMOD::Channel* started = nullptr;
    return Start(sound, channel, paused, started);
}

int Source::PlayRange(const int* subSounds, int count, Channel::Type channel, bool paused) {
    int started = 0;
    // A failed start doesn't end the loop: three indices of which one is out of range give 2.
    for (int i = 0; i < count; ++i) started += Play(subSounds[i], channel, paused) == Ok;
    return started;
}

int Source::PlayAll(Channel::Type channel, bool paused) {
    const int count = GetNumSubSounds();
    // A sound without sub-sounds is played itself, on the kept channel, and the result is 1 or 0
    // rather than an error code.
    if (count == 0) return Play(channel, paused) == Ok;
    int started = 0;
    for (int i = 0; i < count; ++i) started += Play(i, channel, paused) == Ok;
    return started;
}

int Source::Stop(bool) {
    if (m_fmodChannel) m_fmodChannel->stop();
    // Forgetting the channel makes a second Stop harmless, and later setters return InvalidHandle
    // until the next Play.
    m_fmodChannel = nullptr;
    return Ok;
}

bool Source::HasChannel() const {
    RWS_ASSERT(m_fmodChannel, "Audio error");
    return m_fmodChannel != nullptr;
}

int Source::Pause(bool paused) { return HasChannel() ? m_fmodChannel->setPaused(paused) : InvalidHandle; }

bool Source::IsPlaying() const {
    RWS_ASSERT(m_fmodSound, "Audio error");
    bool playing = false;
    // The library refuses a handle whose sound has ended, so a failed query counts as not playing.
    return m_fmodChannel && m_fmodChannel->isPlaying(&playing) == FMOD_OK && playing;
}

bool Source::IsPaused() const {
    bool paused = false;
    return m_fmodChannel && m_fmodChannel->getPaused(&paused) == FMOD_OK && paused;
}

int Source::SetPosition(const float* xyz) {
    if (!HasChannel()) return InvalidHandle;
    FMOD_MODE mode = 0;
    m_fmodChannel->getMode(&mode);
    // The library takes 3D attributes only on a 3D channel. The two mode bits exclude each other,
    // so one is cleared as the other is set and the remaining bits stay.
    if (!(mode & FMOD_3D)) m_fmodChannel->setMode((mode & ~FMOD_2D) | FMOD_3D);
    const FMOD_VECTOR position = ToVector(xyz);
    // A null velocity leaves the channel's present one alone; SetVelocity does the same for the
    // position.
    return m_fmodChannel->set3DAttributes(&position, nullptr);
}

int Source::SetVelocity(const float* xyz) {
    const FMOD_VECTOR velocity = ToVector(xyz);
    return HasChannel() ? m_fmodChannel->set3DAttributes(nullptr, &velocity) : InvalidHandle;
}

int Source::GetPosition(float* xyz) {
    FMOD_VECTOR position;
    const int result = HasChannel() ? m_fmodChannel->get3DAttributes(&position, nullptr) : InvalidHandle;
    // The local vector is filled only on success, so on failure the caller's floats stay as they
    // were.
    if (result == Ok) FromVector(position, xyz);
    return result;
}

int Source::GetVelocity(float* xyz) {
    FMOD_VECTOR velocity;
    const int result = HasChannel() ? m_fmodChannel->get3DAttributes(nullptr, &velocity) : InvalidHandle;
    if (result == Ok) FromVector(velocity, xyz);
    return result;
}

int Source::GetStats(StatsType type, Stats* stats) {
    stats->numActiveChannels = 1;
    stats->cpuUsage = {};
    // Without a channel this returns Fail, and without the StatsMemory bit UnSupported; the two
    // fields above are set in either case.
    return GetMemoryStats(m_fmodChannel, type, stats);
}

float Source::GetPlayTime() {
    RWS_ASSERT(m_fmodSound, "Audio error");
    unsigned position = 0;
    if (m_fmodChannel) m_fmodChannel->getPosition(&position, FMOD_TIMEUNIT_MS);
    // In milliseconds, and 0 when nothing was started.
    return static_cast<float>(position);
}

int Source::SetVolume(float volume) { return m_fmodChannel ? m_fmodChannel->setVolume(volume) : InvalidHandle; }

float Source::GetVolume() {
    float volume = 1;
    if (HasChannel()) m_fmodChannel->getVolume(&volume);
    return volume;
}

int Source::SetPriority(int priority) {
    // Without a channel the new priority isn't remembered either: the next Play still uses the old
    // one, at first 128.
    if (!m_fmodChannel) return InvalidHandle;
    m_priority = priority;
    return m_fmodChannel->setPriority(priority);
}

}  // namespace Audio
