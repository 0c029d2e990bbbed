#include <algorithm>
#include <cfloat>
#include <cstdarg>
#include <cstdio>
#include <cstring>

#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

// Only the function that has the "..." can open it.
#define WITH_VALUES(call)         \
    do {                          \
        va_list values;           \
        va_start(values, format); \
        call;                     \
        va_end(values);           \
    } while (false)

namespace DebugLib {

namespace {

constexpr float kOnePicture = FLT_MIN, kInTheList = -1;
float g_textScale = 12;
char sc_buffer[1024];

const char* Format(const char* format, va_list values) {
    char text[sizeof sc_buffer] = "";  // one of the values may be the buffer itself
    if (format) std::vsnprintf(text, sizeof text, format, values);
    return std::strcpy(sc_buffer, text);
}

DrawList::TextLine Outlined(float x, float y, Col colour, float size = g_textScale, float seconds = kOnePicture) {
    return {x, y, seconds, colour, static_cast<unsigned>(std::max(TruncToInt(size), 0))};
}

bool CheckFormat(const char* function, const char* format) {
    RWS_ASSERT(format, "DebugLib::" << function << " - Invalid format string");
    return format != nullptr;
}

void AddText(const char* function, DrawList::TextLine line, const char* format, va_list values) {
    if (!CheckFormat(function, format)) return;
    line.text = Format(format, values);
    DrawList::Get().m_textLines.push_back(std::move(line));
}

void AddTextInWorld(const RwV3d& point, const char* format, va_list values) {
    if (!CheckFormat("PrintXYZ", format)) return;
    RwCamera* camera = RwCameraGetCurrentCamera();
    if (!camera && DrawList::Get().m_getMainCamera) camera = DrawList::Get().m_getMainCamera();
    RwV2d screen;
    if (!RWS::Utils::WorldToScreenSpace(camera, point, screen)) return;
    if (screen.y > 0 && screen.y < static_cast<float>(RwRasterGetHeight(RwCameraGetRaster(camera)))) {
        AddText("PrintXYZ", Outlined(screen.x, screen.y, g_colWhite), format, values);
    }
}

}  // namespace

void PrintXY(float x, float y, Col colour, unsigned size, const char* format, ...) {
    WITH_VALUES(AddText("PrintXY", {x, y, kOnePicture, colour, size, {}, true}, format, values));
}

void PrintXY(float x, float y, Col colour, const char* format, ...) {
    WITH_VALUES(AddText("PrintXY", Outlined(x, y, colour), format, values));
}

void PrintXY(float x, float y, const char* format, ...) {
    WITH_VALUES(AddText("PrintXY", Outlined(x, y, g_colWhite), format, values));
}

void PrintXYZ(float x, float y, float z, const char* format, ...) {
    WITH_VALUES(AddTextInWorld({x, y, z}, format, values));
}

void Print(Col colour, float size, const char* format, ...) {
    WITH_VALUES(AddText("Print", Outlined(kInTheList, kInTheList, colour, size), format, values));
}

void Print(Col colour, const char* format, ...) {
    WITH_VALUES(AddText("Print", Outlined(kInTheList, kInTheList, colour), format, values));
}

void Print(const char* format, ...) {
    WITH_VALUES(AddText("Print", Outlined(kInTheList, kInTheList, g_colWhite), format, values));
}

void Print(float seconds, Col colour, const char* format, ...) {
    WITH_VALUES(AddText("Print", Outlined(kInTheList, kInTheList, colour, g_textScale, seconds), format, values));
}

void SetTextScale(float size) { g_textScale = size; }

const char* BufferText(const char* format, ...) {
    WITH_VALUES(Format(format, values));
    return sc_buffer;
}

void LogTTY(const char* format, ...) { WITH_VALUES(std::printf("%s", Format(format, values))); }

}  // namespace DebugLib

#undef WITH_VALUES
