/*
 * Keeps cameras, derives their view matrix and frustum planes, and brackets drawing with an update
 * of which only one can be open. Setters just store values; RwCameraSync turns these and the
 * frame's world matrix into the matrix and planes, which the frustum tests then read.
 * RwCameraBeginUpdate syncs, asks the device and only then makes the camera current and counts a
 * new render frame. RwCameraEndUpdate closes that update again.
 */
#include "platform/rw/draw/RwCamera.h"

#include "platform/rw/core/RwEngine.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"

// Written by RwCameraBeginUpdate, even if the device then refuses, and left as it is when the
// update ends.
RwMatrix RwDlInvCamLTM;

static RwCamera* s_current = nullptr;
static RwUInt16 s_renderFrame = 0;

RwCamera* RwCameraCreate() { return new RwCamera; }

void RwCameraDestroy(RwCamera* camera) {
    if (!camera) {
        return;
    }
    // The update ends first, while the device can still be given a whole camera and s_current
    // doesn't yet point to freed memory.
    if (s_current == camera) {
        RwCameraEndUpdate(camera);
    }
    if (camera->world) {
        RpWorldRemoveCamera(camera->world, camera);
    }
    if (camera->clump) {
        RpClumpRemoveCamera(camera->clump, camera);
    }
    RwObjectSetFrame(camera, nullptr);
    delete camera;
}

// The clone shares the rasters. View matrix and planes aren't copied: they need a frame and a
// RwCameraSync first.
RwCamera* RwCameraClone(const RwCamera* camera) {
    RwCamera* clone = RwCameraCreate();
    clone->raster = camera->raster;
    clone->depthRaster = camera->depthRaster;
    clone->viewWindow = camera->viewWindow;
    clone->recipViewWindow = camera->recipViewWindow;
    clone->viewOffset = camera->viewOffset;
    clone->nearPlane = camera->nearPlane;
    clone->farPlane = camera->farPlane;
    clone->fogPlane = camera->fogPlane;
    clone->projection = camera->projection;
    return clone;
}

RwCamera* RwCameraBeginUpdate(RwCamera* camera) {
    // An update still open, even of this same camera, is ended here so that the device sees begin
    // and end in pairs.
    if (!RwAssert(s_current == nullptr, "RwCameraBeginUpdate: the update of another camera hasn't ended")) {
        RwCameraEndUpdate(s_current);
    }
    if (!camera->frame) {
        return nullptr;
    }
    // Comes before the device's beginUpdate, which thus finds the view matrix and planes of this
    // update in the camera.
    RwCameraSync(camera);
    RwMatrixInvert(&RwDlInvCamLTM, RwFrameGetLTM(camera->frame));
    if (!RwGetDevice().beginUpdate(camera)) {
        return nullptr;
    }
    // Reached only on success: after a null result no camera is current, and RwCameraEndUpdate
    // would do nothing.
    s_current = camera;
    // Objects that were never visited hold 0, others write 0xFFFF to say so.
    do {
        // Wraps from 0xFFFE past 0xFFFF and 0 to 1, so a number comes back after 65534 updates.
        ++s_renderFrame;
    } while (s_renderFrame == 0 || s_renderFrame == 0xFFFF);
    return camera;
}

// Does nothing for a camera that isn't current, so a second call is harmless.
RwCamera* RwCameraEndUpdate(RwCamera* camera) {
    if (s_current == camera) {
        RwGetDevice().endUpdate(camera);
        s_current = nullptr;
    }
    return camera;
}

RwCamera* RwCameraGetCurrentCamera() { return s_current; }
RwUInt16 RwCameraGetRenderFrame() { return s_renderFrame; }

RwCamera* RwCameraClear(RwCamera* camera, const RwRGBA* colour, RwUInt32 planes) {
    RwGetDevice().clear(camera, *colour, planes);
    return camera;
}

RwFrame* RwCameraGetFrame(const RwCamera* camera) { return camera->frame; }
void RwCameraSetFrame(RwCamera* camera, RwFrame* frame) { RwObjectSetFrame(camera, frame); }
RwRaster* RwCameraGetRaster(const RwCamera* camera) { return camera->raster; }
void RwCameraSetRaster(RwCamera* camera, RwRaster* raster) { camera->raster = raster; }
RwRaster* RwCameraGetZRaster(const RwCamera* camera) { return camera->depthRaster; }
void RwCameraSetZRaster(RwCamera* camera, RwRaster* raster) { camera->depthRaster = raster; }
RwReal RwCameraGetNearClipPlane(const RwCamera* camera) { return camera->nearPlane; }
// As with the other setters, the planes and view matrix follow only at the next RwCameraSync or
// RwCameraBeginUpdate.
void RwCameraSetNearClipPlane(RwCamera* camera, RwReal distance) { camera->nearPlane = distance; }
RwReal RwCameraGetFarClipPlane(const RwCamera* camera) { return camera->farPlane; }
void RwCameraSetFarClipPlane(RwCamera* camera, RwReal distance) { camera->farPlane = distance; }
RwReal RwCameraGetFogDistance(const RwCamera* camera) { return camera->fogPlane; }
void RwCameraSetFogDistance(RwCamera* camera, RwReal distance) { camera->fogPlane = distance; }
const RwV2d* RwCameraGetViewWindow(const RwCamera* camera) { return &camera->viewWindow; }

// Stores window and reciprocal together, since RwCameraSync reads only the reciprocal. A window
// without area is refused, which also avoids a division by zero, and the old one stays.
void RwCameraSetViewWindow(RwCamera* camera, const RwV2d* viewWindow) {
    if (RwAssert(viewWindow->x > 0 && viewWindow->y > 0, "RwCameraSetViewWindow: the window has no area")) {
        camera->viewWindow = *viewWindow;
        camera->recipViewWindow = {1 / viewWindow->x, 1 / viewWindow->y};
    }
}

const RwV2d* RwCameraGetViewOffset(const RwCamera* camera) { return &camera->viewOffset; }
void RwCameraSetViewOffset(RwCamera* camera, const RwV2d* offset) { camera->viewOffset = *offset; }
RwCameraProjection RwCameraGetProjection(const RwCamera* camera) { return camera->projection; }
void RwCameraSetProjection(RwCamera* camera, RwCameraProjection projection) { camera->projection = projection; }
// What a caller writes into it lasts until the next sync.
RwMatrix* RwCameraGetViewMatrix(RwCamera* camera) { return &camera->viewMatrix; }

// One axis of the picture as a function of the place: place . direction + constant runs from 0 to 1 across the view
// window, times the depth when the projection is perspective. The window lies at depth 1, whatever the offset.
struct PictureAxis {
    RwV3d direction;
    RwReal constant;
};

static PictureAxis AxisOfPicture(const RwCamera& camera, const RwMatrix& ltm, const RwV3d& side, RwReal recipWindow,
                                 RwReal offset) {
    // Negative because the picture runs against both axes: its left is +right and its top is +up.
    // With a window of 0.5 and no offset the scale is -1: a point 0.25 along `side` at depth 1
    // gives 0.5 - 0.25 = 0.25, at depth 2 it gives 0.75, and divided by the depth 0.375.
    const RwReal scale = -0.5f * recipWindow;
    const bool parallel = camera.projection == rwPARALLEL;
    const RwV3d direction = side * scale + ltm.at * ((parallel ? 0 : 0.5f) - scale * offset);
    return {direction, scale * offset + (parallel ? 0.5f : 0) - RwV3dDotProduct(ltm.pos, direction)};
}

// A point is inside when normal . point <= distance. Dividing both by the length keeps the plane
// but makes the result a true distance, which the sphere test compares with a radius. A zero
// vector stays as it is.
static RwPlane Plane(const RwV3d& outwards, RwReal distance) {
    const RwReal length = RwV3dLength(outwards);
    return length > 0 ? RwPlane{outwards * (1 / length), distance / length} : RwPlane{outwards, distance};
}

void RwCameraSync(RwCamera* camera) {
    if (!camera->frame) {
        return;
    }
    const RwMatrix& ltm = *RwFrameGetLTM(camera->frame);
    const PictureAxis x = AxisOfPicture(*camera, ltm, ltm.right, camera->recipViewWindow.x, camera->viewOffset.x);
    const PictureAxis y = AxisOfPicture(*camera, ltm, ltm.up, camera->recipViewWindow.y, -camera->viewOffset.y);
    const RwV3d& at = ltm.at;
    // Makes place . at + depth the distance in front of the camera.
    const RwReal depth = -RwV3dDotProduct(ltm.pos, at);

    RwMatrix& view = camera->viewMatrix;
    // Each axis fills a column, not a row, so that a point times the matrix yields picture x,
    // picture y and depth.
    view.right = {x.direction.x, y.direction.x, at.x};
    view.up = {x.direction.y, y.direction.y, at.y};
    view.at = {x.direction.z, y.direction.z, at.z};
    view.pos = {x.constant, y.constant, depth};
    RwMatrixOptimize(&view);

    // Near and far are depth >= nearPlane and depth <= farPlane, written as "outwards . place <=
    // distance".
    camera->frustumPlanes[0] = Plane(-at, depth - camera->nearPlane);
    camera->frustumPlanes[1] = Plane(at, camera->farPlane - depth);
    RwPlane* plane = &camera->frustumPlanes[2];
    // Two planes for each axis: its value is at least 0, and at most 1, or at most the depth in
    // perspective, where the value is still to be divided by it.
    for (const PictureAxis& axis : {x, y}) {
        *plane++ = Plane(-axis.direction, axis.constant);
        *plane++ = camera->projection == rwPARALLEL ? Plane(axis.direction, 1 - axis.constant)
                                                    : Plane(axis.direction - at, depth - axis.constant);
    }
}

RwFrustumTestResult RwCameraFrustumTestSphere(const RwCamera* camera, const RwSphere* sphere) {
    RwFrustumTestResult result = rwSPHEREINSIDE;
    for (const RwPlane& plane : camera->frustumPlanes) {
        // Above 0 the centre lies beyond this plane. With radius 2, a result of 3 is outside, 1
        // touches the plane, and -3 is inside as far as this plane goes.
        const RwReal outside = RwV3dDotProduct(plane.normal, sphere->center) - plane.distance;
        if (outside > sphere->radius) {
            return rwSPHEREOUTSIDE;
        }
        if (outside > -sphere->radius) {
            result = rwSPHEREBOUNDARY;
        }
    }
    return result;
}

bool RwCameraFrustumTestBBox(const RwCamera* camera, const RwBBox* box) {
    for (const RwPlane& plane : camera->frustumPlanes) {
        const RwV3d& normal = plane.normal;
        // The corner farthest inwards: if even this one is beyond the plane, the whole box is.
        // True is no proof of being visible, as a box near an edge of the frustum can pass every
        // plane and still lie outside.
        const RwV3d innermost{normal.x > 0 ? box->inf.x : box->sup.x, normal.y > 0 ? box->inf.y : box->sup.y,
                              normal.z > 0 ? box->inf.z : box->sup.z};
        if (RwV3dDotProduct(normal, innermost) > plane.distance) {
            return false;
        }
    }
    return true;
}
