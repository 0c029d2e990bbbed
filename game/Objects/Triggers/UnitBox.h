// The cube from -0.5 to 0.5, as a matrix places it: the lengths of its axes are the box's edges.
//
// The faces themselves are outside, and a flat box holds nothing.
#pragma once

#include "platform/rw/math/RwMatrix.h"

namespace Triggers {

class UnitBox {
public:
    void SetMatrix(const RwMatrix& matrix);

    bool Contains(const RwV3d& point) const;
    // Unless both ends lie beyond one face: a line that only passes close to an edge counts, too.
    bool MayTouch(const RwLine& line) const;

private:
    RwMatrix m_InvMatrix;
    bool m_flat = false;
};

}  // namespace Triggers
