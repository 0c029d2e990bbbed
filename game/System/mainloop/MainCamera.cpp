/*
 * Builds the camera from a frame and two rasters of the frame buffer's size, and takes the same
 * parts down again. The camera is reached through the shared record, so both functions need
 * GetUpdateData to be non-null.
 */
#include "game/System/mainloop/MainCamera.h"

#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

namespace RWS::MainLoop {

void CreateMainCamera() {
    RwCamera* camera = RwCameraCreate();
    RwCameraSetFrame(camera, RwFrameCreate());
    RwCameraSetRaster(camera, RwRasterCreate(gREVCurrentEFBWidth, gREVCurrentEFBHeight, 0, rwRASTERTYPECAMERA));
    RwCameraSetZRaster(camera, RwRasterCreate(gREVCurrentEFBWidth, gREVCurrentEFBHeight, 0, rwRASTERTYPEZBUFFER));
    GetUpdateData()->Camera = camera;
}

void DestroyMainCamera() {
    RwCamera* camera = GetUpdateData()->Camera;
    GetUpdateData()->Camera = nullptr;
    // The frame is fetched while the camera still exists, because destroying a camera frees
    // neither its frame nor its rasters.
    RwFrame* frame = RwCameraGetFrame(camera);
    RwRasterDestroy(RwCameraGetRaster(camera));
    RwRasterDestroy(RwCameraGetZRaster(camera));
    RwCameraDestroy(camera);
    RwFrameDestroy(frame);
}

}  // namespace RWS::MainLoop
