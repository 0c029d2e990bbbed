/*
 * Keeps the three sides of a thing together as it is joined and moved, and writes its bodies as
 * one collision resource. Transforming a shape changes the points of its meshes but only the place
 * of its bodies, so stretching gathers in that matrix. WriteBodies takes it out again: it passes
 * the lengths of the axes on as a scale and leaves a place that only turns and moves.
 */
#include "tools/discgen/shapes/Shape.h"

#include "platform/rw/math/RwV3d.h"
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
    // Applied after the body's own place, as the matrix moves the thing as a whole.
    for (Body& body : bodies) RwMatrixTransform(&body.place, &matrix, rwCOMBINEPOSTCONCAT);
}

static ShapeWriter::MeshPart PartOf(const Mesh& mesh) {
    ShapeWriter::MeshPart part;
    // Each corner becomes a vertex of its own, so there are as many indices as vertices: 10922
    // facets give 32766 and stay short, 10923 give 32769 and don't.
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
            // Sizes are whole, but a box is handed over by its halves, and a cylinder by half its
            // height. A capsule's height goes over whole; at zero only a sphere is left.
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

// Bodies turn around their place, so it must be their middle.
static void Centre(Body& body) {
    if (body.kind != Body::kHull) return;
    RwV3d middle;
    float whole = 0;
    for (const Facet& facet : body.mesh.facets) {
        const RwV3d &a = facet.corners[0].position, &b = facet.corners[1].position, &c = facet.corners[2].position;
        // Twice the area, which does no harm since it is divided out again. The hull needs some
        // surface, or `whole` is zero.
        const float area = RwV3dLength(RwV3dCrossProduct(b - a, c - a));
        middle = middle + (a + b + c) * (area / 3);
        whole += area;
    }
    RwMatrix back, place;
    back.pos = middle * (-1 / whole);
    place.pos = middle * (1 / whole);
    body.mesh.Transform(back);
    // Applied before the body's own place, so it undoes the shift of the mesh exactly: with the
    // middle at (0, 1, 0), the points go down by 1 and the place lifts them by 1 before it turns
    // or stretches them.
    RwMatrixTransform(&body.place, &place, rwCOMBINEPRECONCAT);
}

std::vector<uint8_t> WriteBodies(std::vector<Body> bodies) {
    std::vector<ShapeWriter::PlacedShape> parts;
    RwV3d middle;
    for (Body& body : bodies) {
        // Must come before the place is read, since it moves the place of hulls.
        Centre(body);
        const RwMatrix& m = body.place;
        RwMatrix place;
        RwMatrixOrthoNormalize(&place, &m);
        parts.push_back({place, Write(body, {RwV3dLength(m.right), RwV3dLength(m.up), RwV3dLength(m.at)})});
        middle = middle + place.pos * (1 / static_cast<float>(bodies.size()));
    }
    ShapeWriter writer;
    if (parts.size() == 1) {
        writer.Add(parts[0].place, parts[0].shape);
    } else {
        RwMatrix place;
        place.pos = middle;
        // The compound's place doesn't turn, so subtracting is enough. Parts at x = 0 and x = 4
        // get a middle of 2 and stand at -2 and 2 from it. All parts weigh the same here, whatever
        // their size.
        for (ShapeWriter::PlacedShape& part : parts) part.place.pos = part.place.pos - middle;
        writer.Add(place, ShapeWriter::Compound(parts));
    }
    return writer.Take();
}

}  // namespace discgen
