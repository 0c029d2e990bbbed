// How a cutscene tells its camera's angle: by the focal length, in millimetres, as the z of one node.
#pragma once

#include <cmath>

namespace IGC {

inline constexpr int kLensTag = 9998;
inline constexpr float kHalfFilm = 21.3614f, kLensDegreesPerRadian = 57.29578f / 1.333333f;

inline float FieldOfViewOf(float focalLength) { return 2 * std::atan(kHalfFilm / focalLength) * kLensDegreesPerRadian; }
inline float FocalLengthOf(float degrees) { return kHalfFilm / std::tan(degrees / kLensDegreesPerRadian / 2); }

}  // namespace IGC
