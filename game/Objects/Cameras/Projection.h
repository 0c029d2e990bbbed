// View matrices for questions about the picture, made as the picture's own is: the two can't drift apart.
#pragma once

#include "platform/rw/math/RwMatrix.h"

struct RwCamera;

namespace Camera {

void CameraBuildPerspViewMatrix(RwCamera* camera);

// The point at this depth that is seen so far across and down the picture, each from 0 to 1.
RwV3d UnProject(const RwMatrix& view, float across, float down, float depth);

// An engine camera that never draws. It works only when it is asked something else than the last time.
class CProjector {
public:
    struct Lens {
        float viewWindow = 0, correction = 0, nearPlane = 0;
        bool wide = false;
        bool operator==(const Lens&) const = default;
    };

    CProjector();
    CProjector(const CProjector&) = delete;
    CProjector& operator=(const CProjector&) = delete;
    ~CProjector();

    const RwMatrix& GetViewMatrix(const RwMatrix& place, const Lens& lens);

private:
    RwCamera* m_camera;
    RwMatrix m_place;
    Lens m_lens;
};

}  // namespace Camera
