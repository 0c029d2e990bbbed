// What is known of an object while it is drawn.
#pragma once

#include "platform/rw/math/RwMatrix.h"
#include "platform/rw/math/RwRGBA.h"

struct RpAtomic;
struct RpLight;
struct RxGameCubeVertexBuffer;

inline constexpr RwUInt32 RXGC_MAX_HW_LIGHTS = 8;

struct RxGameCubePipeData {
    const RpAtomic* atomic = nullptr;  // null for a world sector
    const RwMatrix* matrix = nullptr;  // leads to the world; null: the vertices are there
    RwUInt32 geometryFlags = 0;
    RxGameCubeVertexBuffer* vertexBuffer = nullptr;
    bool hasPlainStages = false;  // the combiner is set up for a material without effects

    RwUInt32 lightChannels = 0;  // lights that have one of them shine on the object
    RwRGBAReal ambient;
    const RpLight* lights[RXGC_MAX_HW_LIGHTS] = {};
    RwUInt32 numActiveLights = 0;
    RwUInt32 lightMask = 0;     // bits 0 to 7: the lights; bits 16 to 23: those that go to the second colour
    RwReal loadedStrength = 1;  // of the lights on the chip
};
