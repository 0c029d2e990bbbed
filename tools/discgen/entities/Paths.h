// Lines that cameras ride on and areas that hold them in, or that triggers are made of.
//
//     spline NAME closed X Y Z X Y Z …         through these points; "closed" may be left out
//     polygon NAME height Y X Z X Z …          the last corner leads back to the first; without "height Y" at 0
#pragma once

#include "tools/discgen/entities/Assets.h"

namespace discgen {

Asset MakeSpline(const Statement& statement);
Asset MakePolygon(const Statement& statement);

}  // namespace discgen
