/*
 * Creates and destroys the one engine of the layer and carries out the calls on the event system,
 * the system and plain sounds. EventSystem_Create has to come before any call that goes through
 * engine(), since that follows the pointer unchecked; mix and the controller command manage
 * without an engine. After init the host pulls its audio through pullForHost into the mixer.
 * Projects come in through load, plain sounds through createSound, and playSound turns a sound
 * into a voice that the mixer runs. What the mix reads is changed under the recursive Lock.
 */
#include "platform/sound/Engine.h"

#include <algorithm>
#include <cstdio>

#include "platform/host/host.h"

namespace sound {
namespace {

// Null before EventSystem_Create and again after release.
Engine* s_engine = nullptr;

// In virtual time only a recording listens.
void pullForHost(float* stereo, int frames) {
    // Without a listener the mixer still gets the call and the number of frames, only with no
    // buffer to write to.
    mix(host::options().virtualTime && host::options().wav.empty() ? nullptr : stereo, frames);
}

FMOD_RESULT openPlainSound(PlainSound& sound, const FMOD_CREATESOUNDEXINFO* info) {
    if (info) sound.setUserData(info->userdata);
    if (!(sound.mode & FMOD_OPENUSER)) {
        const std::shared_ptr<File> file = File::open(engine().files, sound.name);
        const FMOD_RESULT result = file ? sound.wave.open(file, {0, file->size(), 0, 0}) : FMOD_ERR_FILE_NOTFOUND;
        // The wave is read in whole here, also when it was asked for through createStream.
        sound.wave.readAll();
        return result;
    }
    // A user stream has to be 16-bit PCM with one or two channels and a rate from 1 to
    // kMaxWaveRate, and it needs the callback that delivers its samples.
    if (!info || !info->pcmreadcallback || info->format != FMOD_SOUND_FORMAT_PCM16 || info->numchannels < 1 ||
        info->numchannels > 2 || info->defaultfrequency < 1 || info->defaultfrequency > kMaxWaveRate)
        return FMOD_ERR_INVALID_PARAM;
    sound.stream = {&sound, info->pcmreadcallback, info->defaultfrequency, info->numchannels};
    return FMOD_OK;
}

FMOD_RESULT addProject(std::span<const char> bytes, FMOD::EventProject** project) {
    std::optional<EventFile> file = EventFile::read(bytes);
    // A project joins the list only if its file could be read. The list doesn't move its elements,
    // so the pointer given out stays good while later projects are added.
    return file ? give(project, &engine().projects.emplace_back(std::move(*file))) : FMOD_ERR_FILE_BAD;
}

}  // namespace

Engine& engine() { return *s_engine; }

void mix(float* stereo, int frames) {
    const Lock lock;
    // Without an engine the buffer is filled with silence, two floats for each frame. A null
    // buffer is left alone in both cases.
    if (s_engine)
        s_engine->mixer.mix(stereo, frames);
    else if (stereo)
        std::fill_n(stereo, 2 * frames, 0.f);
}

}  // namespace sound

FMOD_RESULT FMOD_Wii_Controller_Command(int controller, int command) {
    if (!sound::s_engine || controller < 0 || controller >= sound::kRemotes) return FMOD_ERR_INVALID_PARAM;
    // Command 0 turns the speaker on and any other turns it off. The host and the mixer each keep
    // their own note of it, so both are set.
    host::remote(controller).speaker = command == 0;
    return sound::setLocked(sound::engine().mixer.surroundings.speakerOn[controller], command == 0);
}

namespace FMOD {

using sound::engine, sound::give, sound::Lock;

FMOD_RESULT Object::setUserData(void* data) { return sound::setLocked(m_userData, data); }
FMOD_RESULT Object::getUserData(void** data) { return give(data, m_userData); }

FMOD_RESULT EventSystem_Create(EventSystem** system) {
    give(system, nullptr);
    // Only one engine can exist at a time; release has to come before the next one is created.
    if (sound::s_engine) return FMOD_ERR_UNSUPPORTED;
    sound::s_engine = new sound::Engine;
    return give(system, &engine().eventSystem);
}

FMOD_RESULT EventSystem::init(int maxChannels, unsigned, void*, unsigned) {
    if (maxChannels < 1) return FMOD_ERR_INVALID_PARAM;
    // The number of channels limits how many voices are heard, not how many may be created. The
    // other arguments have no effect.
    sound::setLocked(engine().mixer.maxHeard, size_t(maxChannels));
    host::soundOutput(sound::pullForHost);
    host::speakerListener = &engine().speakers;
    return FMOD_OK;
}

FMOD_RESULT EventSystem::release() {
    // The host lets go of the mix and the speakers first, so that it doesn't call into an engine
    // being taken down. The projects go next, while the mixer and the groups that their instances
    // are tied to still stand.
    host::soundOutput(nullptr);
    host::speakerListener = nullptr;
    engine().projects.clear();
    delete sound::s_engine;
    sound::s_engine = nullptr;
    return FMOD_OK;
}

FMOD_RESULT EventSystem::update() {
    for (sound::Project& project : engine().projects) project.bank.update();
    return FMOD_OK;
}

FMOD_RESULT EventSystem::getSystemObject(System** system) { return give(system, &engine().system); }

FMOD_RESULT EventSystem::setMediaPath(const char* path) {
    engine().mediaPath = path ? path : "";
    return FMOD_OK;
}

FMOD_RESULT EventSystem::load(const char* nameOrData, FMOD_EVENT_LOADINFO* info, EventProject** project) {
    constexpr uint32_t kMaxBytes = 16 << 20;
    give(project, nullptr);
    if (!nameOrData) return FMOD_ERR_INVALID_PARAM;
    // With a length given, the pointer is the event file itself and not a name. The reader copies
    // the texts and numbers out, so the caller's memory isn't needed after the call.
    if (info && info->loadfrommemory_length)
        return sound::addProject({nameOrData, info->loadfrommemory_length}, project);
    // The media path is put directly in front of the name, so it has to bring its own separator at
    // the end.
    const std::shared_ptr<sound::File> file = sound::File::open(engine().files, engine().mediaPath + nameOrData);
    if (!file) return FMOD_ERR_FILE_NOTFOUND;
    // At most 16 << 20 = 16777216 bytes are taken in.
    std::vector<char> bytes(std::min(file->size(), kMaxBytes));
    return file->read(0, bytes.data(), uint32_t(bytes.size())) ? sound::addProject(bytes, project) : FMOD_ERR_FILE_BAD;
}

FMOD_RESULT EventSystem::getEvent(const char* path, FMOD_EVENT_MODE mode, Event** event) {
    give(event, nullptr);
    // The first project whose name leads the path answers for good: if it lacks the event, its
    // error is returned and no later project is asked.
    for (sound::Project& project : engine().projects)
        if (const char* rest = sound::behindFolder(path, project.file.project))
            return project.getEvent(rest, mode, event);
    return FMOD_ERR_EVENT_NOTFOUND;
}

FMOD_RESULT EventSystem::set3DNumListeners(int count) {
    if (count < 1 || count > std::ssize(engine().mixer.surroundings.listeners)) return FMOD_ERR_INVALID_PARAM;
    engine().listeners = count;
    return FMOD_OK;
}

FMOD_RESULT EventSystem::set3DListenerAttributes(int index, const FMOD_VECTOR* position, const FMOD_VECTOR* velocity,
                                                 const FMOD_VECTOR* forward, const FMOD_VECTOR* up) {
    if (index < 0 || index >= engine().listeners) return FMOD_ERR_INVALID_PARAM;
    const Lock lock;
    sound::Listener& listener = engine().mixer.surroundings.listeners[index];
    // takeVector passes over null and over vectors that aren't finite, so a caller can change one
    // of the four and leave the others as they are.
    sound::takeVector(listener.position, position);
    sound::takeVector(listener.velocity, velocity);
    sound::takeVector(listener.forward, forward);
    sound::takeVector(listener.up, up);
    return FMOD_OK;
}

FMOD_RESULT System::get3DNumListeners(int* count) { return give(count, engine().listeners); }

FMOD_RESULT System::get3DListenerAttributes(int index, FMOD_VECTOR* position, FMOD_VECTOR* velocity,
                                            FMOD_VECTOR* forward, FMOD_VECTOR* up) {
    if (index < 0 || index >= engine().listeners) return FMOD_ERR_INVALID_PARAM;
    const sound::Listener& listener = engine().mixer.surroundings.listeners[index];
    give(position, listener.position);
    give(velocity, listener.velocity);
    give(forward, listener.forward);
    return give(up, listener.up);
}

FMOD_RESULT System::getVersion(unsigned* version) { return give(version, FMOD_VERSION); }

FMOD_RESULT System::setFileSystem(FMOD_FILE_OPENCALLBACK open, FMOD_FILE_CLOSECALLBACK close,
                                  FMOD_FILE_READCALLBACK read, FMOD_FILE_SEEKCALLBACK seek, int) {
    engine().files = {open, close, read, seek};
    return FMOD_OK;
}

FMOD_RESULT System::getMasterChannelGroup(ChannelGroup** group) {
    return give(group, &engine().mixer.surroundings.master);
}
FMOD_RESULT System::getMasterSoundGroup(SoundGroup** group) { return give(group, &engine().soundGroup); }
FMOD_RESULT System::createChannelGroup(const char*, ChannelGroup** group) {
    return give(group, &engine().groups.emplace_back());
}

FMOD_RESULT System::createSound(const char* name, FMOD_MODE mode, FMOD_CREATESOUNDEXINFO* info, Sound** result) {
    // The sound is made in its place in the list before it is opened, because a user stream keeps
    // a pointer to it.
    sound::PlainSound& made = engine().sounds.emplace_back();
    made.name = name ? name : "";
    made.mode = mode;
    const FMOD_RESULT opened = sound::openPlainSound(made, info);
    give(result, opened == FMOD_OK ? &made : nullptr);
    // This takes the sound out of the list and destroys it, so the reference must not be used
    // afterwards.
    if (opened != FMOD_OK) made.release();
    return opened;
}

FMOD_RESULT System::createStream(const char* name, FMOD_MODE mode, FMOD_CREATESOUNDEXINFO* info, Sound** result) {
    return createSound(name, mode | FMOD_CREATESTREAM, info, result);
}

FMOD_RESULT System::playSound(int, Sound* played, bool paused, Channel** channel) {
    give(channel, nullptr);
    if (!played) return FMOD_ERR_INVALID_PARAM;
    auto& plain = static_cast<sound::PlainSound&>(*played);
    // Held from making the voice to starting it, so that the mix doesn't meet a voice that is half
    // set up.
    const Lock lock;
    sound::Voice& voice = engine().plainVoices.emplace_back();
    // A stream with a callback is played as such, anything else as its wave, which here doesn't
    // loop.
    voice.prepare(plain.stream.read ? sound::Playhead(plain.stream) : sound::Playhead(plain.wave, false),
                  engine().mixer.surroundings.master);
    voice.setMode(plain.mode);
    voice.paused = paused;
    // Noted so that the sound's release can find the voices that play it.
    plain.voices.push_back(&voice);
    engine().mixer.start(voice);
    return give(channel, &voice);
}

FMOD_RESULT System::setReverbProperties(const FMOD_REVERB_PROPERTIES* properties) {
    if (!properties) return FMOD_ERR_INVALID_PARAM;
    const Lock lock;
    engine().mixer.reverb.set(*properties);
    return FMOD_OK;
}

FMOD_RESULT System::getReverbProperties(FMOD_REVERB_PROPERTIES* properties) {
    return give(properties, engine().mixer.reverb.properties());
}

FMOD_RESULT System::getChannelsPlaying(int* count) {
    const Lock lock;
    // Voices of events are counted too, since they run in the same mixer.
    return give(count, int(engine().mixer.voices().size()));
}

FMOD_RESULT System::getMemoryInfo(unsigned, unsigned, unsigned* total, unsigned* details) {
    if (details) std::fill_n(details, FMOD_MEMORY_DETAILS, 0);
    int waves = 0;
    Memory_GetStats(&waves, nullptr);
    return give(total, unsigned(sizeof(sound::Engine)) + unsigned(waves));
}

FMOD_RESULT System::getSoundRAM(int* current, int* maximum, int* total) {
    for (int* result : {current, maximum, total}) give(result, 0);
    return FMOD_OK;
}

FMOD_RESULT Sound::release() {
    const Lock lock;
    // The voices live in the engine's list and outlast the sound. Each is stopped and its playhead
    // emptied, so that none still refers to the wave or stream about to go.
    for (sound::Voice* voice : static_cast<sound::PlainSound*>(this)->voices) {
        voice->stop();
        voice->playhead = {};
    }
    // This destroys the object the method was called on, so nothing may touch its members after
    // this line.
    engine().sounds.remove_if([this](const Sound& other) { return &other == this; });
    return FMOD_OK;
}

FMOD_RESULT Sound::getName(char* name, int size) {
    if (!name || size < 1) return FMOD_ERR_INVALID_PARAM;
    // A name that is too long is cut to size - 1 characters, and the result is terminated in any
    // case.
    std::snprintf(name, size_t(size), "%s", static_cast<sound::PlainSound*>(this)->name.c_str());
    return FMOD_OK;
}

FMOD_RESULT Sound::getNumSubSounds(int* count) { return give(count, 0); }

FMOD_RESULT Sound::getSubSound(int, Sound** result) {
    give(result, nullptr);
    return FMOD_ERR_INVALID_PARAM;
}

}  // namespace FMOD
