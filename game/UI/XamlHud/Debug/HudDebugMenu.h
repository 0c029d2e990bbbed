// For developers, under "UI" in the debug menu: shows the display's windows, plays their storyboards, and scales and
// moves all of the interface. game_final doesn't have this: call it under `if constexpr (kDeveloper)`.
#pragma once

#include <span>

namespace UIComponents {

class PlayerPanel;

inline bool forceHUDon = false;  // ends every cutscene's hold on the display, once

namespace HudDebugMenu {
void Open(std::span<const PlayerPanel> players);
void Close();
}  // namespace HudDebugMenu

}  // namespace UIComponents
