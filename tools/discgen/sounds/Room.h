// The small room that the band sits in: four echoes that feed one another, and grow dull on the way.
#pragma once

#include <array>

#include "tools/discgen/sounds/Instrument.h"

namespace discgen {

class Room {
public:
    struct Echo {
        float left, right;
    };

    explicit Room(float seconds);  // in which an echo dies away

    Echo Answer(float sample);

private:
    struct Line {
        float Read() const { return samples[next]; }
        void Write(float sample);

        Samples samples;
        size_t next = 0;
        float kept = 0, dull = 0;
    };

    std::array<Line, 3> m_scatterers;
    std::array<Line, 4> m_walls;
};

}  // namespace discgen
