// Plays what is sent to the remotes' speakers, each through a stream of the mixer on its remote's side.
#pragma once

#include <vector>

#include "platform/host/Speakers.h"
#include "platform/sound/Voice.h"
#include "platform/sound/speakers/Adpcm.h"

namespace sound {

class Speakers final : public host::SpeakerListener {
public:
    void restart(int channel) override;
    void receive(int channel, std::span<const uint8_t> packed) override;

private:
    struct Speaker {
        void open(int channel);
        static FMOD_RESULT read(FMOD_SOUND* sound, void* buffer, unsigned bytes);

        FMOD::Sound* stream = nullptr;  // from the first data on
        Adpcm decoder;
        std::vector<int16_t> waiting;
        bool flows = false;
    };

    Speaker m_speakers[kRemotes];
};

}  // namespace sound
