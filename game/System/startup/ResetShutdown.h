// Requests to end the program or to begin it anew: from the window, signals, the HOME menu, --frames.
//
// A request only sets a bit. It is honoured between two frames, and never while a profile is being written or
// a save is asked for.
#pragma once

void WatchResetRequests();
void CheckResetShutdown();
void ResetAndShutdownProcessing();
bool IsShuttingDown();   // the main loop is to end now
bool IsRestartWanted();  // and the program begins anew
