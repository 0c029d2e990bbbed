// The one call that starts a zone, with the usual fades.
#pragma once

namespace HUD {

void LaunchZone(const char* zoneName, const char* filter, int unused);

}  // namespace HUD
