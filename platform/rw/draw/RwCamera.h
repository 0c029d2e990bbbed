// The eye: sees from its frame along `at`, into its raster.
//
// Everything is drawn between RwCameraBeginUpdate and RwCameraEndUpdate of one camera, the current one. +right of the
// frame is the left of the picture. The view window is half the picture's width and height at distance 1 (or in units
// of the world when the projection is parallel).
#pragma once

#include "platform/rw/core/RwObject.h"
#include "platform/rw/math/RwMatrix.h"

struct RpClump;
struct RpWorld;
struct RwRaster;

enum RwCameraProjection { rwPERSPECTIVE = 1, rwPARALLEL = 2 };
enum RwCameraClearMode : RwUInt32 { rwCAMERACLEARIMAGE = 1, rwCAMERACLEARZ = 2, rwCAMERACLEARSTENCIL = 4 };
enum RwFrustumTestResult { rwSPHEREOUTSIDE, rwSPHEREBOUNDARY, rwSPHEREINSIDE };

struct RwCamera : RwObjectHasFrame {
    RwCamera() : RwObjectHasFrame{{rwCAMERA}} {}

    RwRaster *raster = nullptr, *depthRaster = nullptr;  // not owned
    RwV2d viewWindow{1, 1}, recipViewWindow{1, 1}, viewOffset;
    RwReal nearPlane = 0.05f, farPlane = 10, fogPlane = 5;
    RwCameraProjection projection = rwPERSPECTIVE;
    // As of the last RwCameraBeginUpdate, or of RwCameraSync. A point through the view matrix has x / z and y / z from
    // 0 to 1 across the picture (x and y when the projection is parallel), and its depth in z.
    RwMatrix viewMatrix;
    RwPlane frustumPlanes[6];  // near, far, and the sides; normals point outwards
    RpClump* clump = nullptr;
    RpWorld* world = nullptr;
};

RwCamera* RwCameraCreate();
RwCamera* RwCameraClone(const RwCamera* camera);  // has no frame, clump or world yet
void RwCameraDestroy(RwCamera* camera);           // leaves its clump, world and frame; the rasters remain

// Null: nothing may be drawn now. Otherwise it is the current camera, and a new render frame has begun.
RwCamera* RwCameraBeginUpdate(RwCamera* camera);
RwCamera* RwCameraEndUpdate(RwCamera* camera);
RwCamera* RwCameraGetCurrentCamera();  // null outside an update
// Clears the camera's part of the picture; `planes` is made of RwCameraClearModes.
RwCamera* RwCameraClear(RwCamera* camera, const RwRGBA* colour, RwUInt32 planes);
// Counts the updates, and never is 0xFFFF, which some write to say "never".
RwUInt16 RwCameraGetRenderFrame();

RwFrame* RwCameraGetFrame(const RwCamera* camera);
void RwCameraSetFrame(RwCamera* camera, RwFrame* frame);
RwRaster* RwCameraGetRaster(const RwCamera* camera);
void RwCameraSetRaster(RwCamera* camera, RwRaster* raster);
RwRaster* RwCameraGetZRaster(const RwCamera* camera);
void RwCameraSetZRaster(RwCamera* camera, RwRaster* raster);
RwReal RwCameraGetNearClipPlane(const RwCamera* camera);
void RwCameraSetNearClipPlane(RwCamera* camera, RwReal distance);
RwReal RwCameraGetFarClipPlane(const RwCamera* camera);
void RwCameraSetFarClipPlane(RwCamera* camera, RwReal distance);
RwReal RwCameraGetFogDistance(const RwCamera* camera);
void RwCameraSetFogDistance(RwCamera* camera, RwReal distance);
const RwV2d* RwCameraGetViewWindow(const RwCamera* camera);
void RwCameraSetViewWindow(RwCamera* camera, const RwV2d* viewWindow);
const RwV2d* RwCameraGetViewOffset(const RwCamera* camera);
void RwCameraSetViewOffset(RwCamera* camera, const RwV2d* offset);
RwCameraProjection RwCameraGetProjection(const RwCamera* camera);
void RwCameraSetProjection(RwCamera* camera, RwCameraProjection projection);
RwMatrix* RwCameraGetViewMatrix(RwCamera* camera);  // writable

void RwCameraSync(RwCamera* camera);  // derives view matrix and planes from the frame now
RwFrustumTestResult RwCameraFrustumTestSphere(const RwCamera* camera, const RwSphere* sphere);
bool RwCameraFrustumTestBBox(const RwCamera* camera, const RwBBox* box);  // false: surely outside

// The inverse of the current camera's world matrix.
extern RwMatrix RwDlInvCamLTM;
