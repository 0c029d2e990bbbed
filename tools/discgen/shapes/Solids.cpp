/*
 * Builds boxes, ramps, stairs, turned shapes, tubes, plates, ribbons, hills and cards out of
 * triangles whose corners carry position, normal and texture place. Corners run counterclockwise
 * as seen from outside, which is why mirrored sides take them in another order. Except on the
 * card, texture places are lengths in the units of the shape, and Surface::PutOn later scales
 * them. Ramps and stairs go through AddFace, which works out normals from the order of the points;
 * the curved shapes join rows of corners and pass their own normals. The rim flag sets sides
 * apart, so that they can get a surface of their own.
 */
#include "tools/discgen/shapes/Solids.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/paint/Noise.h"

namespace discgen {

namespace {

constexpr float kPi = 3.14159265f;
// 0.8 stands for about 37 degrees: a flatter bend gets one shared normal and looks round, a
// stronger one keeps two.
constexpr float kSharp = 0.8f;  // the cosine of the angle from which on an edge is seen

float& Part(RwV3d& v, int axis) { return axis == 0 ? v.x : axis == 1 ? v.y : v.z; }
float Part(const RwV3d& v, int axis) { return axis == 0 ? v.x : axis == 1 ? v.y : v.z; }

// The corner of a box that a face has at (u, v) of its plane.
Corner BoxCorner(const RwV3d& size, float bevel, int axis, float side, float u, float v) {
    // Taking the axes in a cycle keeps u, v and the face's axis right-handed for all three, so
    // that one winding rule in MakeBox fits every pair of faces.
    const int uAxis = (axis + 1) % 3, vAxis = (axis + 2) % 3;
    Corner corner;
    Part(corner.normal, axis) = side;
    Part(corner.position, axis) = side * Part(size, axis) / 2;
    // Only the two directions within the plane shrink by the bevel. With a size of 2 and a bevel
    // of 0.1, the corner of the +x face at (1, 1) is (1, 0.9, 0.9), which leaves a gap for
    // AddBoxEdges to fill.
    Part(corner.position, uAxis) = u * (Part(size, uAxis) / 2 - bevel);
    Part(corner.position, vAxis) = v * (Part(size, vAxis) / 2 - bevel);
    const bool vertical = axis != 1;
    const RwV3d& p = corner.position;
    // Upright faces take -y as v, so that textures run downwards; sideways they use whichever of x
    // and z lies in the face.
    corner.uv = vertical ? RwTexCoords{axis == 0 ? p.z : p.x, -p.y} : RwTexCoords{p.x, p.z};
    return corner;
}

// Fills the gaps between the shrunken faces with twelve strips and eight small triangles. They
// reuse the corners of the faces with their normals, so that the light passes smoothly from one
// face over the bevel to the next.
void AddBoxEdges(Mesh& mesh, const RwV3d& size, float bevel) {
    for (int axis = 0; axis < 3; ++axis) {
        // The four edges along the third axis join the faces of the other two.
        const int other = (axis + 1) % 3;
        for (const float s : {-1.0f, 1.0f}) {
            for (const float t : {-1.0f, 1.0f}) {
                const Corner a = BoxCorner(size, bevel, axis, s, t, -1), b = BoxCorner(size, bevel, axis, s, t, 1);
                const Corner c = BoxCorner(size, bevel, other, t, 1, s), d = BoxCorner(size, bevel, other, t, -1, s);
                // a and d lie at the lower end of the third axis, b and c at the upper one.
                // Changing the sign of either s or t mirrors the strip, so the order must turn
                // round with the sign of their product.
                s* t > 0 ? mesh.Quad(a, d, c, b) : mesh.Quad(a, b, c, d);
            }
        }
    }
    for (const float x : {-1.0f, 1.0f}) {
        for (const float y : {-1.0f, 1.0f}) {
            for (const float z : {-1.0f, 1.0f}) {
                // All three corners belong to the same corner of the box; the signs are passed in
                // a different order because u and v mean other axes on each face.
                const Corner a = BoxCorner(size, bevel, 0, x, y, z), b = BoxCorner(size, bevel, 1, y, z, x);
                const Corner c = BoxCorner(size, bevel, 2, z, x, y);
                x* y* z > 0 ? mesh.Triangle(a, b, c) : mesh.Triangle(a, c, b);
            }
        }
    }
}

Corner Plain(const RwV3d& position, const RwV3d& normal, float u, float v) { return {position, normal, {u, v}}; }

// A flat face whose texture lies along its first edge.
void AddFace(Mesh& mesh, const std::vector<RwV3d>& points, bool rim = false) {
    const RwV3d along = RwV3dNormalize(points[1] - points[0]);
    // The first three points decide the normal, so they must not lie on one line, and must run
    // counterclockwise as seen from the side that shows.
    const RwV3d normal = RwV3dNormalize(RwV3dCrossProduct(points[1] - points[0], points[2] - points[0]));
    const RwV3d up = RwV3dCrossProduct(normal, along);
    std::vector<Corner> corners;
    for (const RwV3d& point : points) {
        const RwV3d way = point - points[0];
        corners.push_back(Plain(point, normal, RwV3dDotProduct(way, along), -RwV3dDotProduct(way, up)));
    }
    // A fan from the first point, which covers the face properly only when the outline is convex.
    // Four points give the triangles 0 1 2 and 0 2 3.
    for (size_t i = 2; i < corners.size(); ++i) mesh.Triangle(corners[0], corners[i - 1], corners[i], rim);
}

RwV3d At(const RwV2d& point, float height) { return {point.x, height, point.y}; }

}  // namespace

Mesh MakeBox(const RwV3d& size, float bevel) {
    Mesh mesh;
    for (int axis = 0; axis < 3; ++axis) {
        for (const float side : {-1.0f, 1.0f}) {
            const auto corner = [&](float u, float v) { return BoxCorner(size, bevel, axis, side, u, v); };
            // The u and v axes turn counterclockwise as seen from the positive side only, so the
            // negative side goes round the other way.
            side > 0 ? mesh.Quad(corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1))
                     : mesh.Quad(corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1));
        }
    }
    if (bevel > 0) AddBoxEdges(mesh, size, bevel);
    // Up to here the box is centred on the origin; half its height lifts it onto the ground.
    RwMatrix raised;
    raised.pos.y = size.y / 2;
    mesh.Transform(raised);
    return mesh;
}

// Only the slope is not rim. There is no face underneath.
Mesh MakeWedge(const RwV3d& size) {
    const float x = size.x / 2, y = size.y, z = size.z / 2;
    Mesh mesh;
    AddFace(mesh, {{-x, 0, -z}, {-x, y, z}, {x, y, z}, {x, 0, -z}});
    AddFace(mesh, {{x, 0, z}, {x, y, z}, {-x, y, z}, {-x, 0, z}}, true);
    AddFace(mesh, {{x, 0, -z}, {x, y, z}, {x, 0, z}}, true);
    AddFace(mesh, {{-x, 0, z}, {-x, y, z}, {-x, 0, -z}}, true);
    return mesh;
}

Mesh MakeStairs(const RwV3d& size, int steps) {
    const float x = size.x / 2, rise = size.y / static_cast<float>(steps), run = size.z / static_cast<float>(steps);
    Mesh mesh;
    for (int i = 0; i < steps; ++i) {
        // With a height of 1, a depth of 2 and 4 steps, the second step has low 0.25, high 0.5,
        // front -0.5 and back 0.
        const float low = rise * static_cast<float>(i), high = low + rise;
        const float front = run * static_cast<float>(i) - size.z / 2, back = front + run;
        AddFace(mesh, {{-x, high, front}, {-x, high, back}, {x, high, back}, {x, high, front}});
        AddFace(mesh, {{x, low, front}, {-x, low, front}, {-x, high, front}, {x, high, front}}, true);
        // The side walls reach down to the ground in each step, so that together they close the
        // flank, while the front above covers only the rise from low to high.
        AddFace(mesh, {{x, 0, back}, {x, 0, front}, {x, high, front}, {x, high, back}}, true);
        AddFace(mesh, {{-x, 0, front}, {-x, 0, back}, {-x, high, back}, {-x, high, front}}, true);
    }
    const float z = size.z / 2;
    AddFace(mesh, {{-x, 0, z}, {x, 0, z}, {x, size.y, z}, {-x, size.y, z}}, true);
    return mesh;
}

// Two quarter circles, the upper one lifted by the height, so the whole is 2 * radius + height
// tall. A radius of 0.5, a height of 1 and 8 sides give rings at about 0, 0.15, 0.5, 1.5, 1.85 and
// 2.
std::vector<RwV2d> CapsuleProfile(float radius, float height, int sides) {
    const int rings = std::max(sides / 4, 2);
    std::vector<RwV2d> profile;
    for (int half = 0; half < 2; ++half) {
        for (int i = 0; i <= rings; ++i) {
            const float angle = kPi / 2 * (static_cast<float>(i) / static_cast<float>(rings) - (half ? 0.0f : 1.0f));
            const float y = radius + radius * std::sin(angle) + (half ? height : 0);
            // Without a height the upper half begins where the lower one ended; that ring is left
            // out, as it would make a piece without length.
            if (profile.empty() || y > profile.back().y + 1e-4f) profile.push_back({radius * std::cos(angle), y});
        }
    }
    return profile;
}

Mesh MakeLathe(const std::vector<RwV2d>& profile, int sides) {
    // The profile must not be empty, or the subtraction wraps round to a huge number.
    const size_t pieces = profile.size() - 1;
    std::vector<RwV2d> normals(pieces);  // outwards and up, of each piece
    std::vector<float> lengths(1, 0);
    float widest = 0;
    for (size_t i = 0; i < pieces; ++i) {
        const float out = profile[i + 1].x - profile[i].x, up = profile[i + 1].y - profile[i].y;
        const float length = std::max(std::hypot(out, up), 1e-6f);
        // The piece's direction turned by a right angle. One that goes straight up gets (1, 0) and
        // faces outwards; a level one that leads outwards gets (0, -1) and faces down, which is
        // why profiles run from below.
        normals[i] = {up / length, -out / length};
        lengths.push_back(lengths.back() + length);
        widest = std::max({widest, profile[i].x, profile[i + 1].x});
    }
    // Where two pieces meet without a sharp edge they share a normal.
    const auto normalAt = [&](size_t piece, bool end) {
        // For the start of the first piece this wraps round to the largest size_t, so the one
        // comparison below catches both ends of the profile.
        const size_t next = end ? piece + 1 : piece - 1;
        const RwV2d& own = normals[piece];
        if (next >= pieces) return own;
        const RwV2d& other = normals[next];
        // In a capsule of 8 sides the pieces of a half meet at 45 degrees, whose cosine 0.71 keeps
        // the edge; with 12 sides it is 30 degrees and 0.87, and they blend. The sum below can't
        // be zero, since the two normals point nearly the same way.
        if (own.x * other.x + own.y * other.y < kSharp) return own;
        const RwV2d sum{own.x + other.x, own.y + other.y};
        const float length = std::hypot(sum.x, sum.y);
        return RwV2d{sum.x / length, sum.y / length};
    };
    Mesh mesh;
    for (size_t piece = 0; piece < pieces; ++piece) {
        // Level pieces, such as lids, take their texture from x and z as seen from above and are
        // no rim. The others have it wrapped around, with the widest girth for every ring so that
        // the columns line up from piece to piece.
        const bool isFlat = std::fabs(normals[piece].y) > 0.99f;
        const auto corner = [&](int side, bool end) {
            const float share = static_cast<float>(side) / static_cast<float>(sides), angle = share * 2 * kPi;
            const RwV2d &point = profile[piece + end], normal = normalAt(piece, end);
            const float x = std::sin(angle), z = std::cos(angle);
            return Plain({point.x * x, point.y, point.x * z}, {normal.x * x, normal.y, normal.x * z},
                         isFlat ? point.x * x : share * 2 * kPi * widest, isFlat ? point.x * z : -lengths[piece + end]);
        };
        for (int side = 0; side < sides; ++side) {
            const Corner a = corner(side, false), b = corner(side + 1, false), c = corner(side + 1, true),
                         d = corner(side, true);
            // Where a ring shrinks to a point, one of the two triangles would have no area and is
            // left out. At an upper tip c and d are the same place, and the triangle that stays
            // takes d.
            if (profile[piece].x > 1e-5f) mesh.Triangle(a, b, profile[piece + 1].x > 1e-5f ? c : d, !isFlat);
            if (profile[piece + 1].x > 1e-5f) mesh.Triangle(a, c, d, !isFlat);
        }
    }
    return mesh;
}

Mesh MakeTube(float radius, const std::vector<RwV3d>& line, int sides) {
    Mesh mesh;
    float length = 0;
    std::vector<Corner> before;
    for (size_t i = 0; i < line.size(); ++i) {
        const RwV3d& from = line[i > 0 ? i - 1 : 0];
        // The direction from the point before to the point after, so that the ring at a bend
        // stands halfway between both stretches. At the ends the point itself takes the missing
        // place.
        const RwV3d along = RwV3dNormalize(line[std::min(i + 1, line.size() - 1)] - from);
        // The cross product below vanishes when both directions agree, so lines within about 18
        // degrees of the vertical use x instead of y.
        const RwV3d helper = std::fabs(along.y) > 0.95f ? RwV3d{1, 0, 0} : RwV3d{0, 1, 0};
        const RwV3d side = RwV3dNormalize(RwV3dCrossProduct(helper, along)), up = RwV3dCrossProduct(along, side);
        if (i > 0) length += RwV3dLength(line[i] - from);
        std::vector<Corner> ring;
        // One corner more than there are sides: the last lies on the first, but its u is the full
        // girth, so the texture doesn't run backwards in the closing quad.
        for (int k = 0; k <= sides; ++k) {
            const float share = static_cast<float>(k) / static_cast<float>(sides), angle = share * 2 * kPi;
            const RwV3d normal = side * std::cos(angle) + up * std::sin(angle);
            ring.push_back(Plain(line[i] + normal * radius, normal, share * 2 * kPi * radius, length));
        }
        for (size_t k = 0; i > 0 && k + 1 < ring.size(); ++k) {
            mesh.Quad(before[k], before[k + 1], ring[k + 1], ring[k]);
        }
        before = std::move(ring);
    }
    return mesh;
}

Mesh MakePlate(const Outline& wanted, float thickness, float bevel, bool hasBottom) {
    // Corner i of the inner outline has to belong to corner i of the outer one, because the bevel
    // below joins them by index.
    const Outline outer = Oriented(wanted), inner = bevel > 0 ? Inset(outer, bevel) : outer;
    Mesh mesh;
    const auto lid = [&](int i, float height, float up) {
        return Plain(At(inner[i], height), {0, up, 0}, inner[i].x, inner[i].y);
    };
    const std::vector<int> triangles = Triangulate(inner);
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
        mesh.Triangle(lid(a, thickness, 1), lid(b, thickness, 1), lid(c, thickness, 1));
        if (hasBottom) mesh.Triangle(lid(a, 0, -1), lid(c, 0, -1), lid(b, 0, -1));
    }
    const size_t count = outer.size();
    std::vector<RwV3d> normals(count);  // of the edge that begins at the corner
    for (size_t i = 0; i < count; ++i) {
        const RwV2d &a = outer[i], &b = outer[(i + 1) % count];
        // Points outwards only because the outline has been oriented. An edge from (0, 0) to (1,
        // 0) gets +z, so the board must lie on its -z side.
        normals[i] = RwV3dNormalize({a.y - b.y, 0, b.x - a.x});
    }
    const auto shared = [&](size_t edge, size_t neighbour) {
        const bool sharp = RwV3dDotProduct(normals[edge], normals[neighbour]) < kSharp;
        return sharp ? normals[edge] : RwV3dNormalize(normals[edge] + normals[neighbour]);
    };
    float length = 0;
    for (size_t i = 0; i < count; ++i) {
        const size_t next = (i + 1) % count;
        // Adding count before taking 1 keeps the unsigned index from wrapping at the first corner.
        const RwV3d first = shared(i, (i + count - 1) % count), second = shared(i, next);
        const float end = length + std::hypot(outer[next].x - outer[i].x, outer[next].y - outer[i].y);
        const float edge = thickness - bevel;
        // u runs on around the outline and v is the way down from the lid: with a thickness of 0.1
        // and a bevel of 0.02 it is 0.1 at the ground, 0.02 at the edge and 0 at the lid.
        const Corner a = Plain(At(outer[i], 0), first, length, thickness);
        const Corner b = Plain(At(outer[next], 0), second, end, thickness);
        const Corner c = Plain(At(outer[next], edge), second, end, bevel);
        const Corner d = Plain(At(outer[i], edge), first, length, bevel);
        mesh.Quad(a, b, c, d, true);
        if (bevel > 0) {
            // The normals go from the side's to straight up, which makes the narrow strip look
            // rounded and joins it to the lid without an edge.
            mesh.Quad(d, c, Plain(At(inner[next], thickness), {0, 1, 0}, end, 0),
                      Plain(At(inner[i], thickness), {0, 1, 0}, length, 0), true);
        }
        length = end;
    }
    return mesh;
}

Mesh MakeRibbon(float width, const std::vector<RwV3d>& line) {
    Mesh mesh;
    Corner left, right;
    float length = 0;
    for (size_t i = 0; i < line.size(); ++i) {
        const RwV3d &from = line[i > 0 ? i - 1 : 0], &to = line[std::min(i + 1, line.size() - 1)];
        // Leaves out the height, so the strip stays level across even on a slope. Towards +z the
        // side is +x; a stretch that goes straight up would have none.
        const RwV3d side = RwV3dNormalize({to.z - from.z, 0, from.x - to.x});
        if (i > 0) length += RwV3dLength(line[i] - from);
        const Corner newLeft = Plain(line[i] - side * (width / 2), {0, 1, 0}, 0, length);
        const Corner newRight = Plain(line[i] + side * (width / 2), {0, 1, 0}, width, length);
        if (i > 0) mesh.Quad(left, newLeft, newRight, right);
        left = newLeft;
        right = newRight;
    }
    return mesh;
}

Mesh MakeField(const RwV3d& size, float cell, float waves, int seed) {
    // Cells are stretched to fill the field: a size of 10 with cells of 3 gives 3 columns of 3.33
    // each.
    const int columns = std::max(static_cast<int>(size.x / cell), 1),
              rows = std::max(static_cast<int>(size.z / cell), 1);
    const auto heightAt = [&](float u, float v) {  // from 0 to 1 across the field
        // The height grows from 0 at the border to its full share a fifth of the way in; at u =
        // 0.1 it is halved. Beyond the border it stays 0, so the slopes below can be measured
        // there too.
        const float edge = std::min({u, v, 1 - u, 1 - v}) * 5;
        return size.y * std::clamp(edge, 0.0f, 1.0f) * (Noise(u * waves, v * waves, seed) * 0.5f + 0.5f);
    };
    const auto corner = [&](int column, int row) {
        const float u = static_cast<float>(column) / static_cast<float>(columns);
        const float v = static_cast<float>(row) / static_cast<float>(rows);
        constexpr float kStep = 0.01f;
        // The slope from one hundredth of the field before to one behind, divided by the real
        // distance, so the normals don't depend on the size of the cells.
        const float du = (heightAt(u + kStep, v) - heightAt(u - kStep, v)) / (2 * kStep * size.x);
        const float dv = (heightAt(u, v + kStep) - heightAt(u, v - kStep)) / (2 * kStep * size.z);
        const RwV3d position{(u - 0.5f) * size.x, heightAt(u, v), (v - 0.5f) * size.z};
        return Plain(position, RwV3dNormalize({-du, 1, -dv}), position.x, position.z);
    };
    Mesh mesh;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            mesh.Quad(corner(column, row), corner(column, row + 1), corner(column + 1, row + 1),
                      corner(column + 1, row));
        }
    }
    return mesh;
}

Mesh MakeCard(float width, float height) {
    Mesh mesh;
    for (const float side : {1.0f, -1.0f}) {
        const auto corner = [&](float u, float v) {
            // The side also mirrors x, so the picture reads the right way round from behind; v is
            // 1 at the ground and 0 at the top.
            return Plain({(u - 0.5f) * width * side, (1 - v) * height, 0}, {0, 0, side}, u, v);
        };
        mesh.Quad(corner(0, 1), corner(1, 1), corner(1, 0), corner(0, 0));
    }
    return mesh;
}

}  // namespace discgen
