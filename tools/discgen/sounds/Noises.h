// A sound is a few strokes.
//
//     sound cheer takes 4 loose 0.1 loud 1 {                the words behind the name: Playing.h
//         whistle 0.2 g5 0.4 0.35                           maker, seconds, note, strength, and how long it is blown
//         run xylophone "c5 g5 e5 a5" 0 0.4 0.7 0.9         notes from 0 to 0.4 s, their strength from 0.7 to 0.9
//         run cog "c5 c5 c5 c5" 0 1 0.5 0.8 hurry 0.5       the last pause is half as long as the first
//         scatter 20 clap "c5 e5 g5" 0 1.2 0.8 0.2          so many of these notes, by chance, over the same span
//     }
#pragma once

#include "tools/discgen/sounds/Band.h"
#include "tools/discgen/sounds/Playing.h"
#include "tools/discgen/sounds/Score.h"

namespace discgen {

Score ReadNoise(const Statement& sound, const Playing& playing, int take, const Band& band);

}  // namespace discgen
