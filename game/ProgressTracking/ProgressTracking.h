// Brings the trackers up with the main loop, and down again.
#pragma once

namespace ProgressTracking {

void Activate();
void Deactivate();

}  // namespace ProgressTracking
