// Milliseconds since the program's start. They wrap after 49 days: compare them by subtraction. Any thread may ask.
#pragma once

#include <cstdint>

namespace RWS::Time {

uint32_t GetTime();

}  // namespace RWS::Time
