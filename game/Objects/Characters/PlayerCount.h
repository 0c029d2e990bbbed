// How many players play now.
#pragma once

inline unsigned g_numPlayers = 0;
inline unsigned GetNumPlayers() { return g_numPlayers; }
