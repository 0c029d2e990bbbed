// Where and how a thing stands, as the sources say it: "at 4 0 12 turn 90 scale 2".
#pragma once

#include "platform/rw/RwMatrix.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

// Takes all placement words that follow: at X Y Z, turn, tilt, lean DEGREES, scale S or X Y Z, look X Y Z.
RwMatrix TakePlacement(Words& words);

}  // namespace discgen
