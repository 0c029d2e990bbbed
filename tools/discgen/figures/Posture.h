// From what an animator says of a moment to where the bones are.
//
// The feet of a skeleton's legs are placed on the floor, not on their legs: x, y and z count from where they rest, and
// a tilt rolls them over heel or toe. Thighs and knees follow. A body that is too high for a foot on the floor comes
// down, and one with a rim under the floor goes up.
#pragma once

#include <array>

#include "tools/discgen/figures/Skeleton.h"

namespace discgen {

// Metres and degrees from rest, as in Placement.h. What hangs swings ahead with a positive tilt; what stands leans
// back.
enum Channel { kMoveX, kMoveY, kMoveZ, kTilt, kTurn, kLean, kNumChannels };
using BonePose = std::array<float, kNumChannels>;

// Of each bone, from its parent. With `legsAreFree` they are bones like any other.
std::vector<RwMatrix> SolvePosture(const Skeleton& skeleton, const std::vector<BonePose>& pose, bool legsAreFree);

}  // namespace discgen
