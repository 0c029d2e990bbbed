/*
 * Picks the render mode from the console's television format and settings, takes the buffer height
 * from it, and works out the shapes of pixels and of the camera's view. Until SetVideoMode runs,
 * the height is 480.
 */
#include "game/System/Types/VideoMode.h"

#include "platform/console/sc.h"
#include "platform/rw/draw/RwCamera.h"

int gREVCurrentEFBWidth = 640, gREVCurrentEFBHeight = 480;

float GetPixelAspectRatio() {
    const float aspect = gWideScreen ? 16 / 9.0f : 4 / 3.0f;
    // 640 by 480 gives 1 on a normal screen and 0.75 on a wide one.
    return static_cast<float>(gREVCurrentEFBWidth) / static_cast<float>(gREVCurrentEFBHeight) / aspect;
}

const _GXRenderModeObj& GetRenderMode() {
    const uint32_t format = VIGetTvFormat();
    const bool component = VIGetDTVStatus() == 1;
    if (SCGetProgressiveMode() == 1 && component) {
        if (format == VI_PAL || format == VI_EURGB60) return GXEurgb60Hz480Prog;
        return format == VI_MPAL ? GXMpal480Prog : GXNtsc480Prog;
    }
    if (format == VI_EURGB60 || (format == VI_PAL && SCGetEuRgb60Mode() == 1)) return GXEurgb60Hz480IntDf;
    if (format == VI_PAL) return GXPal528IntDf;
    return format == VI_MPAL ? GXMpal480IntDf : GXNtsc480IntDf;
}

void SetVideoMode() { gREVCurrentEFBHeight = GetRenderMode().efbHeight; }

void Camera::SetFieldOfView(float viewWindow, bool wide, float correction, RwCamera* camera) {
    const float aspect = wide ? 16 / 9.0f : 4 / 3.0f;
    // On a normal screen, a correction of -1 keeps viewWindow, 0 gives 7/6 of it, and 1 gives 4/3,
    // as wide does.
    const float width = viewWindow * (wide ? 4 / 3.0f : 1 + (1 + correction) * 0.5f / 3);
    const RwV2d window{width, width / aspect};
    if (window.x > 0 && window.y > 0) RwCameraSetViewWindow(camera, &window);
}
