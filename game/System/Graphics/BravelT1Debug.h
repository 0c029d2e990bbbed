// What developers see of effect models beside the models: skeletons and bounding spheres. The debug menu switches it.
#pragma once

struct RpAtomic;

extern bool RenderHierarchyDebuging;        // the skeletons of skinned models
extern bool RenderHierarchyDebugingNoMesh;  // instead of the models
extern bool RenderHierarchyDebugingBones;   // as lines from joint to joint
extern bool RenderAtomicLocalBoundSpheres, RenderAtomicWorldBoundSpheres;

// False: the atomic itself isn't to be seen.
bool BravelT1DrawDebug(RpAtomic* atomic);
