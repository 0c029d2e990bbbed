// A curve of the engine as a chain of straight pieces, measured along its way.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RpSpline;

class Spline {
public:
    void Initialise(RpSpline* spline, unsigned nodes);  // at equal steps of the curve's parameter

    float GetLength() const { return m_length; }
    RpSpline* GetRwSpline() const { return m_spline; }  // null before Initialise

    // Distances beyond an end give that end. Who asks along the way hands in the piece that he was on.
    RwV3d GetPointAtDistance(float distance, unsigned pieceHint = 0) const;
    // How far along the chain the point is, beside the piece that is next to the nearest node.
    float GetDistanceAlong(const RwV3d& point, unsigned* piece = nullptr) const;

private:
    struct Node {
        RwV3d pos;
        float dist = 0;  // from the start
        float size = 0;  // of the piece to the next node
    };
    float Project(const RwV3d& point, size_t piece) const;  // along the piece; beyond its ends, too

    RpSpline* m_spline = nullptr;
    std::vector<Node> m_points;
    float m_length = 0;
};
