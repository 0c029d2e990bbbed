// What a description of a thing gives: what is seen, what is touched, and the bodies that physics moves.
#pragma once

#include "tools/discgen/shapes/Mesh.h"

namespace discgen {

struct Body {
    enum Kind { kBox, kCapsule, kCylinder, kHull, kMesh };
    Kind kind;
    RwV3d size;      // boxes: width, height, depth; the round ones: radius, height between the ends' centres or ends
    Mesh mesh;       // of hulls and meshes
    RwMatrix place;  // of the body's middle
};

struct Shape {
    Mesh seen;
    Mesh touched;              // what zones are made of
    std::vector<Body> bodies;  // what stands in them

    void Append(const Shape& shape);
    void Transform(const RwMatrix& matrix);
};

// The collision-shape resource: one body out of all parts.
std::vector<uint8_t> WriteBodies(std::vector<Body> bodies);

}  // namespace discgen
