// The curve through the newest keys of a trail, one for each locator. It writes the keys' tangents.
//
// Keys are given newest first, and the parameter runs from the older key (0) to the newer (1).
#pragma once

#include "game/Objects/Effects/Trails/TrailStack.h"

namespace Effects {

class TrailSpline {
public:
    TrailSpline(TrailKey* p0, TrailKey* p1, TrailKey* p2, int numLocators);                // for Sample
    TrailSpline(TrailKey* p0, TrailKey* p1, TrailKey* p2, TrailKey* p3, int numLocators);  // for ReSample
    TrailSpline(const TrailSpline&) = delete;
    TrailSpline& operator=(const TrailSpline&) = delete;

    // Valid until the next call.
    const TrailKey& Sample(float t) { return Between(*m_p1, *m_p0, t); }
    const TrailKey& ReSample(float t) { return Between(*m_p2, *m_p1, t); }

private:
    void SetTangent(const TrailKey& newer, TrailKey& key, const TrailKey& older) const;
    void SetLeadingTangent(TrailKey& newest, const TrailKey& older) const;
    const TrailKey& Between(const TrailKey& from, const TrailKey& to, float t);

    TrailKey *m_p0, *m_p1, *m_p2;
    int m_Num_Locators;
    RwV3d m_interp_vpool[kMaxTrailLocators];
    TrailKey m_interp_key{m_interp_vpool};
};

}  // namespace Effects
