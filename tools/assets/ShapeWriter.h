// Writes collision-shape resources ("BDYN").
//
//     ShapeWriter writer;
//     writer.Add(place, ShapeWriter::Box({1, 1, 1}));
//     disc.Write(writer.Take());
//
// Shapes are records that nest: those of a compound are made first.
#pragma once

#include <vector>

#include "platform/rw/math/RwMatrix.h"
#include "tools/assets/Bytes.h"

namespace assets {

class ShapeWriter {
public:
    struct PlacedShape {
        RwMatrix place;
        Bytes shape;
    };
    struct MeshPart {
        std::vector<RwV3d> vertices;
        std::vector<uint32_t> indices;  // three a triangle
        bool shortIndices = true;
    };

    static Bytes Box(const RwV3d& halfExtents, const RwV3d& scaling = {1, 1, 1});
    static Bytes ConvexHull(const std::vector<RwV3d>& points, const RwV3d& scaling = {1, 1, 1});
    static Bytes Sphere(float radius, const RwV3d& scaling = {1, 1, 1});
    // The height is the distance between the sphere centres.
    static Bytes Capsule(float radius, float height, const RwV3d& scaling = {1, 1, 1});
    static Bytes Cylinder(float radius, float halfHeight, const RwV3d& scaling = {1, 1, 1});
    static Bytes TriangleMesh(const std::vector<MeshPart>& parts, const RwV3d& scaling = {1, 1, 1});
    static Bytes Plane(const RwV3d& normal, float constant);
    static Bytes Compound(const std::vector<PlacedShape>& children, const RwV3d& scaling = {1, 1, 1});
    // Two more ways to store a mesh or a compound of convex shapes.
    static Bytes GImpactMesh(const std::vector<MeshPart>& parts, const RwV3d& scaling = {1, 1, 1});
    static Bytes GImpactCompound(const std::vector<PlacedShape>& children, const RwV3d& scaling = {1, 1, 1});

    void Add(const RwMatrix& place, const Bytes& shape);
    std::vector<uint8_t> Take() const;  // the whole resource

private:
    Bytes m_objects;
    uint32_t m_count = 0;
};

}  // namespace assets
