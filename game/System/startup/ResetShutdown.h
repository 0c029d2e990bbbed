// Requests to end the program or to begin it anew: from the window, signals, the HOME menu, --frames.
//
// A request only sets a bit. It is honoured between two frames, once a save that is under way is finished and a last
// one has kept whatever was played: no way out costs more than leaving the level would. A player whose last finds can't
// be written hears so first: in the game where it can go on, and otherwise by the system.
#pragma once

void WatchResetRequests();
void CheckResetShutdown();
void ResetAndShutdownProcessing();
bool IsShuttingDown();   // the main loop is to end now
bool IsRestartWanted();  // and the program begins anew
