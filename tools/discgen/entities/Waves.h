// Foes of one kind who come when they are called: a CSpawnerController, and a CWaveSpawner for each place.
//
//     wave guards Bell {                           the stream "CCharacterBehaviour.Bell"
//         trigger yard.entered; delay 3 3          what a controller reads
//         all_dead guards.beaten
//         each { ranges 20 }                      what all spawners read, or hand on to their foes
//         at 4 0 68 turn 180
//         at 0 0 70 { group 2 }
//     }
#pragma once

#include "tools/discgen/source/Statement.h"

namespace discgen {

std::vector<Statement> GetWaveEntities(const Statement& wave);

}  // namespace discgen
