// The shape in which an atomic is drawn when it isn't its geometry's: morphed, then skinned.
//
// A character is drawn several times a frame, for shadow maps and for the picture. The atomic keeps the last shape with
// the bone matrices and weights that gave it; while those are the same to the byte, nothing is computed. So nobody has
// to tell that a bone has moved.
#pragma once

#include "platform/rw/math/RwMatrix.h"
#include "platform/rw/world/RpMesh.h"

struct RpAtomic;
struct RpGeometry;

// Null when it is the geometry's own. It has no triangles, and of the other arrays it may lack those that don't change.
// `meshVersion` is another number for every geometry, and whenever one has changed.
const RpMesh* RxAtomicGetPose(RpAtomic* atomic, RpGeometry* geometry, RwUInt32 meshVersion);
