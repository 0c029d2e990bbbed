/*
 * Holds the current camera's view matrix and uses it to bring points, directions and object
 * matrices to the eye. RxSetView must run before the other conversions to the eye in a camera's
 * update, since they read the matrix it leaves.
 */
#include "platform/rw/pipe/Transform.h"

#include "platform/gx/gx.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwPipe.h"

RwBravelRvlTransformCB _Current_RwBravelRvlTransformCB = nullptr;

// From the world to the eye.
static RwMatrix s_view;

void RxSetView(const RwCamera& camera) {
    // The camera's +right is the picture's left, and it looks along +z. An offset slants the view about the window,
    // which lies at depth 1.
    const RwV2d& offset = camera.viewOffset;
    RwMatrix toEye;
    // The offset's share grows with depth and pos takes it off once: with offset.x 0.5, a point at
    // depth 1 shifts by 0 and one at depth 3 by 1.5 - 0.5 = 1.
    toEye.right = {-1, 0, 0};
    toEye.at = {offset.x, offset.y, -1};
    toEye.pos = {-offset.x, -offset.y, 0};
    RwMatrixUpdate(&toEye);
    // World to camera comes first, then camera to eye; swapping the two would flip and slant the
    // world's axes instead.
    RwMatrixMultiply(&s_view, &RwDlInvCamLTM, &toEye);
}

RwV3d RxPointToEye(const RwV3d& point) {
    RwV3d result;
    RwV3dTransformPoint(&result, &point, &s_view);
    return result;
}

RwV3d RxVectorToEye(const RwV3d& vector) {
    RwV3d result;
    RwV3dTransformVector(&result, &vector, &s_view);
    return result;
}

Mtx RxToMtx(const RwMatrix& m) {
    // The engine's four vectors become the columns, which puts the translation last in each row.
    return {{{m.right.x, m.up.x, m.at.x, m.pos.x},
             {m.right.y, m.up.y, m.at.y, m.pos.y},
             {m.right.z, m.up.z, m.at.z, m.pos.z}}};
}

Mtx RxMatrixToEye(const RwMatrix* object) {
    if (!object) {
        return RxToMtx(s_view);
    }
    RwMatrix modelView;
    RwMatrixMultiply(&modelView, object, &s_view);
    return RxToMtx(modelView);
}

void _rwDlTransformSetup(const RwMatrix* object, bool loadNormals) {
    Mtx modelView = RxMatrixToEye(object);
    if (_Current_RwBravelRvlTransformCB) {
        // The hook gets the matrix before it is loaded, so its changes reach both positions and
        // normals.
        _Current_RwBravelRvlTransformCB(object, loadNormals, &modelView);
    }
    GXLoadPosMtxImm(modelView);
    if (loadNormals) {
        GXLoadNrmMtxImm(modelView);
    }
}
