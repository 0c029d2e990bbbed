// What the first remote does for developers, once in every tick. In game_final: nothing.
#pragma once

struct WPADFSStatus;

namespace InputDevices {

// The stick flies, and turns while Z is held; up and down rise and sink; plus brings the players to the camera.
void FeedFlyCam(const WPADFSStatus& status);

// False when the menu isn't open.
bool FeedBootMenu(const WPADFSStatus& status);
bool FeedDebugMenu(const WPADFSStatus& status);
void FeedDebugMenuOpener(const WPADFSStatus& status);

}  // namespace InputDevices
