/*
 * Works on flat outlines: gives them one direction, rounds them, shrinks them and cuts them into
 * triangles. All of it rests on the sign of one area formula, which is positive for a turn against
 * the clock, so an outline of unknown direction goes through Oriented before Inset or Triangulate.
 * Triangulate returns indices into the outline it was given, not points.
 */
#include "tools/discgen/shapes/Polygon.h"

#include <algorithm>
#include <cmath>

namespace discgen {

namespace {

// Twice the area to the left of a-b-c; z goes down on paper when x goes right and one looks from above.
float Area(const RwV2d& a, const RwV2d& b, const RwV2d& c) {
    // With a at (0, 0) and b at (1, 0), a c at (1, -1) gives 1 and a c at (1, 1) gives -1.
    return (b.y - a.y) * (c.x - a.x) - (b.x - a.x) * (c.y - a.y);
}

// Points on an edge count as inside. The corners must go against the clock.
bool IsInside(const RwV2d& p, const RwV2d& a, const RwV2d& b, const RwV2d& c) {
    return Area(a, b, p) >= 0 && Area(b, c, p) >= 0 && Area(c, a, p) >= 0;
}

// `at` is a place in `left`, whose values are indices into the outline. A corner that bends
// inwards or lies straight is no ear, nor is one whose triangle holds another remaining corner,
// even just on its edge.
bool IsEar(const Outline& outline, const std::vector<int>& left, size_t at) {
    const size_t count = left.size();
    const int before = left[(at + count - 1) % count], tip = left[at], after = left[(at + 1) % count];
    if (Area(outline[before], outline[tip], outline[after]) <= 0) return false;
    return std::ranges::none_of(left, [&](int i) {
        return i != before && i != tip && i != after &&
               IsInside(outline[i], outline[before], outline[tip], outline[after]);
    });
}

}  // namespace

Outline Oriented(Outline outline) {
    float area = 0;
    // A fan from the first corner. Parts that lie outside a hollow outline count negative, so the
    // sum is right for those too.
    for (size_t i = 2; i < outline.size(); ++i) area += Area(outline[0], outline[i - 1], outline[i]);
    if (area < 0) std::ranges::reverse(outline);
    return outline;
}

// Each edge gives the points at a quarter and three quarters of it: (0, 0) to (4, 0) becomes (1,
// 0) and (3, 0). A closed outline doubles its corners each time, a line of 3 points gets 4, then
// 6. `times` counts down to zero and must not be negative.
Outline Smoothed(const Outline& outline, int times, bool isLine) {
    if (times == 0) return outline;
    const auto between = [](const RwV2d& a, const RwV2d& b, float share) {
        return RwV2d{a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share};
    };
    const size_t edges = outline.size() - isLine;
    Outline smooth;
    for (size_t i = 0; i < edges; ++i) {
        const RwV2d &a = outline[i], &b = outline[(i + 1) % outline.size()];
        smooth.push_back(isLine && i == 0 ? a : between(a, b, 0.25f));
        smooth.push_back(isLine && i + 1 == edges ? b : between(a, b, 0.75f));
    }
    return Smoothed(smooth, times - 1, isLine);
}

Outline Inset(const Outline& outline, float distance) {
    const size_t count = outline.size();
    Outline inner(count);
    for (size_t i = 0; i < count; ++i) {
        const RwV2d &a = outline[(i + count - 1) % count], &b = outline[i], &c = outline[(i + 1) % count];
        const auto inward = [](const RwV2d& from, const RwV2d& to) {
            const float x = to.x - from.x, y = to.y - from.y, length = std::hypot(x, y);
            return length > 0 ? RwV2d{y / length, -x / length} : RwV2d{};
        };
        const RwV2d first = inward(a, b), second = inward(b, c);
        const RwV2d sum{first.x + second.x, first.y + second.y};
        // Moves both edges by the distance: at a right angle the square of the sum is 2, so the
        // corner goes one distance along each normal. The lower bound of 0.5 keeps a sharp tip
        // from shooting off, to about 2.8 distances at most.
        const float scale = distance * 2 / std::max(sum.x * sum.x + sum.y * sum.y, 0.5f);
        inner[i] = {b.x + sum.x * scale, b.y + sum.y * scale};
    }
    return inner;
}

std::vector<int> Triangulate(const Outline& outline) {
    std::vector<int> left(outline.size()), triangles;
    for (size_t i = 0; i < left.size(); ++i) left[i] = static_cast<int>(i);
    while (left.size() > 2) {
        size_t ear = 0;
        while (ear < left.size() && !IsEar(outline, left, ear)) ++ear;
        // Taking one anyway makes `left` shorter in each round, so the loop ends and n corners
        // give n - 2 triangles.
        if (ear == left.size()) ear = 0;  // corners in one line
        const size_t count = left.size();
        triangles.insert(triangles.end(), {left[(ear + count - 1) % count], left[ear], left[(ear + 1) % count]});
        left.erase(left.begin() + static_cast<ptrdiff_t>(ear));
    }
    return triangles;
}

}  // namespace discgen
