// A glowing ribbon that wobbles between two points: a spell's beam, a bolt.
//
// Its owner sets what it likes of the numbers, calls Init, then Update in each tick and Render in each picture, and
// keeps the texture alive. The ribbon is two crossed strips along a curve whose inner points drift about their places.
// Nothing in the game makes one yet.
#pragma once

#include <vector>

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/math/RpSpline.h"

struct RwTexture;
namespace RWS::MainLoop {
struct sUpdateData;
}

inline void RwIm3DVertexSetPosAlt(RwIm3DVertex* vertex, const NVec3& position) {
    vertex->x = position.x;
    vertex->y = position.y;
    vertex->z = position.z;
}

class CAnimatedSplineEffect {
public:
    void Init(unsigned maxControlPoints, const NVec3& start, const NVec3& end, RwTexture* texture);
    void Reposition(const NVec3& start, const NVec3& end);
    void Update(const RWS::MainLoop::sUpdateData& frame);
    void Render(const RWS::MainLoop::sUpdateData& frame) const;
    void Clear();

    float m_controlPointsDensity = 1;  // in a metre
    float m_speed = 1;                 // of the drift
    NVec3 m_pointBounds{1, 1, 1};      // how far a point drifts along each axis
    float m_size = 0.6f;               // half of the width
    float m_velocityU = 1;             // of the texture, in repeats a second
    float m_scaleU = 1;                // its repeats along the ribbon

    // Of the room for m_maxCPoints the first m_numCPoints are used; the others lie at the end.
    unsigned m_numCPoints = 0, m_maxCPoints = 0;
    std::vector<NVec3> m_originalControlPoints, m_targetControlPoints;  // where each rests, where it drifts to
    RpSpline m_spline;
    std::vector<RwIm3DVertex> m_vertices;
    std::vector<RwImVertexIndex> m_indices;
    RwTexture* m_texture = nullptr;
    float m_time = 0, m_baseU = 0;

private:
    void LayOut(const NVec3& start, const NVec3& end);
    void ChooseTarget(unsigned point);
    void BuildVertices(const NVec3& axis, float scaleU);
    void BuildIndices();
};
