// The words behind the name of a group, a sound, a tune or a layer. Each hands them down to what stands in it.
//
//     category UI              whose volume it follows: AudioFX, Objects, Fanfare, UI or Music
//     within 30                it has a place, and is heard for so many metres; "everywhere" takes that back
//     warns                    never left out, however much else is playing
//     volume 0.5
//     takes 4                  each start plays another one
//     key -5                   all notes so many semitones higher
//
// Of sounds:
//     loud -3                  decibels; 0 stands well above the calm music, and 6 is for warnings
//     loose 0.05               how far takes stray in pitch, and with it in time and strength
//     on "c5 d5 e5"            a take for each note; the sound is written on the first
//     loops 2                  seconds
//     wide                     its strokes come from all sides
//
// Of tunes:
//     speed 120 steps 6        a beat has two steps, and a bar eight unless it is said
//     swing 0.1                each second step comes so much of a step late
//     once 1.5                 it doesn't loop, and rings on for these seconds
//     room 0.3 0.9             the echo's share and seconds
//     level -21                decibels below full scale, on average; this is the calm music
//     heard 0 1  1 0           of a layer: pairs of the sound position, 0 to 1, and its volume there
#pragma once

#include <optional>

#include "platform/sound/EventFile.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

struct Playing {
    Playing With(const Statement& statement, size_t firstWord) const;

    std::string category = "AudioFX";
    float within = 0, volume = 1;
    bool warns = false;
    int takes = 1, key = 0;

    float loud = 0, loose = 0, loopSeconds = 0;
    std::vector<int> on;
    bool wide = false;

    float speed = 120, swing = 0, roomShare = 0.3f, roomSeconds = 0.9f, level = -21;
    int steps = 8;
    std::optional<float> once;
    std::vector<sound::EventFile::Point> heard;

private:
    void Take(Words& words, const Statement& statement);
};

std::vector<std::string> SplitBars(const std::string& text);  // into words, without the bar lines
// A letter from a to g, perhaps with # or b: semitones above c. It is taken off the text.
int TakeNoteName(std::string_view& text, const Statement& user);
int ReadPitch(std::string_view note, const Statement& user);                    // "f#5"; a4 is 69
std::vector<int> ReadPitches(const std::string& notes, const Statement& user);  // at least one

}  // namespace discgen
