#include "game/System/Core/DebugText.h"

#include <cstdio>

namespace RWS {

DebugText& DebugText::operator<<(long number) { return *this << std::to_string(number); }
DebugText& DebugText::operator<<(unsigned long number) { return *this << std::to_string(number); }

DebugText& DebugText::operator<<(double number) {
    char text[32];
    std::snprintf(text, sizeof text, "%g", number);
    return *this << text;
}

}  // namespace RWS
