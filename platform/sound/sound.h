// Sound: projects of events, the channels that play their waves, groups of channels, a listener and one reverb.
//
// One event system at a time. Calls come from the main thread, and all files are read there, through the callbacks of
// setFileSystem. Only a user stream's read callback runs on the device's thread: it holds the layer's lock, so it must
// not wait for anything that is held around a call to the layer, and may itself call nothing but getUserData. Results
// may be null where nobody wants them.
//
// States change inside the call that changes them. What is started is heard from the second block of 5 ms on, so that
// volume, group and place may be set behind the start. The same calls at the same times give the same samples.
//
// An event lives until freeEventData or its project's release, and is never taken away; its channels and its channel
// group live as long. Other channels and groups live as long as the system; a channel that has ended stays silent.
// Waves stay until their project goes: once each event was fetched with FMOD_EVENT_DEFAULT, the bank's file may go.
#pragma once

#include "platform/sound/types.h"

FMOD_RESULT FMOD_Wii_Controller_Command(int controller, int command);                // 0: its speaker on, 1: off
FMOD_RESULT FMOD_Channel_SetControllerSpeaker(FMOD::Channel* channel, int speaker);  // 0: television, n: remote n - 1
// Routes one side of a stereo wave. The mask has a bit for each remote; 0 is the television.
FMOD_RESULT FMOD_Channel_SetControllerSpeakerSubchannel(FMOD::Channel* channel, int mask, int subchannel);

namespace sound {
// What the machine's output pulls: interleaved stereo, 48,000 frames a second. With null only time passes.
void mix(float* stereo, int frames);
}  // namespace sound

namespace FMOD {

// Where waves get their memory; null callbacks mean the C library. Not while a wave exists. There are no pools.
FMOD_RESULT Memory_Initialize(void* pool, int poolLength, FMOD_MEMORY_ALLOCCALLBACK allocate,
                              FMOD_MEMORY_REALLOCCALLBACK reallocate, FMOD_MEMORY_FREECALLBACK free, unsigned types);
FMOD_RESULT Memory_GetStats(int* current, int* maximum, bool blocking = true);
FMOD_RESULT EventSystem_Create(EventSystem** system);

// The layer makes and owns all its objects.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    FMOD_RESULT setUserData(void* data);
    FMOD_RESULT getUserData(void** data);

protected:
    Object() = default;
    ~Object() = default;

private:
    void* m_userData = nullptr;
};

class Sound : public Object {
public:
    FMOD_RESULT release();  // stops its channels
    FMOD_RESULT getName(char* name, int size);
    FMOD_RESULT getNumSubSounds(int* count);  // always none
    FMOD_RESULT getSubSound(int index, Sound** sound);
};

class Channel : public Object {
public:
    FMOD_RESULT stop();
    FMOD_RESULT isPlaying(bool* playing);
    FMOD_RESULT setPaused(bool paused);
    FMOD_RESULT getPaused(bool* paused);
    FMOD_RESULT setVolume(float volume);  // all volumes are held between 0 and 1
    FMOD_RESULT getVolume(float* volume);
    // When more play than are mixed, the lowest numbers are heard, then the loudest; the rest go on unheard.
    FMOD_RESULT setPriority(int priority);
    FMOD_RESULT setChannelGroup(ChannelGroup* group);
    FMOD_RESULT setMode(FMOD_MODE mode);
    FMOD_RESULT getMode(FMOD_MODE* mode);
    FMOD_RESULT set3DAttributes(const FMOD_VECTOR* position, const FMOD_VECTOR* velocity);
    FMOD_RESULT get3DAttributes(FMOD_VECTOR* position, FMOD_VECTOR* velocity);
    FMOD_RESULT setPosition(unsigned position, FMOD_TIMEUNIT unit);   // not for user streams
    FMOD_RESULT getPosition(unsigned* position, FMOD_TIMEUNIT unit);  // of a user stream: all that was pulled
    FMOD_RESULT setInputChannelMix(const float* levels, int count);
    FMOD_RESULT setSpeakerLevels(FMOD_SPEAKER speaker, const float* levels, int count);
    FMOD_RESULT getMemoryInfo(unsigned bits, unsigned eventBits, unsigned* total, unsigned* details);
};

// Volume, pause and stop reach what hangs in a group. Made groups stand beside the master group, not in it; only the
// master's pitch bends everything, except user streams. Pitch 0 holds the position.
class ChannelGroup : public Object {
public:
    FMOD_RESULT setVolume(float volume);
    FMOD_RESULT getVolume(float* volume);
    FMOD_RESULT setPaused(bool paused);
    FMOD_RESULT setPitch(float pitch);
    FMOD_RESULT stop();
    // Moves it here. An event's group refuses other groups, and other channels too.
    FMOD_RESULT addGroup(ChannelGroup* child);
    // Those that play in this very group. One may end between the two calls: then the last index gives null.
    FMOD_RESULT getNumChannels(int* count);
    FMOD_RESULT getChannel(int index, Channel** channel);
};

class SoundGroup : public Object {};

class System : public Object {
public:
    // Output is stereo, distances are metres, speeds bend no pitch, and the system has nothing to report.
    FMOD_RESULT setSpeakerMode(FMOD_SPEAKERMODE) { return FMOD_OK; }
    FMOD_RESULT setAdvancedSettings(FMOD_ADVANCEDSETTINGS*) { return FMOD_OK; }
    FMOD_RESULT set3DSettings(float, float, float) { return FMOD_OK; }
    FMOD_RESULT setCallback(FMOD_SYSTEM_CALLBACK) { return FMOD_OK; }
    FMOD_RESULT getVersion(unsigned* version);
    FMOD_RESULT setFileSystem(FMOD_FILE_OPENCALLBACK open, FMOD_FILE_CLOSECALLBACK close, FMOD_FILE_READCALLBACK read,
                              FMOD_FILE_SEEKCALLBACK seek, int blockAlignment);

    FMOD_RESULT getMasterChannelGroup(ChannelGroup** group);
    FMOD_RESULT getMasterSoundGroup(SoundGroup** group);
    FMOD_RESULT createChannelGroup(const char* name, ChannelGroup** group);

    // A sound file, read whole; or, with FMOD_OPENUSER, an endless stream of what the read callback hands out.
    FMOD_RESULT createSound(const char* name, FMOD_MODE mode, FMOD_CREATESOUNDEXINFO* info, Sound** sound);
    FMOD_RESULT createStream(const char* name, FMOD_MODE mode, FMOD_CREATESOUNDEXINFO* info, Sound** sound);
    FMOD_RESULT playSound(int channelIndex, Sound* sound, bool paused, Channel** channel);  // always on a new channel

    FMOD_RESULT setReverbProperties(const FMOD_REVERB_PROPERTIES* properties);  // only 3D channels feed the reverb
    FMOD_RESULT getReverbProperties(FMOD_REVERB_PROPERTIES* properties);
    FMOD_RESULT get3DNumListeners(int* count);
    FMOD_RESULT get3DListenerAttributes(int listener, FMOD_VECTOR* position, FMOD_VECTOR* velocity,
                                        FMOD_VECTOR* forward, FMOD_VECTOR* up);

    FMOD_RESULT getChannelsPlaying(int* count);
    FMOD_RESULT getMemoryInfo(unsigned bits, unsigned eventBits, unsigned* total, unsigned* details);
    FMOD_RESULT getSoundRAM(int* current, int* maximum, int* total);  // there is none apart
};

class EventParameter : public Object {
public:
    FMOD_RESULT getInfo(int* index, const char** name);
    FMOD_RESULT getRange(float* minimum, float* maximum);
    FMOD_RESULT setValue(float value);  // held in its range
    FMOD_RESULT getValue(float* value);
};

// One instance of an event. Volume, pause, place and parameters outlast a stop.
class Event : public Object {
public:
    // Starts anew if it plays, and finishes loading if it must. Beyond its maximum playbacks the oldest one stops.
    FMOD_RESULT start();
    FMOD_RESULT stop(bool immediate = false);  // else it fades, and plays until it is silent
    FMOD_RESULT setPaused(bool paused);
    FMOD_RESULT getPaused(bool* paused);
    FMOD_RESULT setVolume(float volume);  // 1 is as loud as its project says
    FMOD_RESULT getVolume(float* volume);
    FMOD_RESULT getState(FMOD_EVENT_STATE* state);
    FMOD_RESULT getInfo(int* index, const char** name, FMOD_EVENT_INFO* info);
    FMOD_RESULT getParentGroup(EventGroup** group);
    FMOD_RESULT getChannelGroup(ChannelGroup** group);
    FMOD_RESULT setCallback(FMOD_EVENT_CALLBACK, void*) { return FMOD_OK; }  // never called: ask for the state
    FMOD_RESULT getNumParameters(int* count);
    FMOD_RESULT getParameterByIndex(int index, EventParameter** parameter);
    FMOD_RESULT getProperty(const char* name, int* value, bool thisInstance = false);  // fails for the other kind
    FMOD_RESULT getProperty(const char* name, const char** value, bool thisInstance = false);
    FMOD_RESULT getPropertyByIndex(int index, void* value, bool thisInstance = false);  // an int
    FMOD_RESULT setPropertyByIndex(int index, void* value, bool thisInstance = false);  // always of this instance
    FMOD_RESULT set3DAttributes(const FMOD_VECTOR* position, const FMOD_VECTOR* velocity,
                                const FMOD_VECTOR* orientation = nullptr);
    FMOD_RESULT get3DAttributes(FMOD_VECTOR* position, FMOD_VECTOR* velocity, FMOD_VECTOR* orientation = nullptr);
};

// Names and paths ignore case. Each fetch makes a new instance; those for information only are shared.
class EventGroup : public Object {
public:
    FMOD_RESULT getEvent(const char* name, FMOD_EVENT_MODE mode, Event** event);
    FMOD_RESULT getEventByIndex(int index, FMOD_EVENT_MODE mode, Event** event);
    FMOD_RESULT getNumEvents(int* count);
    FMOD_RESULT getNumGroups(int* count);
    FMOD_RESULT getGroupByIndex(int index, bool cacheEvents, EventGroup** group);
    FMOD_RESULT freeEventData(Event* event, bool wait = true);
};

class EventProject : public Object {
public:
    FMOD_RESULT release();
    FMOD_RESULT getInfo(int* index, const char** name);
    FMOD_RESULT getEvent(const char* path, FMOD_EVENT_MODE mode, Event** event);  // "group/event"
    FMOD_RESULT getNumGroups(int* count);
    FMOD_RESULT getGroupByIndex(int index, bool cacheEvents, EventGroup** group);
};

class EventSystem : public Object {
public:
    FMOD_RESULT init(int maxChannels, unsigned flags, void* driverData, unsigned eventFlags);  // the output begins
    FMOD_RESULT release();                                                                     // with all that it made
    FMOD_RESULT update();  // once a tick: reads waves on
    FMOD_RESULT getSystemObject(System** system);
    FMOD_RESULT setMediaPath(const char* path);  // put before the names of event files and banks
    // The event file of that name, or, where the info has a length, these bytes. They aren't needed afterwards.
    FMOD_RESULT load(const char* nameOrData, FMOD_EVENT_LOADINFO* info, EventProject** project);
    FMOD_RESULT getEvent(const char* path, FMOD_EVENT_MODE mode, Event** event);  // "project/group/event"
    FMOD_RESULT set3DNumListeners(int count);                                     // up to 4; only the first one hears
    // The listener's right is up x forward. Null and vectors that aren't finite leave a value as it is.
    FMOD_RESULT set3DListenerAttributes(int listener, const FMOD_VECTOR* position, const FMOD_VECTOR* velocity,
                                        const FMOD_VECTOR* forward, const FMOD_VECTOR* up);
};

}  // namespace FMOD
