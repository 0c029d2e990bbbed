// The numbers, records and callbacks of sound.h, which is the header to include.
#pragma once

namespace FMOD {
class Channel;
class ChannelGroup;
class Event;
class EventGroup;
class EventSystem;
class Sound;
class System;
}  // namespace FMOD

using FMOD_SYSTEM = FMOD::System;
using FMOD_SOUND = FMOD::Sound;
using FMOD_EVENT = FMOD::Event;

constexpr unsigned FMOD_VERSION = 0x42707;

using FMOD_RESULT = int;
constexpr FMOD_RESULT FMOD_OK = 0, FMOD_ERR_FILE_BAD = 1, FMOD_ERR_INVALID_PARAM = 2, FMOD_ERR_EVENT_NOTFOUND = 3,
                      FMOD_ERR_FILE_NOTFOUND = 23, FMOD_ERR_MEMORY = 44, FMOD_ERR_UNSUPPORTED = 82;

using FMOD_MODE = unsigned;
constexpr FMOD_MODE FMOD_2D = 0x8, FMOD_3D = 0x10, FMOD_HARDWARE = 0x20, FMOD_CREATESTREAM = 0x80,
                    FMOD_CREATESAMPLE = 0x100, FMOD_OPENUSER = 0x400;

using FMOD_EVENT_MODE = unsigned;
constexpr FMOD_EVENT_MODE FMOD_EVENT_DEFAULT = 0,  // its waves are read whole when the call returns
    FMOD_EVENT_NONBLOCKING = 1,                    // the updates read them
    FMOD_EVENT_INFOONLY = 4;                       // can't be played

using FMOD_EVENT_STATE = unsigned;
constexpr FMOD_EVENT_STATE FMOD_EVENT_STATE_READY = 0x1,  // and silent
    FMOD_EVENT_STATE_LOADING = 0x2, FMOD_EVENT_STATE_ERROR = 0x4,
                           FMOD_EVENT_STATE_CHANNELSACTIVE = 0x10,  // playing, fading or paused
    FMOD_EVENT_STATE_INFOONLY = 0x20, FMOD_EVENT_STATE_STARVING = 0x40;

constexpr unsigned FMOD_MEMORY_PERSISTENT = 0x200000;
constexpr int FMOD_MEMORY_DETAILS = 48;  // words in the details of getMemoryInfo
constexpr int FMOD_CHANNEL_FREE = -1;

enum FMOD_TIMEUNIT { FMOD_TIMEUNIT_MS = 1 };
enum FMOD_SPEAKER { FMOD_SPEAKER_FRONT_LEFT, FMOD_SPEAKER_FRONT_RIGHT };
enum FMOD_SPEAKERMODE { FMOD_SPEAKERMODE_PROLOGIC = 7 };
enum FMOD_SOUND_FORMAT { FMOD_SOUND_FORMAT_NONE, FMOD_SOUND_FORMAT_PCM16 };
enum FMOD_EVENT_RESOURCE {
    FMOD_EVENT_RESOURCE_STREAMS_AND_SAMPLES,
    FMOD_EVENT_RESOURCE_STREAMS,
    FMOD_EVENT_RESOURCE_SAMPLES
};
enum FMOD_EVENT_CALLBACKTYPE { FMOD_EVENT_CALLBACKTYPE_STOLEN = 3, FMOD_EVENT_CALLBACKTYPE_EVENTFINISHED = 4 };
enum FMOD_SYSTEM_CALLBACKTYPE {
    FMOD_SYSTEM_CALLBACKTYPE_DEVICELISTCHANGED,
    FMOD_SYSTEM_CALLBACKTYPE_MEMORYALLOCATIONFAILED,
    FMOD_SYSTEM_CALLBACKTYPE_THREADCREATED,
    FMOD_SYSTEM_CALLBACKTYPE_BADDSPCONNECTION,
    FMOD_SYSTEM_CALLBACKTYPE_BADDSPLEVEL,
};
enum FMOD_EVENT_PROPERTY {
    FMOD_EVENTPROPERTY_MAX_PLAYBACKS = 12,       // can only be read
    FMOD_EVENTPROPERTY_MODE = 14,                // can only be read
    FMOD_EVENTPROPERTY_FADEOUT = 37,             // milliseconds
    FMOD_EVENTPROPERTY_CONTROLLER_SPEAKER = 42,  // the next start takes it for a mask of remotes; -1: television
};

using FMOD_MEMORY_ALLOCCALLBACK = void* (*)(unsigned size, unsigned type);
using FMOD_MEMORY_REALLOCCALLBACK = void* (*)(void* block, unsigned size, unsigned type);
using FMOD_MEMORY_FREECALLBACK = void (*)(void* block, unsigned type);
using FMOD_FILE_OPENCALLBACK = FMOD_RESULT (*)(const char* name, int unicode, unsigned* size, void** handle,
                                               void** user);
using FMOD_FILE_CLOSECALLBACK = FMOD_RESULT (*)(void* handle, void* user);
using FMOD_FILE_READCALLBACK = FMOD_RESULT (*)(void* handle, void* buffer, unsigned size, unsigned* read, void* user);
using FMOD_FILE_SEEKCALLBACK = FMOD_RESULT (*)(void* handle, unsigned position, void* user);
using FMOD_SOUND_PCMREADCALLBACK = FMOD_RESULT (*)(FMOD_SOUND* sound, void* buffer, unsigned bytes);
using FMOD_SOUND_PCMSETPOSCALLBACK = FMOD_RESULT (*)(FMOD_SOUND* sound, int subSound, unsigned position, FMOD_TIMEUNIT);
using FMOD_SYSTEM_CALLBACK = FMOD_RESULT (*)(FMOD_SYSTEM* system, FMOD_SYSTEM_CALLBACKTYPE type, void*, void*);
using FMOD_EVENT_CALLBACK = FMOD_RESULT (*)(FMOD_EVENT* event, FMOD_EVENT_CALLBACKTYPE type, void*, void*, void* user);

struct FMOD_VECTOR {
    float x, y, z;
};

struct FMOD_WII_INFO {
    int dvdreadpriority, muteremotespeakerifnosound, audiolibsinitialized;
};

struct FMOD_ADVANCEDSETTINGS {
    int cbsize;
    unsigned eventqueuesize;
};

struct FMOD_EVENT_LOADINFO {
    unsigned size, loadfrommemory_length;
};

struct FMOD_EVENT_INFO {
    int positionms;
    int lengthms;  // -1: it loops. 0 until its waves are loaded
};

struct FMOD_CREATESOUNDEXINFO {
    int cbsize;
    unsigned length;
    int numchannels, defaultfrequency;
    FMOD_SOUND_FORMAT format;
    unsigned decodebuffersize;  // ignored: the mixer pulls what each block needs
    FMOD_SOUND_PCMREADCALLBACK pcmreadcallback;
    FMOD_SOUND_PCMSETPOSCALLBACK pcmsetposcallback;  // never called
    void* userdata;
};

// Levels are hundredths of a decibel, -10000 being silence; times are seconds, references hertz.
struct FMOD_REVERB_PROPERTIES {
    int Room, RoomHF, RoomLF, Reflections, Reverb;
    float DecayTime, DecayHFRatio, ReflectionsDelay, ReverbDelay, HFReference, LFReference;
    float Diffusion;  // 0 to 1

    // These are only kept.
    int Instance, Environment;
    float EnvSize, EnvDiffusion, DecayLFRatio, ReflectionsPan[3], ReverbPan[3], EchoTime, EchoDepth, ModulationTime,
        ModulationDepth, AirAbsorptionHF, RoomRolloffFactor, Density;
    unsigned Flags;
};
