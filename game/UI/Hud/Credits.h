// The names of those who made the game. They don't roll yet.
#pragma once

namespace HUD::Credits {

inline bool IsPlaying() { return false; }

}  // namespace HUD::Credits
