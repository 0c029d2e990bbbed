// Moves from one matrix to another within a given time.
#pragma once

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/RwMatrix.h"

namespace RWS::Utils {

class MatrixInterpolator {
public:
    void SetupTransition(float seconds, const RwMatrix* from, const RwMatrix* to);
    void Update(float step);
    const RwMatrix* GetCurrentMatrix() const { return &m_matrix; }
    float GetCompletion() const;  // exactly 1 once the time has passed

private:
    void DoSetup(const RwMatrix* from, const RwMatrix* to);

    float m_duration = 0, m_timer = 0;
    RwMatrix m_matrix, m_from, m_to;
};

}  // namespace RWS::Utils
