// Who plays what when: all that one wave is made of.
#pragma once

#include "tools/discgen/sounds/Instrument.h"

namespace discgen {

struct Note {
    const Instrument* instrument;
    Stroke stroke;
    double seconds;  // from the beginning
    float volume;
    float pan = 0;  // -1 is left
};

struct Recording {
    Samples samples;  // interleaved
    int channels = 1;
    uint32_t loopStart = 0, loopEnd = 0;  // in frames; no end: no loop
};

struct Score {
    Recording Record() const;  // may run on any thread

    Chance chance;
    std::vector<Note> notes{};
    int channels = 1;
    size_t frames = 0;   // 0: until all has died away
    bool loops = false;  // what rings at the end rings on into the beginning
    float roomShare = 0, roomSeconds = 1;

    float decibels = 0;      // below full scale: of the loudest tenth of a second, or
    bool onAverage = false;  // of the whole
    float ceiling = 1;       // peaks are pressed softly below it
};

}  // namespace discgen
