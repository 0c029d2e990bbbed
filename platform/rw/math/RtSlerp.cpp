/*
 * Takes the two matrices apart once, so that a moment between them costs one quaternion slerp and
 * one linear blend.
 */
#include "platform/rw/math/RtSlerp.h"

#include "platform/rw/math/RwV3d.h"

void RtSlerpInitialize(RtSlerp* slerp, const RwMatrix* start, const RwMatrix* end) {
    RtQuatConvertFromMatrix(&slerp->startRotation, start);
    RtQuatConvertFromMatrix(&slerp->endRotation, end);
    slerp->startPosition = start->pos;
    slerp->endPosition = end->pos;
}

void RtSlerpGetMatrix(const RtSlerp* slerp, RwMatrix* matrix, RwReal t) {
    const RtQuat rotation = RtQuatSlerp(slerp->startRotation, slerp->endRotation, t);
    // Writes the axes alone, so the position has to follow separately.
    RtQuatUnitConvertToMatrix(&rotation, matrix);
    matrix->pos = slerp->startPosition + (slerp->endPosition - slerp->startPosition) * t;
}
