// Pulls the mixer for some milliseconds, and tells what came out.
#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/host/host.h"
#include "platform/sound/sound.h"

struct Heard {
    float Level(int side = 0) const {
        double sum = 0;
        for (size_t i = side; i < samples.size(); i += 2) sum += samples[i] * samples[i];
        return float(std::sqrt(2 * sum / double(samples.size())));
    }
    float Hertz() const {
        int rises = 0;
        for (size_t i = 2; i < samples.size(); i += 2) rises += samples[i - 2] < 0 && samples[i] >= 0;
        return float(rises) * 96000 / float(samples.size());
    }
    // A click shows as a sudden change of slope.
    float SharpestBend() const {
        float bend = 0;
        for (size_t i = 4; i < samples.size(); i += 2)
            bend = std::max(bend, std::abs(samples[i] - 2 * samples[i - 2] + samples[i - 4]));
        return bend;
    }
    void Add(const Heard& more) { samples.insert(samples.end(), more.samples.begin(), more.samples.end()); }

    std::vector<float> samples;
};

inline Heard Hear(int milliseconds) {
    Heard heard{std::vector<float>(size_t(milliseconds) * 96)};
    sound::mix(heard.samples.data(), milliseconds * 48);
    return heard;
}

inline float SettledLevel(int side = 0) {
    Hear(10);
    return Hear(20).Level(side);
}

// All that comes out from now on is kept, in the place of the loudspeakers.
inline Heard g_heard;
inline void Listen() {
    g_heard = {};
    host::soundOutput([](float* stereo, int frames) {
        sound::mix(stereo, frames);
        g_heard.samples.insert(g_heard.samples.end(), stereo, stereo + 2 * frames);
    });
}
