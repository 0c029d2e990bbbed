// The camera of a cutscene: where it is at some frames, and smoothly from one to the next.
//
//     camera {
//         at 0 from 0 3 60 look 0 2 72 view 50       the view is degrees across the picture
//         at 60 from 2 2 64                          what a line doesn't say stays
//         cut 90 from -3 1 70 look 0 1 72            a new shot
//     }
#pragma once

#include "tools/assets/motion/ClipWriter.h"
#include "tools/discgen/source/Statement.h"

namespace discgen {

std::vector<std::vector<assets::ClipKey>> MakeCameraKeys(const Statement& camera, int frames);
std::vector<uint8_t> MakeCameraClump();  // that these keys move

}  // namespace discgen
