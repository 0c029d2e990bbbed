// Walks through a zone before anybody plays it, and fails where nobody could pass.
#pragma once

#include "platform/rw/math/RwTypes.h"
#include "tools/discgen/source/Statement.h"

namespace discgen {

class RayCaster;

// way HEIGHT X Z X Z …: begins on the floor below that height. Returns the place of each stride.
std::vector<RwV3d> CheckWay(const RayCaster& ground, const Statement& way);
std::string NamePlace(const RwV3d& place);  // in whole metres, for an error

}  // namespace discgen
