// Where an effect clump is in the world, roughly: from the spheres around its meshes, and around the bones of its skins
// as they were modelled.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpClump;

// Particles don't count. Without anything else the corners stay as they are.
void BravelT1ClumpGetWorldSpaceBounds(const RpClump* clump, RwV3d* min, RwV3d* max);
