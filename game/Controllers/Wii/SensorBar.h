// Where a remote points, from the two dots of the sensor bar that its camera sees.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct WPADFSStatus;

namespace InputDevices {

// x and y from 0 to 1 across the picture, and the distance; -1 for that without both dots.
RwV3d GetCoordinatesFromStatusObject(const WPADFSStatus& status);
float getDistance(const WPADFSStatus& status);  // to the bar, in metres, or -1

// Spreads the middle of 0 to 1 over all of it.
float NormalizePointer(float value, float gain);

}  // namespace InputDevices
