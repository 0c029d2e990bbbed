// Places between two others: the rotation turns the shorter way at constant speed, the position goes straight.
#pragma once

#include "platform/rw/math/RtSlerp.h"

namespace RWS::Utils {

// From a at t = 0 to b at t = 1. The result is left as it was when a number in a or b isn't one.
void InterpolateMatrices(RwMatrix* out, const RwMatrix* a, const RwMatrix* b, float t);

// A movement that takes a given time.
class MatrixInterpolator {
public:
    void SetupTransition(float seconds, const RwMatrix* from, const RwMatrix* to);
    void Update(float step);
    const RwMatrix* GetCurrentMatrix() const { return &m_matrix; }
    float GetCompletion() const;  // exactly 1 once the time has passed

private:
    float m_duration = 0, m_timer = 0;
    RtSlerp m_slerp;
    RwMatrix m_matrix;
};

}  // namespace RWS::Utils
