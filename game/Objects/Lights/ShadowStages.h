// The combiner's part in shadows: casters write the ramp's value, receivers compare theirs with the maps.
//
// The caller loads the three textures. Each basis leads from the world to its texture's coordinates, which are divided
// by the third. It holds for all objects that are drawn until End.
#pragma once

#include "platform/rw/math/RwMatrix.h"

namespace ShadowStages {

inline constexpr RwUInt8 kFarMap = 5, kNearMap = 6, kRampMap = 7;

// What becomes of the light that shines on the second colour.
enum Look {
    kMasked,    // added where there is no shadow
    kNegative,  // taken away where there is one
    kShowRamp,  // for developers
};

void BeginCasters(const RwMatrix& ramp);
void BeginReceivers(Look look, const RwMatrix& ramp, const RwMatrix& nearMap, const RwMatrix& farMap);
void End();

}  // namespace ShadowStages
