// The mix-in by which an entity plays sounds at its place. It is silent so far.
#pragma once

struct RwV3d;

namespace Audio {

class EventSource;

namespace Channel {
enum Type { Free, Reuse, Previous, Dual, WiiController0, WiiController1, WiiController2, WiiController3 };
}

class CAudioRelay {
public:
    virtual ~CAudioRelay() = default;

    // Null when it doesn't play. The position may be null.
    EventSource* PlaySound(const char* /*name*/, const RwV3d* /*position*/, Channel::Type, bool /*paused*/,
                           bool /*subtitles*/) {
        return nullptr;
    }
    EventSource* LoadSound(const char* /*name*/) { return nullptr; }  // null also for a missing or empty name
    EventSource* PlaySound(EventSource*, const RwV3d* /*position*/, Channel::Type, bool /*paused*/,
                           const char* /*subtitleKey*/) {
        return nullptr;
    }
    void SetSoundPosition(EventSource*, const RwV3d& /*position*/) {}
    void StopSound(EventSource*) {}
    bool IsSoundPlayingOrInPlayingState(const EventSource*) const { return false; }
};

}  // namespace Audio
