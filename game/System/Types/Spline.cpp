/*
 * Samples a curve once into nodes joined by straight pieces, and answers later questions from that
 * chain alone. Each node knows its distance from the start and the size of the piece after it,
 * which serves to turn distances into points and points into distances.
 */
#include "game/System/Types/Spline.h"

#include <algorithm>

#include "platform/rw/math/RpSpline.h"
#include "platform/rw/math/RwV3d.h"

void Spline::Initialise(RpSpline* spline, unsigned nodes) {
    m_spline = spline;
    m_points.assign(std::max(nodes, 1u), {});
    m_length = 0;
    for (size_t i = 0; i < m_points.size(); ++i) {
        // Five nodes lie at 0, 0.25, 0.5, 0.75 and 1; a single one takes 0 without the division.
        const float parameter = i ? static_cast<float>(i) / static_cast<float>(m_points.size() - 1) : 0;
        RpSplineFindPosition(spline, rpSPLINEPATHSMOOTH, parameter, &m_points[i].pos, nullptr);
        // The last node's size stays 0, which later stops the methods from reading a node beyond
        // it.
        if (i) m_points[i - 1].size = RwV3dLength(m_points[i].pos - m_points[i - 1].pos);
        if (i) m_length += m_points[i - 1].size;
        m_points[i].dist = m_length;
    }
}

RwV3d Spline::GetPointAtDistance(float distance, unsigned pieceHint) const {
    if (m_points.empty()) return {};
    distance = std::clamp(distance, 0.0f, m_length);
    // Any hint will do, as the search walks both ways from it; a close one saves steps.
    size_t piece = std::min<size_t>(pieceHint, m_points.size() - 1);
    while (piece > 0 && m_points[piece].dist > distance) --piece;
    while (piece + 1 < m_points.size() && m_points[piece + 1].dist < distance) ++piece;
    const Node& node = m_points[piece];
    if (node.size <= 0) return node.pos;
    // On a piece of size 4 that starts at 10, distance 11 is a quarter of the way.
    return node.pos + (m_points[piece + 1].pos - node.pos) * ((distance - node.dist) / node.size);
}

float Spline::Project(const RwV3d& point, size_t piece) const {
    const Node& node = m_points[piece];
    if (node.size <= 0) return 0;
    return RwV3dDotProduct(point - node.pos, m_points[piece + 1].pos - node.pos) / node.size;
}

float Spline::GetDistanceAlong(const RwV3d& point, unsigned* piece) const {
    if (piece) *piece = 0;
    if (m_length <= 0) return 0;
    const auto distance = [&](const Node& node) { return RwV3dLength(point - node.pos); };
    auto nearest = static_cast<size_t>(std::ranges::min_element(m_points, {}, distance) - m_points.begin());
    // The nearest node may be the end of the piece beside the point. The last node projects to 0,
    // so it steps back to the final piece.
    if (nearest > 0 && Project(point, nearest) <= 0) --nearest;
    if (piece) *piece = static_cast<unsigned>(nearest);
    const Node& node = m_points[nearest];
    return node.dist + std::clamp(Project(point, nearest), 0.0f, node.size);
}
