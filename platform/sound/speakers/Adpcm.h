// The code of the remotes' speakers: four bits a sample, a sign and how many steps it is from the one before. Large
// counts make the step grow and small ones shrink. Both ends keep one of these, and begin together.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace sound {

constexpr int kSpeakerRate = 6000;

class Adpcm {
public:
    uint8_t encode(int16_t sample) {
        const int difference = sample - m_sample;
        const auto code = uint8_t((difference < 0 ? kDown : 0) | std::min(std::abs(difference) * 4 / m_step, kMost));
        decode(code);
        return code;
    }
    int16_t decode(uint8_t code) {
        constexpr int kGrowth[] = {230, 230, 230, 230, 307, 409, 512, 614};  // in 256ths
        const int change = m_step * (2 * (code & kMost) + 1) / 8;
        m_sample = std::clamp(m_sample + (code & kDown ? -change : change), INT16_MIN, INT16_MAX);
        m_step = std::clamp(m_step * kGrowth[code & kMost] / 256, kFinest, kCoarsest);
        return int16_t(m_sample);
    }

private:
    static constexpr int kDown = 8, kMost = 7, kFinest = 127, kCoarsest = 24576;

    int m_sample = 0, m_step = kFinest;
};

}  // namespace sound
