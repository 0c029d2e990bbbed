#include "game/Objects/Effects/Trails/TrailSpline.h"

#include "platform/rw/math/RwV3d.h"

namespace Effects {

TrailSpline::TrailSpline(TrailKey* p0, TrailKey* p1, TrailKey* p2, int numLocators)
    : m_p0(p0), m_p1(p1), m_p2(p2), m_Num_Locators(numLocators) {
    SetTangent(*p0, *p1, *p2);
    SetLeadingTangent(*p0, *p1);
}

TrailSpline::TrailSpline(TrailKey* p0, TrailKey* p1, TrailKey* p2, TrailKey* p3, int numLocators)
    : m_p0(p0), m_p1(p1), m_p2(p2), m_Num_Locators(numLocators) {
    SetTangent(*p1, *p2, *p3);
    SetTangent(*p0, *p1, *p2);
}

void TrailSpline::SetTangent(const TrailKey& newer, TrailKey& key, const TrailKey& older) const {
    for (int i = 0; i < m_Num_Locators; ++i) {
        const RwV3d direction = RwV3dNormalize(newer.span[i] - older.span[i]);
        key.span_tangent_in[i] = key.span_tangent_out[i] = direction * RwV3dLength(newer.span[i] - key.span[i]);
    }
}

// Nobody knows yet where it goes next: a blade that is swung moves at right angles to itself.
void TrailSpline::SetLeadingTangent(TrailKey& newest, const TrailKey& older) const {
    const RwV3d across = RwV3dNormalize(newest.span[0] - newest.span[m_Num_Locators - 1]);
    for (int i = 0; i < m_Num_Locators; ++i) {
        const RwV3d move = newest.span[i] - older.span[i];
        const RwV3d direction = RwV3dNormalize(RwV3dCrossProduct(across, RwV3dCrossProduct(move, across)));
        newest.span_tangent_out[i] = direction;
        newest.span_tangent_in[i] = direction * RwV3dLength(move);
    }
}

// It leaves each key in the direction in which it came in, so that the pieces meet without a corner.
const TrailKey& TrailSpline::Between(const TrailKey& from, const TrailKey& to, float t) {
    const float square = t * t, cube = square * t;
    for (int i = 0; i < m_Num_Locators; ++i) {
        m_interp_vpool[i] = from.span[i] * (1 + 2 * cube - 3 * square) + to.span[i] * (3 * square - 2 * cube) +
                            from.span_tangent_out[i] * (cube - 2 * square + t) +
                            to.span_tangent_in[i] * (cube - square);
    }
    m_interp_key.intensity = from.intensity + t * (to.intensity - from.intensity);
    m_interp_key.time = from.time + t * (to.time - from.time);
    return m_interp_key;
}

}  // namespace Effects
