// What the game and the writer of cutscenes agree on: the clips that refer to a stream, and the camera's lens.
#pragma once

#include <cmath>

#include "platform/rw/math/RwTypes.h"

inline constexpr RwInt32 kStreamAnimStandardScheme = 0x1108, kStreamAnimFullScheme = 0x1109;

// The custom data of such a clip, as it lies in the file.
struct StStreamKeyExtraData {
    char IGCName[32];
    RwInt32 OrignalKeyType;  // the scheme of the keys: the standard one, or that with a scale
    RwUInt32 OriginalInfo;   // means nothing in a file
    RwInt32 AnimID, TrackBase, NumTracks;
};
static_assert(sizeof(StStreamKeyExtraData) == 52);

namespace IGC {

// The focal length, in millimetres, is the z of the node with this tag.
inline constexpr int kLensTag = 9998;
inline constexpr float kHalfFilm = 21.3614f, kLensDegreesPerRadian = 57.29578f / 1.333333f;

inline float FieldOfViewOf(float focalLength) { return 2 * std::atan(kHalfFilm / focalLength) * kLensDegreesPerRadian; }
inline float FocalLengthOf(float degrees) { return kHalfFilm / std::tan(degrees / kLensDegreesPerRadian / 2); }

}  // namespace IGC
