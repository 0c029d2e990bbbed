/*
 * Holds the table of drawing functions in use, as a copy, and falls back to ones that do nothing
 * but report success.
 */
#include "platform/rw/draw/RwDevice.h"

static constexpr RwDevice kNoDevice{
    [](RwCamera*) { return true; },
    [](RwCamera*) {},
    [](RwCamera*, const RwRGBA&, RwUInt32) {},
    [](RwRaster*) {},
    [](RpAtomic*) { return true; },
    [](RpWorldSector*) { return true; },
};
static RwDevice s_device = kNoDevice;

void RwSetDevice(const RwDevice* device) { s_device = device ? *device : kNoDevice; }

const RwDevice& RwGetDevice() { return s_device; }
