// The size of the picture, as the player's television wants it.
#pragma once

#include "platform/console/vi.h"

struct RwCamera;

extern int gREVCurrentEFBWidth, gREVCurrentEFBHeight;  // of the frame buffer, in pixels; set once, at the start

// The picture fills a screen of 16:9, not 4:3. The camera director says so; without one it is false.
inline bool gWideScreen = false;
float GetPixelAspectRatio();  // a pixel's height to its width

const _GXRenderModeObj& GetRenderMode();  // that the system's settings ask for now
void SetVideoMode();

namespace Camera {

// From half the picture's width at distance 1. The correction widens the view on a 4:3 screen.
void SetFieldOfView(float viewWindow, bool wide, float correction, RwCamera* camera);

}  // namespace Camera
