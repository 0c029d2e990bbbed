// The picture that is shown while the program comes up ("Splash.img"), and behind the boot menu.
#pragma once

class MenuPainter;

void ShowSplash();                      // until the first frame; nothing without the file
bool DrawSplash(MenuPainter& painter);  // over the whole screen; false without it
void DestroySplash();
