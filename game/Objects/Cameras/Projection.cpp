/*
 * Poses an engine camera with a given place and lens, lets the engine sync it, and reads its view
 * matrix back; UnProject goes the other way, from picture coordinates to a world point, with the
 * inverse of such a matrix.
 */
#include "game/Objects/Cameras/Projection.h"

#include <cstring>

#include "game/System/Types/VideoMode.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"

namespace Camera {

void CameraBuildPerspViewMatrix(RwCamera* camera) { RwCameraSync(camera); }

RwV3d UnProject(const RwMatrix& view, float across, float down, float depth) {
    RwMatrix inverse;
    RwMatrixInvert(&inverse, &view);
    // In view space, x and y are the picture coordinates times the depth: 0.5 across at depth 10
    // becomes x = 5 before the inverse takes it into the world.
    RwV3d point{across * depth, down * depth, depth};
    RwV3dTransformPoint(&point, &point, &inverse);
    return point;
}

CProjector::CProjector() : m_camera(RwCameraCreate()) { RwCameraSetFrame(m_camera, RwFrameCreate()); }

CProjector::~CProjector() {
    // Destroying a camera leaves its frame alive, and the frame can't be asked for afterwards, so
    // it is fetched first.
    RwFrame* frame = RwCameraGetFrame(m_camera);
    RwCameraDestroy(m_camera);
    RwFrameDestroy(frame);
}

const RwMatrix& CProjector::GetViewMatrix(const RwMatrix& place, const Lens& lens) {
    if (lens != m_lens || std::memcmp(&place, &m_place, sizeof place) != 0) {
        m_place = place;
        m_lens = lens;
        RwFrameTransform(RwCameraGetFrame(m_camera), &place, rwCOMBINEREPLACE);
        RwCameraSetNearClipPlane(m_camera, lens.nearPlane);
        SetFieldOfView(lens.viewWindow, lens.wide, lens.correction, m_camera);
        // The sync comes last, because the view matrix is made from the frame and the lens values
        // set above.
        CameraBuildPerspViewMatrix(m_camera);
    }
    return *RwCameraGetViewMatrix(m_camera);
}

}  // namespace Camera
