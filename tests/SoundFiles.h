// Sound files in memory, and the callbacks through which the sound layer reads them.
#pragma once

#include <cmath>
#include <cstring>
#include <map>
#include <numbers>
#include <string>
#include <vector>

#include "platform/sound/sound.h"
#include "tools/assets/sounds/SoundWriter.h"

// Keeps encoded sound files by name in a map and serves them to the sound system in place of a
// disc. A test makes bytes with Tone, stores them in the map and calls Serve; from then on
// opening, reading and seeking work on a Handle that points into the map. The callbacks are plain
// functions without captures, which is why the state they share is static.
struct SoundFiles {
    using Bytes = std::vector<uint8_t>;

    static inline std::map<std::string, Bytes> s_files;
    static inline int s_open = 0;
    static inline bool s_cancelled = false;  // reads bring nothing, until a file is opened

    // A sine at half of full scale; a second channel is half as loud.
    static Bytes Tone(double hertz, double seconds, int rate = 48000,
                      assets::WaveFormat format = assets::WaveFormat::kFlac, int channels = 1) {
        std::vector<float> samples(size_t(std::lround(seconds * rate) * channels));
        // Channels are interleaved: `i / channels` is the moment, `i % channels` the channel. The
        // divisor is 2 for the first channel and 4 for the second.
        for (size_t i = 0; i < samples.size(); ++i)
            samples[i] =
                float(std::sin(2 * std::numbers::pi * hertz * double(i / channels) / rate) / double(2 << i % channels));
        return assets::EncodeWave(samples, channels, rate, format);
    }

    static void Serve(FMOD::System& system) {
        struct Handle {
            // A reference into the map, so an entry must not be erased while it is open.
            const Bytes& bytes;
            unsigned position;
        };
        system.setFileSystem(
            [](const char* name, int, unsigned* size, void** handle, void**) {
                // The caller must pass a size of 0; with another, even a known name is not found.
                if (*size != 0 || !s_files.contains(name)) return FMOD_ERR_FILE_NOTFOUND;
                *size = unsigned(s_files[name].size());
                *handle = new Handle{s_files[name], 0};
                ++s_open;
                s_cancelled = false;
                return FMOD_OK;
            },
            [](void* handle, void*) {
                delete static_cast<Handle*>(handle);
                --s_open;
                return FMOD_OK;
            },
            [](void* handle, void* buffer, unsigned size, unsigned* read, void*) {
                Handle& file = *static_cast<Handle*>(handle);
                // A cancelled read still reports success, with 0 bytes, and the position stays.
                if (s_cancelled) size = 0;
                std::memcpy(buffer, file.bytes.data() + file.position, size);  // like the disc, it knows no end
                file.position += * read = size;
                return FMOD_OK;
            },
            [](void* handle, unsigned position, void*) {
                static_cast<Handle*>(handle)->position = position;
                return FMOD_OK;
            },
            -1);
    }
};

inline FMOD_REVERB_PROPERTIES MakeRoom(float decaySeconds) {
    FMOD_REVERB_PROPERTIES room{};
    room.Room = room.Reflections = -600;
    room.DecayTime = decaySeconds;
    room.DecayHFRatio = 0.6f;
    // A decay of 2 seconds gives delays of 0.02.
    room.ReflectionsDelay = room.ReverbDelay = decaySeconds / 100;
    room.HFReference = 5000;
    room.LFReference = 250;
    room.Diffusion = 1;
    return room;
}
