// The line from the remotes to whoever makes their speakers heard. Main thread only.
#pragma once

#include <cstdint>
#include <span>

namespace host {

class SpeakerListener {
public:
    virtual void restart(int channel) = 0;  // Remote::speaker was set: what follows is a new stream
    virtual void receive(int channel, std::span<const uint8_t> packed) = 0;

protected:
    ~SpeakerListener() = default;
};

inline SpeakerListener* speakerListener = nullptr;

}  // namespace host
