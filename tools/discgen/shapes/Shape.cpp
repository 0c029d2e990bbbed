#include "tools/discgen/shapes/Shape.h"

#include "platform/rw/RwV3d.h"
#include "tools/assets/ShapeWriter.h"

namespace discgen {

using assets::ShapeWriter;

void Shape::Append(const Shape& shape) {
    seen.Append(shape.seen);
    touched.Append(shape.touched);
    bodies.insert(bodies.end(), shape.bodies.begin(), shape.bodies.end());
}

void Shape::Transform(const RwMatrix& matrix) {
    seen.Transform(matrix);
    touched.Transform(matrix);
    for (Body& body : bodies) RwMatrixTransform(&body.place, &matrix, rwCOMBINEPOSTCONCAT);
}

static ShapeWriter::MeshPart PartOf(const Mesh& mesh) {
    ShapeWriter::MeshPart part;
    part.shortIndices = mesh.facets.size() * 3 < 0x8000;
    for (const Facet& facet : mesh.facets) {
        for (const Corner& corner : facet.corners) {
            part.indices.push_back(static_cast<uint32_t>(part.vertices.size()));
            part.vertices.push_back(corner.position);
        }
    }
    return part;
}

static assets::Bytes Write(const Body& body, const RwV3d& scale) {
    const RwV3d& size = body.size;
    switch (body.kind) {
        case Body::kBox:
            return ShapeWriter::Box(size * 0.5f, scale);
        case Body::kCapsule:
            return size.y > 0 ? ShapeWriter::Capsule(size.x, size.y, scale) : ShapeWriter::Sphere(size.x, scale);
        case Body::kCylinder:
            return ShapeWriter::Cylinder(size.x, size.y / 2, scale);
        case Body::kHull:
            return ShapeWriter::ConvexHull(PartOf(body.mesh).vertices, scale);
        default:
            return ShapeWriter::TriangleMesh({PartOf(body.mesh)}, scale);
    }
}

std::vector<uint8_t> WriteBodies(const std::vector<Body>& bodies) {
    std::vector<ShapeWriter::PlacedShape> parts;
    for (const Body& body : bodies) {
        const RwMatrix& m = body.place;
        RwMatrix place;
        RwMatrixOrthoNormalize(&place, &m);
        parts.push_back({place, Write(body, {RwV3dLength(m.right), RwV3dLength(m.up), RwV3dLength(m.at)})});
    }
    ShapeWriter writer;
    if (parts.size() == 1) {
        writer.Add(parts[0].place, parts[0].shape);
    } else {
        writer.Add({}, ShapeWriter::Compound(parts));
    }
    return writer.Take();
}

}  // namespace discgen
