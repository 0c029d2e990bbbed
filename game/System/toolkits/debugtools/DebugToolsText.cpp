#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <cstring>
#include <optional>
#include <string_view>
#include <utility>

#include "game/QuorveFrameWork/Time.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/debugtools/DebugSwitches.h"
#include "game/System/toolkits/debugtools/DebugTools.h"
#include "platform/rw/core/RwMetrics.h"
#include "platform/rw/core/RwResources.h"
#include "platform/rw/draw/RtCharset.h"

namespace RWS::DebugTools {

namespace {

constexpr size_t kTextRoom = 2048;

struct RateMeasure {
    uint32_t since, frames, rate = 0;
};

char debugtools_buffer[kTextRoom];
RtCharset* charset = nullptr;
std::optional<RateMeasure> s_measure;

void DumpPrintfWithLineFeed(std::string_view text, int x, int y) {
    constexpr size_t kColumns = 71;
    constexpr int kLineHeight = 14;
    for (; charset && !text.empty(); y += kLineHeight) {
        char line[kColumns + 1] = "";
        text.remove_prefix(text.copy(line, std::min(text.find('\n'), kColumns)));
        if (text.starts_with('\n')) text.remove_prefix(1);
        RtCharsetPrint(charset, line, x, y);
    }
}

}  // namespace

void Open() {
    constexpr RwRGBA kLetters{255, 255, 255, 128}, kGround{0, 0, 0, 128};
    DebugSwitches::Open();
    RtCharsetOpen();
    charset = RtCharsetCreate(&kLetters, &kGround);
    debugtools_buffer[0] = '\0';
    s_measure.reset();
}

void Close() {
    if (charset) RtCharsetDestroy(std::exchange(charset, nullptr));
    RtCharsetClose();
}

void _Printf(const char* format, ...) {
    char text[kTextRoom];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    if (std::strlen(debugtools_buffer) + std::strlen(text) < kTextRoom) std::strcat(debugtools_buffer, text);
}

void PrintfXY(int x, int y, const char* format, ...) {
    char text[kTextRoom];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    DumpPrintfWithLineFeed(text, x, y);
}

void DumpPrintf() {
    constexpr int kMargin = 32;
    DumpPrintfWithLineFeed(debugtools_buffer, kMargin, kMargin);
    debugtools_buffer[0] = '\0';
    if (charset) RtCharsetFlush(charset);
}

const char* GetText() { return debugtools_buffer; }

uint32_t GetFrameRate() {
    constexpr uint32_t DeltaTimeLimit = 1000;
    const uint32_t now = Time::GetTime(), frames = MainLoop::Render::GetFrameCount();
    if (!s_measure) s_measure = {now, frames};
    const uint32_t passed = now - s_measure->since;
    if (passed > DeltaTimeLimit) s_measure = {now, frames, (frames - s_measure->frames) * 1000 / passed};
    return s_measure->rate;
}

void PrintfMetrics(const RwMetrics* metrics) {
    if (!DebugSwitches::GetSwitch(DebugSwitches::m_enable_metrics_printf)) return;
    const uint32_t rate = GetFrameRate();
    _Printf("RwResourcesGetArenaSize %d\n", RwResourcesGetArenaSize());
    _Printf("RwResourcesGetArenaUsage %d\n", RwResourcesGetArenaUsage());
    _Printf("\nCurrent Frame Number %u\nFrames Per Second %u\n", MainLoop::Render::GetFrameCount(), rate);
    _Printf("Triangles per second %d\nTriangles drawn per second %d\n", rate * metrics->numProcTriangles,
            rate * metrics->numTriangles);
    _Printf("numTriangles %d\nnumProcTriangles %d\n", metrics->numTriangles, metrics->numProcTriangles);
    _Printf("numVertices %d\n", metrics->numVertices);
    _Printf("numTextureUploads %d\nsizeTextureUploads %d\nnumResourceAllocs %d\n", metrics->numTextureUploads,
            metrics->sizeTextureUploads, metrics->numResourceAllocs);
    _Printf("numTriangles:numProcTriangles 1:%f\n",
            static_cast<double>(metrics->numProcTriangles) / std::max(metrics->numTriangles, 1u));
    _Printf("CPU Time PreTick %d PostTick %d -> %d ms\n", PreTick_Time, PostTick_Time, PostTick_Time - PreTick_Time);
}

}  // namespace RWS::DebugTools
