// Walks through a zone before anybody plays it, and fails where nobody could pass.
#pragma once

#include "tools/discgen/source/Statement.h"

namespace discgen {

class RayCaster;

// way HEIGHT X Z X Z …: begins on the floor below that height.
void CheckWay(const RayCaster& ground, const Statement& way);

}  // namespace discgen
