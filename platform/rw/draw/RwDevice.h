// What the engine asks of the side that draws. Without a device everything works and nothing is seen.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpAtomic;
struct RpWorldSector;
struct RwCamera;
struct RwRaster;

struct RwDevice {
    bool (*beginUpdate)(RwCamera* camera);  // false: nothing may be drawn now
    void (*endUpdate)(RwCamera* camera);
    void (*clear)(RwCamera* camera, const RwRGBA& colour, RwUInt32 planes);
    void (*show)(RwRaster* raster);
    bool (*drawAtomic)(RpAtomic* atomic);
    bool (*drawSector)(RpWorldSector* sector);
};

void RwSetDevice(const RwDevice* device);  // null: none
const RwDevice& RwGetDevice();

// Draws with the graphics chip from now on, beginning with the default render states. With --no-draw nothing changes.
void RwStartGraphics();
