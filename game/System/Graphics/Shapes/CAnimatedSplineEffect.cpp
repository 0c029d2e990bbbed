/*
 * Builds a ribbon mesh along a smooth spline whose inner control points wander about a straight
 * line. Init lays the points out and builds the indices once; Update moves the points and rebuilds
 * the vertices for the camera's direction; Render draws what is there. LayOut sets where the
 * points rest and what they head for, while m_spline holds where they are now. m_maxCPoints is
 * zero until Init has run, and Reposition and Update do nothing then.
 */
#include "game/System/Graphics/Shapes/CAnimatedSplineEffect.h"

#include <algorithm>

#include "game/System/Graphics/Shapes/Ribbon.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/misc/Rand.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"

// That makes 800 vertices, and 199 gaps * 2 strips * 12 = 4776 indices.
static constexpr int kSplineSections = 200, kVerticesPerSection = 4;
// Two ends and at least one point between them that can drift.
static constexpr unsigned kFewestControlPoints = 3;

void CAnimatedSplineEffect::Init(unsigned maxControlPoints, const NVec3& start, const NVec3& end, RwTexture* texture) {
    RWS_ASSERT(maxControlPoints >= 2, "Number of control points must be >= 2 for animated spline effect");
    // Needed before a second Init, as BuildIndices appends to its list.
    Clear();
    m_maxCPoints = std::max(maxControlPoints, kFewestControlPoints);
    m_texture = texture;
    LayOut(start, end);
    m_spline.controlPoints.assign(m_originalControlPoints.begin(), m_originalControlPoints.end());
    m_vertices.resize(kSplineSections * kVerticesPerSection);
    // No camera is known yet, so a fixed axis serves until the first Update that has one.
    BuildVertices({1, 0, 0}, 1);
    BuildIndices();
}

// The owner's settings and the texture pointer stay as they are.
void CAnimatedSplineEffect::Clear() {
    // Assigning an empty list would keep their room.
    m_originalControlPoints = std::vector<NVec3>();
    m_targetControlPoints = std::vector<NVec3>();
    m_vertices = std::vector<RwIm3DVertex>();
    m_indices = std::vector<RwImVertexIndex>();
    m_spline = {};
    m_numCPoints = m_maxCPoints = 0;
    m_time = m_baseU = 0;
}

void CAnimatedSplineEffect::LayOut(const NVec3& start, const NVec3& end) {
    // 5.7 metres at density 1 give 5 points, at 0, 1/4, 1/2 and 3/4 of the way and at the end. A
    // shorter way still gets 3, and a longer one no more than m_maxCPoints.
    const unsigned wanted = std::max(0, TruncToInt((end - start).Length() * m_controlPointsDensity));
    m_numCPoints = std::clamp(wanted, kFewestControlPoints, m_maxCPoints);
    // The last used point and the spare ones get the exact end here, so the loop stops before it.
    m_originalControlPoints.assign(m_maxCPoints, end);
    for (unsigned i = 0; i + 1 < m_numCPoints; ++i) {
        m_originalControlPoints[i] =
            start + (end - start) * (static_cast<float>(i) / static_cast<float>(m_numCPoints - 1));
    }
    m_targetControlPoints = m_originalControlPoints;
}

void CAnimatedSplineEffect::Reposition(const NVec3& start, const NVec3& end) {
    RWS_ASSERT(m_maxCPoints, "trying to reposition uninitialized spline effect, call Init first");
    if (!m_maxCPoints) return;
    LayOut(start, end);
    // The ends jump at once; inner points stay where they are and drift over to targets near their
    // new places.
    m_spline.controlPoints.front() = start;
    std::fill(m_spline.controlPoints.begin() + m_numCPoints - 1, m_spline.controlPoints.end(), end);
    for (unsigned i = 1; i + 1 < m_numCPoints; ++i) ChooseTarget(i);
}

void CAnimatedSplineEffect::ChooseTarget(unsigned point) {
    // The box lies about the resting place, not the present one, so a point can't stray further
    // with each new target.
    const NVec3 low = m_originalControlPoints[point] - m_pointBounds,
                high = m_originalControlPoints[point] + m_pointBounds;
    const auto between = [](float min, float max) { return min + RWS::RealRand() * (max - min); };
    m_targetControlPoints[point] = {between(low.x, high.x), between(low.y, high.y), between(low.z, high.z)};
}

void CAnimatedSplineEffect::Update(const RWS::MainLoop::sUpdateData& frame) {
    RWS_ASSERT(m_maxCPoints, "trying to update uninitialized spline effect, call Init first");
    if (!m_maxCPoints) return;
    m_time += frame.FrameTick;
    const float drift = frame.FrameTick * m_speed;
    for (unsigned i = 1; i + 1 < m_numCPoints; ++i) {
        const NVec3 point = m_spline.controlPoints[i], way = m_targetControlPoints[i] - point;
        // The step is a share of the way left, so points slow down as they get near. A tick of
        // 0.02 at speed 1 moves a point by 2%, and it gets a new target once the squared distance
        // is 0.02 or less, about 0.14 metres.
        if (drift >= way.SquaredLength()) {
            ChooseTarget(i);
        } else {
            m_spline.controlPoints[i] = point + way * drift;
        }
    }
    RwFrame* eye = frame.Camera ? RwCameraGetFrame(frame.Camera) : nullptr;
    // Without a camera the old vertices stay, but the texture offset still advances and shows at
    // the next rebuild.
    if (eye) BuildVertices(RwFrameGetLTM(eye)->at, m_scaleU);
    m_baseU += frame.FrameTick * m_velocityU;
}

// One strip lies along the axis, the other across it.
void CAnimatedSplineEffect::BuildVertices(const NVec3& axis, float scaleU) {
    // Sections run from 0.0001 to 0.9951, so the ribbon stops just short of its end.
    constexpr float kFirstParameter = 0.0001f;
    RwIm3DVertex* vertex = m_vertices.data();
    for (int section = 0; section < kSplineSections; ++section) {
        const float along = static_cast<float>(section) / kSplineSections;
        RwV3d place, tangent;
        RpSplineFindPosition(&m_spline, rpSPLINEPATHSMOOTH, kFirstParameter + along, &place, &tangent);
        // The cross product is at right angles to both curve and view, so the first strip faces
        // the eye. It gets narrower where the curve runs along the view.
        for (const NVec3& side : {NVec3(tangent).CrossProduct(axis), axis}) {
            for (const float v : {0.0f, 1.0f}) {
                RwIm3DVertexSetPosAlt(vertex, NVec3(place) + side * (m_size * (1 - 2 * v)));
                vertex->u = along * scaleU + m_baseU;
                vertex->v = v;
                ++vertex;
            }
        }
    }
}

// Each square twice, once in either direction.
void CAnimatedSplineEffect::BuildIndices() {
    for (int gap = 0; gap + 1 < kSplineSections; ++gap) {
        for (const int strip : {0, 2}) {
            // 0 and 1 lie on this section, 4 and 5 on the next. 0 1 4 with 5 4 1 fills the square
            // one way round, 4 5 0 with 1 0 5 the other way. In gap 1 the second strip uses 6, 7,
            // 10 and 11.
            for (const int corner : {0, 1, 4, 4, 5, 0, 1, 0, 5, 5, 4, 1}) {
                m_indices.push_back(static_cast<RwImVertexIndex>(gap * kVerticesPerSection + strip + corner));
            }
        }
    }
}

void CAnimatedSplineEffect::Render(const RWS::MainLoop::sUpdateData&) const {
    RWS_ASSERT(m_maxCPoints, "trying to render uninitialized spline effect, call Init first");
    DrawGlowingRibbon(m_vertices, m_indices, m_texture, nullptr, 0);
}
