/*
 * Builds lists of triangles, moves them and cuts them finer. Quads go through the same door as
 * triangles, so a mesh is nothing but facets in the order they were added. Turning inside out and
 * transforming work in place and keep two things in step: the way the corners go round and the
 * normals stored in them. Subdividing leaves its source alone and fills a new mesh by recursion.
 */
#include "tools/discgen/shapes/Mesh.h"

#include "platform/rw/math/RwV3d.h"

namespace discgen {

void Mesh::Triangle(const Corner& a, const Corner& b, const Corner& c, bool rim) {
    facets.push_back({{a, b, c}, "", rim});
}

// The corners go round the edge in order; the cut runs from a to c, so both halves keep the turn
// of the whole.
void Mesh::Quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d, bool rim) {
    Triangle(a, b, c, rim);
    Triangle(a, c, d, rim);
}

void Mesh::Append(const Mesh& mesh) { facets.insert(facets.end(), mesh.facets.begin(), mesh.facets.end()); }

void Mesh::TurnInsideOut() {
    for (Facet& facet : facets) {
        // Swapping two corners reverses the turn, so that NormalOf points the same way as the
        // negated corner normals.
        std::swap(facet.corners[1], facet.corners[2]);
        for (Corner& corner : facet.corners) corner.normal = -corner.normal;
    }
}

void Mesh::Transform(const RwMatrix& matrix) {
    // Normals go with the planes, not with the points.
    const RwV3d x = RwV3dCrossProduct(matrix.up, matrix.at), y = RwV3dCrossProduct(matrix.at, matrix.right);
    const RwV3d z = RwV3dCrossProduct(matrix.right, matrix.up);
    // This product is the determinant. When it is negative, the cross products above point the
    // wrong way: with right at (-1, 0, 0), a normal (0, 1, 0) becomes (0, -1, 0), and the factor
    // -1 below puts it right.
    const bool mirrors = RwV3dDotProduct(matrix.right, x) < 0;
    for (Facet& facet : facets) {
        for (Corner& corner : facet.corners) {
            RwV3dTransformPoint(&corner.position, &corner.position, &matrix);
            const RwV3d& n = corner.normal;
            corner.normal = RwV3dNormalize((x * n.x + y * n.y + z * n.z) * (mirrors ? -1.0f : 1.0f));
        }
        if (mirrors) std::swap(facet.corners[1], facet.corners[2]);
    }
}

RwV3d NormalOf(const Facet& facet) {
    const RwV3d& a = facet.corners[0].position;
    return RwV3dNormalize(RwV3dCrossProduct(facet.corners[1].position - a, facet.corners[2].position - a));
}

static Corner Middle(const Corner& a, const Corner& b) {
    return {(a.position + b.position) * 0.5f,
            RwV3dNormalize(a.normal + b.normal),
            {(a.uv.u + b.uv.u) / 2, (a.uv.v + b.uv.v) / 2}};
}

// Halves the longest edge as long as it is too long; both sides of an edge decide alike.
static void Cut(const Facet& facet, float longestEdge, Mesh& out) {
    int longest = 0;
    float length = 0;
    for (int i = 0; i < 3; ++i) {
        const float edge = RwV3dLength(facet.corners[i].position - facet.corners[(i + 1) % 3].position);
        // A little more is needed to take an edge's place, so that rounding doesn't choose among equals.
        if (edge > length * 1.0001f) {
            length = edge;
            longest = i;
        }
    }
    if (length <= longestEdge) {
        out.facets.push_back(facet);
        return;
    }
    // Sides of 3, 4 and 5 with a limit of 3: the 5 is halved, which leaves 2.5, 2.5, 3 and 2.5,
    // 2.5, 4. The first stays, the second is cut once more, three triangles in all. The limit must
    // be above zero, or the halving finds no end.
    const Corner &a = facet.corners[longest], &b = facet.corners[(longest + 1) % 3];
    const Corner &c = facet.corners[(longest + 2) % 3], middle = Middle(a, b);
    // Whole copies, so texture, bone and the other marks pass on to both pieces.
    Facet first = facet, second = facet;
    first.corners[0] = a;
    first.corners[1] = middle;
    first.corners[2] = c;
    second.corners[0] = middle;
    second.corners[1] = b;
    second.corners[2] = c;
    Cut(first, longestEdge, out);
    Cut(second, longestEdge, out);
}

Mesh Subdivide(const Mesh& mesh, const std::function<float(const Facet&)>& longestEdge) {
    Mesh out;
    for (const Facet& facet : mesh.facets) {
        // The limit is asked once for each source facet and holds for all its pieces; for bright
        // ones it isn't asked.
        facet.bright ? out.facets.push_back(facet) : Cut(facet, longestEdge(facet), out);
    }
    return out;
}

}  // namespace discgen
