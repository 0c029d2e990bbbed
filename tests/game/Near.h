// A place that isn't where it should be says where it is.
#pragma once

#include <gtest/gtest.h>

#include "game/System/toolkits/math/NVec3.h"

inline testing::AssertionResult Near(const NVec3& place, const NVec3& expected, float margin = 0.05f) {
    if ((place - expected).Length() <= margin) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "it is at " << place.x << ", " << place.y << ", " << place.z;
}
