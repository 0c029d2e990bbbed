/*
 * Blends two placements by orthonormalising both and sampling a slerp between them, at once in
 * InterpolateMatrices, or prepared by SetupTransition and sampled at each Update.
 */
#include "game/System/toolkits/math/MatrixInterpolator.h"

#include <cmath>

#include "game/System/Core/Debug.h"

namespace RWS::Utils {

namespace {

void Setup(RtSlerp& slerp, const RwMatrix* from, const RwMatrix* to) {
    RwMatrix start, end;
    RwMatrixOrthoNormalize(&start, from);
    RwMatrixOrthoNormalize(&end, to);
    RtSlerpInitialize(&slerp, &start, &end);
}

}  // namespace

void InterpolateMatrices(RwMatrix* out, const RwMatrix* a, const RwMatrix* b, float t) {
    RtSlerp slerp;
    Setup(slerp, a, b);
    RwMatrix result;
    RtSlerpGetMatrix(&slerp, &result, t);
    // A NaN in one term makes the whole sum NaN, so one test does for six numbers.
    const float sum = result.right.x + result.up.y + result.at.z + result.pos.x + result.pos.y + result.pos.z;
    RWS_ASSERT(!std::isnan(sum), "Matrix has been qnanned");
    if (!std::isnan(sum)) *out = result;
}

void MatrixInterpolator::SetupTransition(float seconds, const RwMatrix* from, const RwMatrix* to) {
    m_duration = seconds;
    m_timer = 0;
    // Until the first Update the current matrix is from as given, not orthonormalised.
    m_matrix = *from;
    Setup(m_slerp, from, to);
}

void MatrixInterpolator::Update(float step) {
    m_timer += step;
    RtSlerpGetMatrix(&m_slerp, &m_matrix, GetCompletion());
}

// 1.5 of 2 seconds give 0.75. A duration of 0 gives 1 without a division.
float MatrixInterpolator::GetCompletion() const { return m_timer < m_duration ? m_timer / m_duration : 1; }

}  // namespace RWS::Utils
