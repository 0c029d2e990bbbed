// The size of the picture, as the player's television wants it.
#pragma once

#include "platform/console/vi.h"

struct RwCamera;

extern int gREVCurrentEFBWidth, gREVCurrentEFBHeight;  // of the frame buffer, in pixels; set once, at the start

const _GXRenderModeObj& GetRenderMode();  // that the system's settings ask for now
void SetVideoMode();

namespace Camera {

// From half the picture's width at distance 1. The correction widens the view on a 4:3 screen.
void SetFieldOfView(float viewWindow, bool wide, float correction, RwCamera* camera);

}  // namespace Camera
