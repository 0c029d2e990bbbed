// Writes skeletal animations ("rwID_HANIMANIMATION") in the standard scheme.
#pragma once

#include <cstdint>
#include <vector>

#include "platform/rw/math/RtQuat.h"

namespace assets {

struct ClipKey {
    float seconds = 0;
    RtQuat rotation;
    RwV3d position;  // both from the node above
};

ClipKey KeyOf(float seconds, const RwMatrix& node);

// A list of keys for each node, in the order of time, from 0 to the clip's end. Keys that lie on the way between their
// neighbours are left out, so a movement may be handed over as finely cut as one likes.
std::vector<uint8_t> WriteClip(const std::vector<std::vector<ClipKey>>& nodes);

}  // namespace assets
