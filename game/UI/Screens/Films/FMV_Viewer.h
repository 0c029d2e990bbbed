// The list of movies. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class FMV_Viewer : public WiiUIScreen {
public:
    FMV_Viewer() : WiiUIScreen("FMVViewerScreen", "UI_FMVViewer.xaml", EScreen_FMV_Viewer, EScreen_Main, true) {}
};
