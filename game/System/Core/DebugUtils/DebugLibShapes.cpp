#include <array>
#include <numbers>

#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/math/RpSpline.h"
#include "platform/rw/math/RwMatrix.h"

namespace DebugLib {

namespace {

using BoxCorners = std::array<NVec3, 8>;
constexpr int kRingSegments = 16;

// Round the top, then round the bottom.
BoxCorners GetCorners(const NVec3& min, const NVec3& max) {
    return {{{min.x, max.y, min.z},
             {min.x, max.y, max.z},
             {max.x, max.y, max.z},
             {max.x, max.y, min.z},
             {min.x, min.y, min.z},
             {min.x, min.y, max.z},
             {max.x, min.y, max.z},
             {max.x, min.y, min.z}}};
}

void AddBoxEdges(const BoxCorners& corners, Col colour) {
    constexpr size_t kEdges[][2] = {{0, 1}, {1, 2}, {2, 3}, {3, 0}, {0, 4}, {1, 5},
                                    {2, 6}, {3, 7}, {4, 5}, {5, 6}, {6, 7}, {7, 4}};
    for (const auto& [from, to] : kEdges) Line(corners[from], corners[to], colour);
}

// At right angles to the direction and to each other.
std::array<NVec3, 2> GetSides(const NVec3& direction) {
    const float x = std::fabs(direction.x), y = std::fabs(direction.y), z = std::fabs(direction.z);
    NVec3 reference = y > x && z > x ? NVec3(1, 0, 0) : x > y && z > y ? NVec3(0, 1, 0) : NVec3(0, 0, 1);
    if (x == 0 && y == 0) reference = {1, 0, 0};  // z has no side against itself
    const NVec3 first = direction.CrossProduct(reference);
    return {first, direction.CrossProduct(first)};
}

// From the centre of a ring around the axis to one of its corners.
NVec3 GetSpoke(const NVec3& axis, float radius, int corner) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(corner) / kRingSegments;
    const auto [first, second] = GetSides(axis);
    NVec3 spoke = first * std::cos(angle) + second * std::sin(angle);
    spoke.Normalize();
    return spoke * radius;
}

void AddRing(const NVec3& axis, const NVec3& centre, float radius, Col colour) {
    for (int i = 0; i < kRingSegments; ++i) {
        Line(centre + GetSpoke(axis, radius, i), centre + GetSpoke(axis, radius, i + 1), colour);
    }
}

}  // namespace

Col Col::Scaled(float factor) const {
    const auto scale = [&](uint8_t value) { return static_cast<uint8_t>(TruncToInt(value * factor)); };
    return {scale(red), scale(green), scale(blue), alpha};
}

void Line(const NVec3& from, const NVec3& to, Col colour) { Line(from, to, colour, colour); }

void Line(const NVec3& from, const NVec3& to, Col fromColour, Col toColour) {
    DrawList::Get().m_lines.Add({from, to, fromColour, toColour});
}

void Sphere(const NVec3& centre, float radius, Col colour) { DrawList::Get().m_spheres.Add({centre, radius, colour}); }

void Triangle(const NVec3& a, const NVec3& b, const NVec3& c, Col colour) {
    DrawList::Get().m_triangles.Add({a, b, c, colour});
}

void Box2d(float x, float y, float width, float height, Col colour) {
    DrawList::Get().m_boxes.Add({x, y, width, height, colour});
}

void Box2d(const NVec3& corner, const NVec3& opposite, Col colour) {
    Box2d(corner.x, corner.y, opposite.x - corner.x, opposite.y - corner.y, colour);
}

void PixelBox2d(float x, float y, float width, float height, Col colour) {
    DrawList::Get().m_boxes.Add({x, y, width, height, colour, true});
}

void Line2d(float x1, float y1, float x2, float y2, Col colour) {
    DrawList::Get().m_lines2d.Add({x1, y1, x2, y2, colour});
}

void Box(const NVec3& min, const NVec3& max, Col colour) { AddBoxEdges(GetCorners(min, max), colour); }

void Box(const RwMatrixTag& unitCube, Col colour) {
    BoxCorners corners = GetCorners({-0.5f, -0.5f, -0.5f}, {0.5f, 0.5f, 0.5f});
    for (NVec3& corner : corners) {
        RwV3d point = corner;
        RwV3dTransformPoint(&point, &point, &unitCube);
        corner = point;
    }
    constexpr size_t kFaces[][4] = {{0, 1, 2, 3}, {4, 5, 6, 7}, {0, 1, 5, 4}, {1, 2, 6, 5}, {2, 3, 7, 6}, {3, 0, 4, 7}};
    for (const auto& [a, b, c, d] : kFaces) {
        Triangle(corners[a], corners[b], corners[c], colour);
        Triangle(corners[a], corners[c], corners[d], colour);
    }
    Col edges = colour.Scaled(0.5f);
    edges.alpha = 255;
    AddBoxEdges(corners, edges);
}

void Ring(const NVec3& centre, float radius, Col colour) { AddRing(GLOBAL_UP_VECTOR, centre, radius, colour); }

void Cylinder(const NVec3& up, const NVec3& centre, float radius, float halfHeight, Col colour) {
    NVec3 axis = up;
    axis.Normalize();
    const NVec3 top = centre + axis * halfHeight, bottom = centre - axis * halfHeight;
    AddRing(axis, top, radius, colour);
    AddRing(axis, bottom, radius, colour);
    for (int i = 0; i < kRingSegments; i += 2) {
        const NVec3 spoke = GetSpoke(axis, radius, i);
        Line(bottom + spoke, top + spoke, colour);
    }
}

void Arrow(const NVec3& from, const NVec3& to, Col colour) {
    constexpr float kHead = 0.1f;  // of the length
    NVec3 direction = to - from;
    const float length = direction.Length();
    direction.Normalize();
    const NVec3 base = from + direction * ((1 - kHead) * length);
    for (const NVec3& side : GetSides(direction)) {
        Triangle(base - side * (kHead * length), to, base + side * (kHead * length), colour);
    }
    Line(from, to, colour);
}

void Spline(const RpSpline* spline, Col colour) {
    if (!spline) return;
    constexpr int kSteps = 100;
    const auto at = [&](int step) {
        RwV3d point;
        RpSplineFindPosition(spline, rpSPLINEPATHSMOOTH, static_cast<float>(step) / kSteps, &point, nullptr);
        return NVec3(point);
    };
    for (int step = 0; step < kSteps - 1; ++step) Line(at(step), at(step + 1), colour);
    Arrow(at(kSteps - 1), at(kSteps), colour);
}

}  // namespace DebugLib
