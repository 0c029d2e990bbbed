// What the engine adds for this graphics chip: all cameras share one frame buffer, and textures take their picture by
// copies out of it.
#pragma once

struct RwRaster;

// Armed, RwCameraClear clears nothing yet: the next copy, of a texture or onto the screen, clears what it has copied.
void RwGameCubeSetCopyClear(bool armed);
void RwGameCubeCameraTextureFlush(RwRaster* raster);  // takes the corner as large as the raster

// Called at the beginning of every show, while the picture is still whole; null: nobody.
extern void (*RwGameCubeShowCallBack)();
