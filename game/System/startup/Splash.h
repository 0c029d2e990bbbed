// The picture that is shown while the program comes up ("Splash.img"), and behind the boot menu.
#pragma once

struct RwRaster;

void ShowSplash();      // until the first frame; nothing without the file
RwRaster* GetSplash();  // null: none
void DestroySplash();
