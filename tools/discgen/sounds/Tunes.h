// A tune is chords, one or two to a bar, and the parts that play over them. Each part fills all the bars.
//
//     phrase question "c5 - g5 - e5 - - a5 | g5 - d5 f5 e5 - - -"
//
//     tune march speed 104 {                           the words behind the name: Playing.h
//         chords C-Am G-C F G                          phrases can hold chords too
//         part kalimba 0.4 left 0.2 up 12 {            maker, volume, side, semitones higher
//             play question "f5 . . . a5, . c6! ."     phrases and steps; they can have an "up" of their own
//             rest 1                                   bars
//         }
//         part ukulele 0.5 close 3 { each "1 . 3+5 ." }    chords lie within the octave from g3 on: hands hardly move
//         part bass 0.8 low 2 {                        the octave of the chords' roots
//             each "1 . 3+5 . 8 . 10 ." 3              steps of the chord, in three bars; without a number in all the
//             rest either "x . o . x . o ." "x x x x o . . ."       one for each take
//         }
//     }
//
// "." rings on or rests, "-" holds a blown note, "," is soft, "!" is hard, "+" joins notes. "x" and "o" are a high and
// a low stroke. Bar lines are for the reader. The players stress the beat and are a little off by chance, as people
// are.
#pragma once

#include "tools/discgen/sounds/Band.h"
#include "tools/discgen/sounds/Playing.h"
#include "tools/discgen/sounds/Score.h"

namespace discgen {

Score ReadTune(const Statement& tune, const Playing& playing, int take, const Band& band);

}  // namespace discgen
