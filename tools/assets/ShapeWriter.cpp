/*
 * Builds collision shapes as byte records and gathers the placed ones into a resource. Each record
 * starts with a type number and a scaling, and what follows depends on the type. Compounds copy
 * the finished records of their children, so shapes are built from the inside out. Add appends a
 * placed record and counts it; Take puts the header and the count in front.
 */
#include "tools/assets/ShapeWriter.h"

namespace assets {

namespace {

constexpr uint32_t kHeaderSize = 20, kLoaderId = 616, kShortIndices = 3, kIntIndices = 2;

Bytes& Vector(Bytes& bytes, const RwV3d& v) { return bytes.Real(v.x).Real(v.y).Real(v.z); }

Bytes Shape(uint32_t type, const RwV3d& scaling) {
    Bytes bytes;
    bytes.U32(type);
    return Vector(bytes, scaling);
}

// The basis has the axes as columns and is stored last element first.
void Place(Bytes& bytes, const RwMatrix& m) {
    // Row by row from the bottom, each from right to left; the position that follows keeps the
    // usual order x, y, z.
    bytes.Real(m.at.z).Real(m.up.z).Real(m.right.z);
    bytes.Real(m.at.y).Real(m.up.y).Real(m.right.y);
    bytes.Real(m.at.x).Real(m.up.x).Real(m.right.x);
    Vector(bytes, m.pos);
}

void Mesh(Bytes& bytes, const std::vector<ShapeWriter::MeshPart>& parts) {
    bytes.U32(static_cast<uint32_t>(parts.size()));
    for (const ShapeWriter::MeshPart& part : parts) {
        // The second count is of triangles, but the loop below writes every index, so the number
        // of indices must be a multiple of three or the reader loses its place.
        bytes.U32(static_cast<uint32_t>(part.vertices.size())).U32(static_cast<uint32_t>(part.indices.size() / 3));
        // The index type, then the bytes from one vertex to the next (three floats) and from one
        // triangle to the next: 3 * 2 = 6 with short indices, 3 * 4 = 12 with long ones.
        bytes.U32(part.shortIndices ? kShortIndices : kIntIndices).U32(12).U32(part.shortIndices ? 6 : 12);
        for (const RwV3d& vertex : part.vertices) Vector(bytes, vertex);
        for (const uint32_t index : part.indices) {
            // The cast keeps 16 bits, so a part with an index above 65535 must have shortIndices
            // off.
            part.shortIndices ? bytes.U16(static_cast<uint16_t>(index)) : bytes.U32(index);
        }
    }
}

void Children(Bytes& bytes, const std::vector<ShapeWriter::PlacedShape>& children) {
    bytes.U32(static_cast<uint32_t>(children.size()));
    for (const ShapeWriter::PlacedShape& child : children) {
        Place(bytes, child.place);
        // Records carry no length: a reader finds the next child only by understanding this one to
        // its end.
        bytes.Append(child.shape);
    }
}

}  // namespace

Bytes ShapeWriter::Box(const RwV3d& halfExtents, const RwV3d& scaling) {
    Bytes bytes = Shape(0, scaling);
    return Vector(bytes, halfExtents);
}

Bytes ShapeWriter::ConvexHull(const std::vector<RwV3d>& points, const RwV3d& scaling) {
    Bytes bytes = Shape(4, scaling);
    bytes.U32(static_cast<uint32_t>(points.size()));
    for (const RwV3d& point : points) Vector(bytes, point);
    return bytes;
}

Bytes ShapeWriter::Sphere(float radius, const RwV3d& scaling) { return Shape(8, scaling).Real(radius); }

Bytes ShapeWriter::Capsule(float radius, float height, const RwV3d& scaling) {
    return Shape(10, scaling).Real(radius).Real(height);
}

Bytes ShapeWriter::Cylinder(float radius, float halfHeight, const RwV3d& scaling) {
    return Shape(13, scaling).Real(radius).Real(halfHeight);
}

Bytes ShapeWriter::TriangleMesh(const std::vector<MeshPart>& parts, const RwV3d& scaling) {
    Bytes bytes = Shape(19, scaling);
    Mesh(bytes, parts);
    return bytes;
}

Bytes ShapeWriter::Plane(const RwV3d& normal, float constant) {
    Bytes bytes = Shape(26, {1, 1, 1});
    return Vector(bytes, normal).Real(constant);
}

Bytes ShapeWriter::Compound(const std::vector<PlacedShape>& children, const RwV3d& scaling) {
    Bytes bytes = Shape(29, scaling);
    Children(bytes, children);
    return bytes;
}

Bytes ShapeWriter::GImpactMesh(const std::vector<MeshPart>& parts, const RwV3d& scaling) {
    // Both GImpact shapes have type 23; the word after the scaling tells them apart, 2 for a mesh
    // and 0 for a compound.
    Bytes bytes = Shape(23, scaling).U32(2);
    Mesh(bytes, parts);
    return bytes;
}

Bytes ShapeWriter::GImpactCompound(const std::vector<PlacedShape>& children, const RwV3d& scaling) {
    Bytes bytes = Shape(23, scaling).U32(0);
    Children(bytes, children);
    return bytes;
}

void ShapeWriter::Add(const RwMatrix& place, const Bytes& shape) {
    Place(m_objects, place);
    m_objects.Append(shape);
    ++m_count;
}

std::vector<uint8_t> ShapeWriter::Take() const {
    Bytes bytes;
    // Five zero words make up the 20 bytes of the header. Everything is put together in a new
    // buffer, so more shapes can be added after a Take and a later one has them all.
    for (uint32_t i = 0; i < kHeaderSize; i += 4) bytes.U32(0);
    bytes.U32(kLoaderId).U32(m_count).Append(m_objects);
    return bytes.Take();
}

}  // namespace assets
