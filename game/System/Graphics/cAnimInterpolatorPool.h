// Keeps animation interpolators for their next use. There are none yet.
#pragma once

class cAnimInterpolatorPool {
public:
    static void Clear() {}
};
