// Short ways to what the engine's objects hold.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpClump;
struct RpHAnimHierarchy;
struct RpHAnimNodeInfo;
struct RwCamera;
struct RwTexture;

namespace RWS::Utils {

// Where a point of the world is in the current camera's picture, in pixels from the top left. False, and no result,
// when it lies behind the camera or no camera draws.
bool WorldToScreenSpace(const RwV3d& point, RwV2d& screen);
bool WorldToScreenSpace(RwCamera* camera, const RwV3d& point, RwV2d& screen);  // also between its pictures

// In the dictionaries that are loaded, the latest first; null when missing. No reference is added.
RwTexture* FindTexture(const char* name);

// The first skeleton on the clump's frames, or null.
RpHAnimHierarchy* GetClumpHierarchy(const RpClump* clump);
// Gives it to every skinned atomic of the clump.
void SetClumpHierarchy(RpClump* clump, RpHAnimHierarchy* hierarchy);
// The bone with this id, or null.
RpHAnimNodeInfo* FindHierarchyNodeFromTag(const RpHAnimHierarchy* hierarchy, int tag);

}  // namespace RWS::Utils
