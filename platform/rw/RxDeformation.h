// How an atomic's shape is bent before it is drawn: morphs and skins.
//
// Each deformer gets what the one before it left. It points the record to arrays of its own, as long as the geometry's
// and untouched until the draw is over, or leaves it alone. Deformers run in the order in which they were added.
#pragma once

#include "platform/rw/RwMatrix.h"

struct RpAtomic;
struct RpGeometry;

struct RxDeformation {
    const RwV3d* vertices;
    const RwV3d* normals;    // null without any
    const RwMatrix* matrix;  // leads to the world; null: the vertices are there already
};

using RxDeformer = void (*)(RpAtomic* atomic, const RpGeometry* geometry, RxDeformation* deformation);
void RxAddDeformer(RxDeformer deformer);  // adding one again changes nothing
