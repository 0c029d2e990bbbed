// Which lights shine on an object, and how the chip computes its colours.
#pragma once

#include "platform/rw/pipe/RxGameCubePipeData.h"

struct RpMaterial;
struct RpWorldSector;

void _rxGCAtomicDefaultLightingCallback(RpAtomic& atomic, RxGameCubePipeData& pipeData);
void _rxGCSectorDefaultLightingCallback(const RpWorldSector& sector, RxGameCubePipeData& pipeData);
void _rxGCChannelLightingSetup(RxGameCubePipeData& pipeData);
void _rxGCChannelMaterialSetup(RxGameCubePipeData& pipeData, const RpMaterial& material);
