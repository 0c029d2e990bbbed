// What the engine adds for this graphics chip: all cameras share one frame buffer, and textures take their picture by
// copies out of it.
#pragma once

struct RwRaster;

// Armed, RwCameraClear clears nothing yet: the next copy, of a texture or onto the screen, clears what it has copied.
void RwGameCubeSetCopyClear(bool armed);

// What of the picture a texture takes: all, or one component, which then reads as all four.
enum GXCopyFormat { GX_CTF_RGBA8, GX_CTF_R8, GX_CTF_A8 };
// Takes the corner as large as the raster, which is a camera texture.
void RwGameCubeCameraTextureFlushWithCopyFormat(RwRaster* raster, GXCopyFormat format);

// Called at the beginning of every show, while the picture is still whole; null: nobody.
extern void (*RwGameCubeShowCallBack)();
