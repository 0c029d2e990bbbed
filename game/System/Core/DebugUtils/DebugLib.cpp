#include "game/System/Core/DebugUtils/DebugLib.h"

#include <cstdarg>
#include <cstdio>
#include <cstring>

#include "game/System/Core/DebugChannels.h"

namespace DebugLib {

static void LogText(const char* format, va_list values) {
    if (!kDeveloper) return;
    static char last[256];
    char text[sizeof last];
    std::vsnprintf(text, sizeof text, format, values);
    if (std::strcmp(text, last) != 0) DBG_SECTION(DCS_SYSTEM, "%s", std::strcpy(last, text));
}

void Print(const char* format, ...) {
    va_list values;
    va_start(values, format);
    LogText(format, values);
    va_end(values);
}

void Print(Col, const char* format, ...) {
    va_list values;
    va_start(values, format);
    LogText(format, values);
    va_end(values);
}

void PrintXY(float, float, Col, const char* format, ...) {
    va_list values;
    va_start(values, format);
    LogText(format, values);
    va_end(values);
}

}  // namespace DebugLib
