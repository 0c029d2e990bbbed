// What the drawing side has done for the picture that is being made; each show begins anew.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RwMetrics {
    RwUInt32 numTriangles = 0;      // of the models and sectors that were to be drawn
    RwUInt32 numProcTriangles = 0;  // those of them that went to the chip
    RwUInt32 numVertices = 0;
    RwUInt32 numTextureUploads = 0, sizeTextureUploads = 0;
    RwUInt32 numResourceAllocs = 0;
};

inline RwMetrics* RwEngineGetMetrics() {
    static RwMetrics s_metrics;
    return &s_metrics;
}
