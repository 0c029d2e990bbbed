// The words that all parts of the sound share.
#pragma once

namespace Audio {

// Results. What lies below AppSpecific is the sound library's own code, passed through.
enum Error : int {
    Fail = -1,
    Ok = 0,
    FOpen = 0x17,
    UnSupported = 0x52,
    AppSpecific = 0xFFFFF,
    GenericError = AppSpecific,
    EventLoading,
    EventCannotLoad,
    EventError,
    EventStopped,
    EventNeedsUpdate,
    EventNoUpdateNeeded,
    InvalidParam,
    InvalidHandle,
};

// Where a sound plays.
namespace Channel {
enum Type : int {
    Free = -1,
    Reuse = -2,
    Previous = 0x10000000,
    Dual = 0x100000,
    WiiController0 = 0x1000000,
    WiiController1,
    WiiController2,
    WiiController3,
};
constexpr bool IsWiiChannel(Type type) { return type >= WiiController0 && type <= WiiController3; }
}  // namespace Channel

namespace Categories {
enum Types : int { Music, AudioFX, UI, FMV, Objects, Fanfare, WiiMote, Count };
}

enum PauseType { FrozenPause, GameMenuPause, GenericPause };  // only the first silences the interface too
enum SoundType { SoundTypeDefault, SoundTypeEvent };

enum CallbackType {
    CBT_AUDIO_SYSTEM,  // the object is a SystemCallbackInfo
    CBT_EVENT_SOURCE,  // an EventSourceCallbackInfo
    CBT_EVENT_SOURCE_CREATING,
    CBT_EVENT_SOURCE_DELETING,
    CBT_EVENT_GROUP_CREATING,
    CBT_EVENT_GROUP_DELETING,
    CBT_SOUND_CREATING,  // a Source
    CBT_SOUND_DELETING,
};

class ICallbackSink {
public:
    virtual ~ICallbackSink() = default;
    virtual int Callback(CallbackType type, void* object) = 0;
};

enum StatsType {
    StatsActiveChannels = 1,
    StatsMemory = 2,
    StatsDetailedMemory = 4,
    StatsCPUUsage = 8,
    StatsNormal = 0xB,
    StatsDetailed = 0xF,
};

struct CPUUsage {
    float dsp = 0, stream = 0, update = 0, total = 0;
};

struct Stats {
    CPUUsage cpuUsage;
    unsigned numActiveChannels = 0;
    unsigned totalMemoryUsed = 0, RAMUsage = 0, maxRAMAllocated = 0;  // bytes
    unsigned SRAMUsage = 0, maxSRAMAllocated = 0, availableSRAM = 0;
    unsigned detailedUsage[48] = {};
};

}  // namespace Audio
